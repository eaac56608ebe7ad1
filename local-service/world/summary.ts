import { Role, type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** What the client builds a session from. */
export function loginSummary(world: World, user: User, jwt: string) {
  const org = world.orgs.get(user.orgId)!;
  const { qlvo, cogwick, mtc } = org.products;
  return {
    jwt,
    user: {
      id: user.id,
      role: user.role,
      firstName: user.firstName,
      lastName: user.lastName,
      username: user.username,
      email: user.email,
      needsPw: user.needsPw,
      qlvo: {
        coins: user.coins,
        totalCoins: user.totalCoins,
        vorlspeed: user.vorlspeed,
        basespeed: user.basespeed,
        avatar: user.avatar,
        vorlname: user.vorlname,
        settings: user.settings,
        promoSettings: user.promoSettings,
        activeTables: JSON.stringify(user.activeTables),
        lastseen: user.lastseen,
        anonymise: user.anonymise,
      },
    },
    org,
    additionalOrgs: [],
    qlvo: { active: qlvo, mtcOrg: mtc },
    cogwick: { active: cogwick },
    classes: user.role === Role.Student ? [] : classList(world, user),
    features: org.features,
    featureToggles: { tableSettings2: true, paper2: true },
  };
}

/** The classes of a staff member's organisation. */
export function classList(world: World, user: User) {
  return world.bandsOf(user.orgId).map((band) => ({
    id: band.id,
    name: band.name,
    type: band.type,
    fav: user.favouriteBandIds.includes(band.id),
    hasShopLock: band.shopLockEndTs * 1000 > world.now(),
    shopLockEndTs: band.shopLockEndTs,
    unenrolled: false,
    userCount: world.usersOf(band.orgId).filter(({ bandIds }) => bandIds.includes(band.id)).length,
    wonde: false,
  }));
}
