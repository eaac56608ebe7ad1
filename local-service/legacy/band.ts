/*
 * Answers the legacy calls about classes: their records, groups, schedules, shop locks, downloads,
 * and the codes for changing schools. Handlers reach a class through `bandOf` and a group through
 * `section`, which refuse what the session may not use. `Band/teleport` takes the class from its
 * code instead, as the pupil's session need not have access to that school. Codes and groups are
 * kept in the world, while a class's own schedule goes into the settings of the session's
 * organisation.
 */
import { zipSync } from 'fflate';
import { uniqueUn } from '#app/core/domain/users/user-names';
import { OrgKind, RoleId } from '#app/core/state/codes';
import { gridSize } from '#app/game/stats/facts/question-cache';
import { type Call, type Calls, FileReply, Refusal, adult } from '#local/http/calls';
import { csv, pdf } from '#local/http/documents';
import {
  type BandForm,
  type Section,
  deleteBands,
  restoreBands,
  saveBand,
  sectionRecords,
  sectionsOf,
  ungrouped,
} from '#local/world/classes';
import { classFigures, classWithMembers } from '#local/world/classmates';
import { classHeatmapHistory } from '#local/play/heatmaps';
import { heatNow, questionCache } from '#local/play/games';
import { type Band, type BandType, type User } from '#local/world/records';
import { bandRecord, classList, pupilRecord } from '#local/world/summary';
import { type World } from '#local/world/world';

type OfBand = Call<{ bandId: number }>;
type OfOrg = Call<{ orgId: number }>;

const day = 86_400;

interface TeleportCode {
  /** The class's. */
  readonly id: number;
  readonly code: string;
  /**
   * In seconds of the world's clock, like the times it is compared with.
   */
  readonly start: number;
}
const codesOf = (world: World) => world.table<TeleportCode>('teleportCodes');
/**
 * A code still works at exactly 604,800 seconds of age and expires one second later.
 */
const hasExpired = (world: World, { start }: TeleportCode) => start < world.seconds() - 7 * day;
/** Letters and digits that nobody takes for another. */
const codeLetters = 'ACDEFHJKMNPRTUVWXY34679';

/** The code with which a pupil from another school can join this class. A class has one code at a time, for a week. */
export function teleportCode(world: World, band: Band, renew: boolean): { code: string; start: string } | undefined {
  if (renew) {
    const letter = () => codeLetters[Math.floor(Math.random() * codeLetters.length)];
    const code = Array.from({ length: 5 }, letter).join('');
    // Stored under the class's id, so a new code replaces the former one, which stops working at
    // once.
    codesOf(world).set(band.id, { id: band.id, code, start: world.seconds() });
  }
  // Read after the optional renewal, so a new code and a code still running leave by the same
  // path. Without `renew`, a class that has no code or an expired one gets undefined, and none is
  // made.
  const entry = codesOf(world).get(band.id);
  if (!entry || hasExpired(world, entry)) return undefined;
  return { code: entry.code, start: new Date(entry.start * 1000).toISOString() };
}

/** For each fact, the mean times of ten pupils of a class at most. */
export function classHeat(users: readonly User[]): Record<number, number[]> {
  // Each fact gets a list, which is empty if nobody has a time for it. Missing and zero times are
  // dropped before the cut to ten, so a place in the list doesn't tell which pupil it belongs to.
  // With times from 12 pupils, the first two are left out.
  const heats = users.map((user) => heatNow(user));
  return Object.fromEntries(
    Array.from({ length: gridSize }, (_, index) => [
      index,
      heats
        .map((heat) => heat[index] ?? 0)
        .filter(Boolean)
        .slice(-10),
    ]),
  );
}

function section({ world, bandOf }: Call, id: number): Section {
  const found = sectionsOf(world).get(Number(id));
  if (!found) throw new Refusal(404, { error: 'invalidId' });
  // Called only for its check: a group has no access rule of its own, so whoever may not use its
  // class is refused here.
  bandOf(found.bandId);
  return found;
}

interface SectionForm {
  bandId: number;
  /**
   * Null for a new group.
   */
  bandSectionId: number | null;
  /**
   * Null keeps the present name, or gives a new group the name `Group`.
   */
  name: string | null;
  studentIds: number[];
  atm: unknown;
}

