/*
 * Answers calls about users, organisations, staff, bands and statistics, mostly by finding the
 * record, handing the work to a shared helper and shaping the reply. Handlers look up their
 * subject through userOf, orgOf or bandOf and change the shared world in place, so later calls see
 * the result. Records go out through pupilRecord, bandRecord or orgRecord, not as they are stored.
 * Input that can't be used raises a Refusal with a status and an error code, before anything is
 * changed.
 */
import { OrgKind, RoleId } from '#app/core/state/codes';
import { type Call, type Calls, FileReply, Refusal, SignedIn, adult, open } from '#local/http/calls';
import { csv } from '#local/http/documents';
import { teleportCode, classHeat } from '#local/legacy/band';
import { searchOrgs, schoolByUrn } from '#local/user/org-search';
import { searchPeople } from '#local/user/pupils';
import { inviteAll, roleRows, uninvite } from '#local/world/adults';
import { type BandForm, deleteBands, saveBand, sectionsOf, ungrouped } from '#local/world/classes';
import { randomVorlname, vorlname } from '#local/demo/names';
import { type PersonForm, editPerson, newPupil, setBand } from '#local/world/people';
import { firstStudioGames, lastStudioGames, scores, studioSpeed } from '#local/play/games';
import { Random } from '#local/demo/random';
import type { BandType, Org, User } from '#local/world/records';
import { bandRecord, orgRecord, pupilDetail, pupilRecord } from '#local/world/summary';

type OfOrg = Call<{ orgid: number }>;
type OfSearch = Call<{ orgid: number; search: string }>;
type OfUser = Call<{ userid: number; orgid: number }>;

const isPupil = ({ role }: User) => role === RoleId.Student;
/**
 * Turns the role names that the client sends into codes. A name that isn't listed gives undefined,
 * which manager_set_role refuses.
 */
const roleNames: Readonly<Record<string, RoleId>> = {
  Manager: RoleId.Teacher,
  'Chief band manager': RoleId.QlvoCbm,
  'Billing contact': RoleId.Billing,
  'Chief band manager Cw': RoleId.CwCbm,
};

/**
 * Shared by two calls below, so a change to this reply reaches both.
 */
const students = adult(({ world, orgOf, body }: OfOrg) => ({
  students: world
    .usersOf(orgOf(body.orgid).id)
    .filter(isPupil)
    .map((user) => pupilRecord(world, user)),
}));

const saveClass = adult((call: Call<{ banddata?: string; bandData?: string; orgid: number }>) => {
  // The form arrives as JSON text under either spelling, and bandData wins if both are there. With
  // neither, an empty form goes to saveBand.
  const form = JSON.parse(call.body.bandData ?? call.body.banddata ?? '{}') as BandForm;
  return { band: bandRecord(call.world, saveBand(call, call.orgOf(call.body.orgid).id, form)) };
});

