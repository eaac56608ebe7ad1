import { ProductId, RoleId } from '#app/core/state/codes';
import { holdingsOf, productSummary } from '#local/commerce/holdings';
import { firstStudioGames, lastStudioGames, scores, studioSpeed } from '#local/play/games';
import { gigState } from '#local/play/gigs';
import { highestSpeed } from '#local/play/level-ups';
import { type Band, type Org, textsOf, type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** The answer to a sign-in, from which the client builds the session. */
export function loginSummary(world: World, user: User, jwt: string, org = world.orgs.get(user.orgId)!) {
  return {
    jwt,
    user: {
      id: user.id,
      role: user.role,
      firstName: user.firstName,
      lastName: user.lastName,
      salutation: user.salutation,
      username: user.username,
      email: user.email,
      needsPw: user.needsPw,
      gender: user.gender,
      yeargroup: user.yeargroup,
      baseline: baselineState(world, user),
      bands: userBands(world, user),
      qlvo: {
        coins: user.coins,
        totalCoins: user.totalCoins,
        vorlspeed: studioSpeed(lastStudioGames(user)),
        basespeed: studioSpeed(firstStudioGames(user)),
        avatar: user.avatar,
        vorlname: user.vorlname,
        settings: user.settings,
        promoSettings: user.promoSettings,
        activeTables: JSON.stringify(user.activeTables),
        lastseen: user.lastseen,
        anonymise: user.anonymise,
      },
    },
    org: orgRecord(org),
    additionalOrgs: [],
    qlvo: { ...productSummary(world, org, ProductId.Qlvo), mtcOrg: org.products.mtc },
    cogwick: productSummary(world, org, ProductId.Cogwick),
    classes: user.role === RoleId.Student ? [] : classList(world, user, org.id),
    features: org.features,
    featureToggles: { tableSettings2: true, paper2: true },
  };
}

/**
 * An organisation in the form that the client keeps. Subscriptions and the settings of single screens have calls of
 * their own.
 */
export function orgRecord({ products: _products, settings: _settings, features: _features, ...whole }: Org) {
  const { subscriptions: _subscriptions, boltOns: _boltOns, ...org } = whole;
  return { ...org, tzLocation: org.timezone };
}

/** The answer to a legacy sign-in, which has older names for the same user and organisation. */
export function legacyLogin(world: World, user: User, org = world.orgs.get(user.orgId)!) {
  return {
    user: {
      ...pupilRecord(world, user),
      roles: user.roles,
      settings: user.settings,
      baseline: baselineState(world, user),
      needsPw: user.needsPw,
    },
    organisation: {
      ...orgRecord(org),
      ...holdingsOf(world, org),
      subscription: productSummary(world, org, ProductId.Qlvo),
    },
    config: { servers: { f: 'vaultline' } },
  };
}

function baselineState(world: World, user: User) {
  const { enabled, last_played_at } = gigState(world, user);
  return { last: last_played_at ?? undefined, required: enabled };
}

export const hiddenName = 'Pupil is Hidden';

/** The name under which pupils of the same school see each other. */
export const shownName = ({ vorlname, anonymise }: User): string => (anonymise ? hiddenName : vorlname);

/** What people of the same class may know of each other. */
export function classmateRecord(user: User) {
  return {
    id: user.id,
    role: user.role,
    first_name: user.firstName,
    last_name: user.lastName,
    salutation: user.salutation,
    gender: user.gender,
    user_yeargroup: user.yeargroup,
    yeargroup: user.yeargroup,
    lastseen: user.lastseen,
    vorlname: shownName(user),
    image: user.avatar,
    coins: user.coins,
    total_coins: user.totalCoins,
    average_time: studioSpeed(lastStudioGames(user)) ?? '-',
    studio_baseline: studioSpeed(firstStudioGames(user)) ?? '-',
    anonymise: user.anonymise,
  };
}

/** All about a person, for that person and for adults. Adults also see a pupil's password and PIN. */
export function pupilRecord(world: World, user: User) {
  const bands = userBands(world, user);
  return {
    ...classmateRecord(user),
    ...textsOf(user),
    main_organisation_id: user.orgId,
    vorlname: user.vorlname,
    username: user.username,
    email: user.email,
    ...(user.role === RoleId.Student && { password: user.password, pin: user.pin }),
    dob: user.dob,
    bands,
    maths_band: bands.find(({ type }) => type === 'maths') ?? null,
    pastoral_band: bands.find(({ type }) => type === 'pastoral') ?? null,
    first10_studio: scores(firstStudioGames(user)),
    last10_studio: scores(lastStudioGames(user)),
    activeTables: user.activeTables,
    settings: user.settings,
    hasQLVO: user.access.qlvo,
    hasCogwick: user.access.cogwick,
  };
}

/** All about one person, including what would take too long for a whole list. */
export function pupilDetail(world: World, user: User) {
  return { ...pupilRecord(world, user), highest_vorlspeed: highestSpeed(user) };
}

export function userBands(world: World, user: User) {
  return user.bandIds.flatMap((id) => {
    const band = world.bands.get(id);
    return band && !band.deleted ? [bandRecord(world, band)] : [];
  });
}

/** A class without its pupils. Its type and the favourite go by two names, since the screens differ. */
export function bandRecord(world: World, band: Band, viewer?: User) {
  const favourite = viewer?.favouriteBandIds.includes(band.id) ?? false;
  return {
    id: band.id,
    org_id: band.orgId,
    name: band.name,
    type: band.type,
    band_type: band.type,
    tables: band.tables,
    showChart: band.showChart,
    fav: favourite,
    favourite,
    hasShopLock: band.shopLockEndTs > world.seconds(),
    shopLockEndTs: band.shopLockEndTs || null,
    unenrolled: false,
    userCount: world.pupilsOf(band).length,
    wonde: band.wondeId ? 1 : 0,
  };
}

/** The classes of the organisation to which a member of staff belongs. */
export function classList(world: World, user: User, orgId = user.orgId) {
  return world.bandsOf(orgId).map((band) => bandRecord(world, band, user));
}