export const legacyBand: Calls = {
  'Band/bands': adult(({ world, me, orgOf, body }: OfOrg) => classList(world, me, orgOf(body.orgId).id)),
  'Paper/bands': adult(({ world, me, orgOf, body }: OfOrg) => classList(world, me, orgOf(body.orgId).id)),
  'Band/get': (call: OfBand) => classWithMembers(call, call.body.bandId),
  'Band/band': ({ world, me, bandOf, body }: OfBand) => bandRecord(world, bandOf(body.bandId), me),
  'Band/ungrouped': adult(({ world, orgOf, body }: Call<{ orgId: number; bandType: BandType }>) =>
    ungrouped(world, orgOf(body.orgId).id, body.bandType).map((user) => pupilRecord(world, user)),
  ),
  'Band/deleteClasses': adult((call: Call<{ bandIds: number[] }>) => {
    deleteBands(call, call.body.bandIds);
    return { ok: true };
  }),
  'Band/restoreDeletedBands': adult((call: Call<{ bandIds: number[] }>) => {
    restoreBands(call, call.body.bandIds);
    return { ok: true };
  }),
  'Band/renameBands': adult((call: Call<{ bands: BandForm[]; orgId: number }>) =>
    call.body.bands.map((form) => bandRecord(call.world, saveBand(call, call.orgOf(call.body.orgId).id, form))),
  ),

  /** The figures that pupils see of their own class. */
  'Band/studentBandStats': (call: OfBand) => classFigures(call, call.body.bandId),
  'Band/heatmap': ({ world, bandOf, body }: OfBand) => ({
    heatmaps: classHeatmapHistory(world.pupilsOf(bandOf(body.bandId)), world.seconds()),
    limited: 'no',
    max: world.seconds(),
  }),
  'Band/bandPaperData': ({ bandOf, body }: OfBand) => ({ bandId: bandOf(body.bandId).id, data: [] }),

  'Band/bandSections': ({ world, bandOf, body }: OfBand) => ({
    band_sections: sectionRecords(world, bandOf(body.bandId)),
  }),
  'Band/editBandSection': adult((call: Call<SectionForm>) => {
    const { world, bandOf, body } = call;
    const band = bandOf(body.bandId);
    const known = body.bandSectionId ? section(call, body.bandSectionId) : undefined;
    const { id } = known ?? { id: world.nextId() };
    // The order matters: defaults first, then the known group, then the form. An edit thus keeps
    // the group's tables and schedule, while the pupils are replaced as a whole and the class
    // becomes the one in the form.
    sectionsOf(world).set(id, {
      tables: [],
      schedule: null,
      ...known,
      id,
      bandId: band.id,
      name: body.name ?? known?.name ?? 'Group',
      studentIds: body.studentIds,
      atm: body.atm,
    });
    return { band_sections: sectionRecords(world, band) };
  }),
  'Band/deleteBandSection': adult((call: Call<{ bandId: number; bandSectionId: number }>) => {
    // `section` throws for an unknown group or a class out of reach, so nothing is deleted then.
    sectionsOf(call.world).delete(section(call, call.body.bandSectionId).id);
    return { band_sections: sectionRecords(call.world, call.bandOf(call.body.bandId)) };
  }),
  /** A class's own schedule is only kept, since no call reads it; a group's is sent with the group. */
  'Band/editSchedule': adult((call: Call<{ bandId: number; bandSectionId: number | null; schedule: unknown }>) => {
    const { world, org, bandOf, body } = call;
    const target = body.bandSectionId ? section(call, body.bandSectionId) : undefined;
    // A group's own class takes precedence over the one in the body, so the reply lists the groups
    // beside the one just changed.
    const band = bandOf(target?.bandId ?? body.bandId);
    if (target) target.schedule = body.schedule;
    else org.settings[`schedule${band.id}`] = body.schedule;
    return { band_sections: sectionRecords(world, band) };
  }),
  'Band/copySchedule': adult(
    ({
      org,
      bandOf,
      body,
    }: Call<{ bands: (number | { id: number })[]; schedule: unknown; tables: number[] | null }>) => {
      for (const entry of body.bands) {
        const band = bandOf(typeof entry === 'object' ? entry.id : entry);
        // The key is the one that `Band/editSchedule` writes, for example `schedule12` for class
        // 12, so the two must change together.
        org.settings[`schedule${band.id}`] = body.schedule;
        // Null leaves the class's tables as they are; an empty list clears them.
        if (body.tables) band.tables = body.tables.map(Number);
      }
      return { ok: true };
    },
  ),
  'Band/saveBandsectionTables': adult(
    (call: Call<{ tables: number[]; bandId: number; bandSectionId: number | null }>) => {
      const { bandOf, body } = call;
      const tables = body.tables.map(Number);
      if (body.bandSectionId) section(call, body.bandSectionId).tables = tables;
      else bandOf(body.bandId).tables = tables;
      return { ok: true };
    },
  ),
  /** Keeps the figure, which nothing reads yet: no screen sets one. */
  'Band/atmPassRate': adult(({ org, body }: Call<{ passRate: number }>) => {
    org.settings['atmPassRate'] = body.passRate;
    return { ok: true };
  }),

  'Band/lockShop': adult(({ world, bandOf, body }: OfBand) => {
    const band = bandOf(body.bandId);
    // The lock needs no clearing: `Band/getShopStatus` compares this time with the clock, so it
    // lapses after a day.
    band.shopLockEndTs = world.seconds() + day;
    return { isLocked: true, bandId: band.id, endTs: band.shopLockEndTs };
  }),
  'Band/unlockShop': adult(({ bandOf, body }: OfBand) => {
    const band = bandOf(body.bandId);
    band.shopLockEndTs = 0;
    return { isLocked: false, bandId: band.id };
  }),
  'Band/getShopStatus': ({ world, bandOf, body }: OfBand) => {
    const { id, shopLockEndTs } = bandOf(body.bandId);
    // An end of 0 means that there is no lock and is sent as null. A lapsed lock still reports its
    // end, with `isLocked` false.
    return { isLocked: shopLockEndTs > world.seconds(), bandId: id, endTs: shopLockEndTs || null };
  },

  /**
   * Lets a pupil change schools with a code. The pupil stays signed in; a family's or tutor's learner has to sign in
   * anew.
   */
  'Band/teleport': ({ world, me, org, body }: Call<{ code: string }>) => {
    if (me.role !== RoleId.Student || org.settings['teleportationDisabled']) return { error: 'invalid' };
    // Codes are made of capitals and digits, so ` acd34 ` finds `ACD34`.
    const entry = [...codesOf(world).values()].find(({ code }) => code === body.code.trim().toUpperCase());
    const band = entry && world.bands.get(entry.id);
    if (!band) return { error: 'invalid' };
    // Checked after the search, so that a code which was once good answers `old` and an unknown
    // one `invalid`.
    if (hasExpired(world, entry)) return { error: 'old' };
    // Pupils must not clash with their own name, which would happen if the code's class is in
    // their present school.
    const others = world.usersOf(band.orgId).filter((user) => user !== me);
    const username = uniqueUn(
      me.username,
      others.map((user) => user.username),
    );
    // Undefined vanishes from the JSON, so the client gets `newName` only if the name had to
    // change.
    const newName = username === me.username ? undefined : username;
    me.username = username;
    // The session's claims still name the former organisation after this; `Auth/switchOrg` issues
    // a token for the new one.
    me.orgId = band.orgId;
    // Replaces the whole list, so the pupil leaves all former classes.
    me.bandIds = [band.id];
    return { newName, logout: world.orgs.get(band.orgId)!.type !== OrgKind.School, orgId: band.orgId };
  },

  /** Without `download`, the client asks how far the file is. Here it is always ready. */
  'Band/bandcsv': adult(({ world, bandOf, body }: Call<{ bandId: number; download?: number }>) => {
    if (!body.download) return { progress: 100 };
    const rows = world
      .pupilsOf(bandOf(body.bandId))
      .map(({ firstName, lastName, username, password, pin, yeargroup }) => ({
        firstName,
        lastName,
        username,
        password,
        pin,
        yeargroup,
      }));
    return new FileReply(csv(rows), 'text/csv');
  }),
  /** The same, with `startDownload`. */
  'Band/heatmaps': adult(
    ({ world, bandOf, body }: Call<{ bandId: number; fileType?: string; startDownload?: boolean }>) => {
      const pupils = world.pupilsOf(bandOf(body.bandId));
      // Comes after the lookup of the class, so a question about progress is refused like the
      // download itself.
      if (!body.startDownload) return { progress: 100 };
      const lineOf = (user: User) => {
        // Counts facts with at least one time: `{ 0: [2.1], 1: [] }` gives 1.
        const known = Object.values(questionCache(user)).filter((times) => times.length).length;
        return `${user.firstName} ${user.lastName}: ${known} facts answered`;
      };
      // Any other file type, or none, gives a single PDF with a line for each pupil.
      if (body.fileType !== 'multiple') return new FileReply(pdf('Heatmaps', pupils.map(lineOf)), 'application/pdf');
      // The ids keep the names apart. Two pupils of the same name would otherwise share a key, and
      // only the later file would remain.
      const files = pupils.map((user) => [`heatmap-${user.id}.pdf`, pdf('Heatmap', [lineOf(user)])]);
      return new FileReply(zipSync(Object.fromEntries(files)), 'application/zip');
    },
  ),
  'Band/bulkcerts': adult(({ world, bandOf, body }: OfBand) => {
    const names = world.pupilsOf(bandOf(body.bandId)).map(({ firstName, lastName }) => `${firstName} ${lastName}`);
    return new FileReply(pdf('Certificates', names), 'application/pdf');
  }),
};