/** The legacy functions that the client calls in the older request form. */
export const request2: Calls = {
  'request2/user': ({ world, userOf, body }: Call<{ uid: number }>) => ({
    user: pupilDetail(world, userOf(body.uid)),
  }),
  'request2/currentuser': ({ world, me }) => ({ user: pupilRecord(world, me) }),
  'request2/user_edit': ({ world, userOf, body }: Call<{ user: PersonForm }>) => {
    // The person to change is named by the id inside the form, not by a field beside it.
    const user = userOf(body.user.id!);
    return { user: pupilRecord(world, editPerson(world, user, body.user)) };
  },
  'request2/user_new': adult(({ world, orgOf, body }: Call<{ orgid: number; user: PersonForm }>) => ({
    user: pupilRecord(world, newPupil(world, orgOf(body.orgid).id, body.user)),
  })),
  'request2/user_game_settings': ({ userOf, body }: OfUser) => {
    const user = userOf(body.userid);
    // May be missing. The average below then shows '-', while highest_vorlspeed passes the missing
    // value on as it is.
    const speed = studioSpeed(lastStudioGames(user));
    return {
      user_game_settings: {
        // No screen reads the highest speed from here, so the present one stands in for it.
        highest_vorlspeed: speed,
        basic_stats: {
          coins: user.coins,
          total_coins: user.totalCoins,
          baseline_speed: studioSpeed(firstStudioGames(user)) ?? '-',
          average_time: speed ?? '-',
        },
        last10_studio: scores(lastStudioGames(user)),
      },
    };
  },

  'request2/generate_vorlnames': ({ world }: OfOrg) => {
    const random = new Random(world.now());
    const names = new Map<string, ReturnType<typeof randomVorlname>>();
    // The Map is keyed by the name, so a repeated draw replaces its twin and doesn't count. The
    // loop goes on until there are ten different names.
    while (names.size < 10) {
      const name = randomVorlname(random);
      names.set(name.vorlname, name);
    }
    return { vorlnames: [...names.values()] };
  },
  'request2/save_vorlname': ({
    world,
    userOf,
    body,
  }: Call<{ userid: number; first_namepart_id: number; last_namepart_id: number }>) => {
    const user = userOf(body.userid);
    const name = vorlname(body.first_namepart_id, body.last_namepart_id);
    // Catches a name in which a part came out as the text "undefined", before it can be stored on
    // the user.
    if (name.includes('undefined')) throw new Refusal(422, { error: 'invalidData' });
    user.vorlname = name;
    return { user: pupilRecord(world, user) };
  },
  'request2/update_details': ({ userOf, world, body }: Call<{ userid: number; details: PersonForm }>) => ({
    user: pupilRecord(world, editPerson(world, userOf(body.userid), body.details)),
  }),
  'request2/update_password': ({ userOf, body }: Call<{ userid: number; password: string }>) => {
    // A missing or empty password is refused before the user is looked up.
    if (!body.password) throw new Refusal(422, { error: 'noPassword' });
    // Setting the password also clears needsPw, so the two always change together here.
    Object.assign(userOf(body.userid), { password: body.password, needsPw: false });
    return { success: true };
  },

  'request2/students': students,
  'request2/students_from_org_for_vorlslams': students,
  'request2/students_from_year': adult(({ world, orgOf, body }: Call<{ orgid: number; yeargroup: string }>) => ({
    students: world
      .usersOf(orgOf(body.orgid).id)
      .filter((user) => isPupil(user) && user.yeargroup === body.yeargroup)
      .map((user) => pupilRecord(world, user)),
  })),
  'request2/students_search2': adult(({ world, orgOf, body }: OfSearch) => ({
    students: searchPeople(world.usersOf(orgOf(body.orgid).id).filter(isPupil), body.search).map((user) =>
      pupilRecord(world, user),
    ),
  })),
  'request2/managers_search': adult(({ world, orgOf, body }: OfSearch) => ({
    managers: searchPeople(
      world.usersOf(orgOf(body.orgid).id).filter((user) => !isPupil(user)),
      body.search,
    ).map((user) => pupilRecord(world, user)),
  })),
  'request2/org_usernames': adult(({ world, orgOf, body }: OfOrg) => ({
    org_usernames: world
      .usersOf(orgOf(body.orgid).id)
      .map(({ username }) => username)
      .filter(Boolean),
  })),
  'request2/users_uploading': adult(() => ({ uploading: false })),
  'request2/change_year': adult(({ userOf, body }: Call<{ year: string; studentids: number[] }>) => {
    // The year is stored exactly as sent. students_from_year compares with ===, so "7" and "Year
    // 7" would be two different years.
    for (const id of body.studentids) userOf(id).yeargroup = body.year;
    return { success: true };
  }),
  'request2/withdraw_users': adult(({ world, userOf, body }: Call<{ userids: number[]; band_type: BandType }>) => {
    // The null takes the place of a band, and band_type says which kind of membership is meant.
    for (const id of body.userids) setBand(world, userOf(id), body.band_type, null);
    return { success: true };
  }),

  'request2/org': ({ orgOf, body }: Call<{ id: number }>) => ({ org: orgRecord(orgOf(body.id)) }),
  'request2/org_basic': open(({ world, body }: Call<{ id: number }>) => {
    // The organisations in the world come first; the list of schools is searched only if none of
    // them has the id.
    const found = world.orgs.get(Number(body.id)) ?? world.schools.find(({ id }) => id === Number(body.id));
    if (!found) throw new Refusal(404, { error: 'orgNotFound' });
    const { id, name, postcode, type_of_school } = found;
    // Entries without a type of their own are reported as schools. Only these few fields leave,
    // whatever else the found entry holds.
    return { org: { id, name, postcode, type_of_school, type: 'type' in found ? found.type : OrgKind.School } };
  }),
  'request2/org_search': ({ world, body }: OfSearch) => ({ orgs: searchOrgs(world, body.search) }),
  'request2/org_edubase_search': ({ world, body }: OfSearch) => ({ orgs: searchOrgs(world, body.search, 'register') }),
  'request2/org_edubase_get': ({ world, body }: OfOrg) => ({ org: schoolByUrn(world, String(body.orgid)) }),
  'request2/orglist': adult(({ world }) => ({
    organisations: [...world.orgs.values()].map(({ id, name }) => ({ id, name })),
  })),
  'request2/org_edit': adult(({ orgOf, body }: Call<{ orgid: number; orgdata: Partial<Org> }>) => {
    // Picks the address and phone fields by name, so any other key in orgdata, such as products,
    // has no effect.
    const { address1, address2, town, region, postcode, country, phone_number } = body.orgdata;
    const address = { address1, address2, town, region, postcode, country, phone_number };
    // Fields that weren't sent are dropped, because Object.assign would otherwise overwrite stored
    // values with undefined. An empty text does count as given and clears the field.
    const given = Object.entries(address).filter(([, value]) => value !== undefined);
    Object.assign(orgOf(body.orgid), Object.fromEntries(given));
    return { success: true };
  }),
  'request2/org_change': adult(async (call: OfOrg) => {
    const org = call.orgOf(call.body.orgid);
    // The switch works through a new token for the same user that carries the chosen
    // organisation's id as oid. SignedIn takes it along with the reply.
    return new SignedIn({ organisation: orgRecord(org) }, await call.token(call.me, { oid: org.id }));
  }),
  'request2/subscription': adult(({ orgOf, body }: OfOrg) => ({ subscription: orgOf(body.orgid).products })),

  'request2/managers_from_org': adult(({ world, orgOf, body }: OfOrg) => ({
    managers: roleRows(world, orgOf(body.orgid).id),
  })),
  'request2/manager_set_role': adult(({ userOf, body }: Call<{ userid: number; role: string }>) => {
    const user = userOf(body.userid);
    const role = roleNames[body.role];
    if (!role) throw new Refusal(422, { error: 'invalidData' });
    // Adds to the roles and takes none away; user.role is left alone. The test keeps a repeated
    // call from listing a role twice.
    if (!user.roles.includes(role)) user.roles.push(role);
    return { success: true };
  }),
  'request2/managers_invite': adult((call: Call<{ orgid: number; managers: { email: string; role: string }[] }>) => {
    const { id } = call.orgOf(call.body.orgid);
    // inviteAll works with role codes, so the names are translated first.
    const forms = call.body.managers.map(({ email, role }) => ({ email, role: roleNames[role] }));
    inviteAll(call, id, forms);
    return { success: true };
  }),
  'request2/manager_uninvite': adult((call: OfUser) => {
    // The organisation is taken from the user's own record, not from the orgid in the call.
    uninvite(call, call.userOf(call.body.userid).orgId, [call.body.userid]);
    return { success: true };
  }),

  'request2/ungrouped_users': adult(({ world, orgOf, body }: Call<{ orgid: number; band_type: BandType }>) => ({
    ungrouped: ungrouped(world, orgOf(body.orgid).id, body.band_type).map((user) => pupilRecord(world, user)),
  })),
  'request2/band_save': saveClass,
  'request2/delete_bands': adult((call: Call<{ bandids: number[] }>) => {
    deleteBands(call, call.body.bandids);
    return { success: true };
  }),
  'request2/user_band_section': adult(({ world, userOf, body }: Call<{ userid: number; sectionid: number | null }>) => {
    const { id } = userOf(body.userid);
    for (const section of sectionsOf(world).values()) {
      // Removing comes before adding, so a pupil already in the chosen section isn't listed twice.
      // The loop covers all sections, which leaves the pupil in the chosen one at most. A
      // sectionid of null reads as 0, so unless a section has that id the pupil ends up in none.
      section.studentIds = section.studentIds.filter((other) => other !== id);
      if (section.id === Number(body.sectionid)) section.studentIds.push(id);
    }
    return { success: true };
  }),
  'request2/remove_user_band_section': adult(({ world, userOf, body }: Call<{ userid: number; bid: number }>) => {
    const { id } = userOf(body.userid);
    for (const section of sectionsOf(world).values()) {
      // Clears the pupil from the sections of this one band only, whereas user_band_section goes
      // through those of every band.
      if (section.bandId === Number(body.bid)) section.studentIds = section.studentIds.filter((other) => other !== id);
    }
    return { success: true };
  }),
  'request2/teleport_code': adult(({ world, bandOf, body }: Call<{ bandid: number; newcode: boolean }>) => ({
    code: teleportCode(world, bandOf(body.bandid), body.newcode),
  })),
  'request2/band_heatmap': ({ world, bandOf, body }: Call<{ bandid: number }>) => ({
    heatmap: classHeat(world.pupilsOf(bandOf(body.bandid))),
  }),

  'request2/schoolstats': ({ world, orgOf, body }: OfOrg) => {
    const pupils = world.usersOf(orgOf(body.orgid).id).filter(isPupil);
    // Takes every game of every pupil, with no limit in time or by kind.
    const games = pupils.flatMap((user) => user.games);
    return {
      pupils: pupils.length,
      games: games.length,
      correct: games.reduce((sum, { correct }) => sum + correct, 0),
      coins: pupils.reduce((sum, { totalCoins }) => sum + totalCoins, 0),
    };
  },
  'request2/bandStatStatement': ({ world, bandOf, body }: Call<{ bandid: number; time_period: number }>) => {
    // The period is in days: 7 reaches back 7 * 86,400 = 604,800 seconds. A game that started
    // exactly then still counts.
    const since = world.seconds() - body.time_period * 86_400;
    const games = world
      .pupilsOf(bandOf(body.bandid))
      .flatMap((user) => user.games.filter(({ start }) => start >= since));
    return { games: games.length, correct: games.reduce((sum, { correct }) => sum + correct, 0) };
  },
  'request2/avatars_download': adult(({ world, orgOf, body }: OfOrg) => {
    // One row for each item, not for each person: someone with three items fills three rows, and
    // someone with none doesn't appear. There is no filter by role, so staff with items are listed
    // too.
    const rows = world
      .usersOf(orgOf(body.orgid).id)
      .flatMap(({ firstName, lastName, items }) =>
        items.map(({ id, coins }) => ({ firstName, lastName, item: id, coins })),
      );
    return new FileReply(csv(rows), 'text/csv');
  }),
};
