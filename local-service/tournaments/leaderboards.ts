/*
 * Answers the HTTP calls about tournament leaderboards: boards of areas, schools, classes and
 * pupils, overall figures, and the staff's cache length and status. A board's call finds its
 * event, works the scores out afresh, drops those that are 0 or fail the query's filters, ranks
 * the rest and cuts the rows to a page. The row builders take plain scores instead of a call, so
 * that certificate packs can use them too. The switches kept in the world can empty a page, and
 * staff change their interval here.
 */
import { type LeaderboardPage, type ViruArea, viruAreas } from '#app/core/net/endpoints/tournament/viru-records';
import type {
  AreaResult,
  ClassResult,
  SchoolResult,
  Viru2Stats,
} from '#app/core/net/endpoints/tournament/viru2-records';
import { type Call, type Calls, Refusal, open, staff } from '#local/http/calls';
import { type Tournament, eventWithId, tournaments } from '#local/tournaments/events';
import { seenBy } from '#local/tournaments/pupil-names';
import { isKept, schoolOf } from '#local/tournaments/schools';
import { type RankBy, type Score, placed, playerScores, ranking } from '#local/tournaments/scores';
import { switches } from '#local/tournaments/switches';

const top = 50;

const eventOf = ({ world, params }: Call) => eventWithId(world, params['event']);
/**
 * Any word but 'total' means the average, so an unknown one in the path is not refused.
 */
const rankBy = ({ params }: Call): RankBy => (params['rankBy'] === 'total' ? 'total' : 'userAvg');
/** The school that the path names, if it names one. */
const namedSchool = ({ params }: Call) => Number(params['org']) || undefined;

/** The scores of all who have played, without the schools that the query's filters take away. */
function scoresOf(call: Call): Score[] {
  const { world, query } = call;
  // Pupils without a correct answer leave first, so no count, average or position further on
  // includes them.
  const scores = playerScores(world, eventOf(call)).filter(({ total }) => total);
  // Flags come as 'true', while 'lea' brings a number: nearby=true&lea=3 gives two filters, and a
  // school must pass both. Other parameters set to 'true', such as orgOnly, get in as well, but
  // isKept lets unknown types pass.
  const filters = Object.entries(query)
    .filter(([type, value]) => value === 'true' || (type === 'lea' && value))
    .map(([type, value]) => ({ type, value }));
  if (!filters.length) return scores;
  // Filters such as 'nearby' compare with the school in the path, or with the caller's
  // organisation if the path names none.
  const own = schoolOf(world, namedSchool(call) ?? call.org.id);
  return scores.filter(({ school }) => isKept(school, own, filters));
}

/**
 * The first rows of a leaderboard, followed by the school's own rows from further down, the first of which is marked.
 */
function page<Row extends object>(call: Call, rows: readonly Row[]): LeaderboardPage<Row> {
  const { disabled, autoRefresh } = switches(call.world);
  const orgId = namedSchool(call);
  // Rows of areas have no orgId, so they never match. If a school's classes are the 12th, 64th and
  // 80th rows, the 12th is already in the first part, the 64th gets overLimit and the 80th follows
  // unmarked.
  const further = rows
    .slice(top)
    .filter((row) => 'orgId' in row && row.orgId === orgId)
    .map((row, index) => (index ? row : { ...row, overLimit: true }));
  // The count covers all ranked rows, not just those sent, and it stays even when disabled boards
  // send no rows.
  return { results: disabled ? [] : [...rows.slice(0, top), ...further], count: rows.length, disabled, autoRefresh };
}

/** Ranks regions. An event may form them from another field of the schools, and may rank only some of them. */
export function areaRows(event: Tournament, scores: readonly Score[], area: ViruArea, by?: RankBy): AreaResult[] {
  const { field, regions = [] } = event.leaderboards.find(({ type }) => type === area) ?? {};
  // A field that isn't a known area is ignored, and the board's own area is used.
  const nameOf = ({ school }: Score) => school[viruAreas.find((name) => name === field) ?? area];
  // String() joins a list with commas, so the single text 'Ireland, Wales' and a list of the two
  // names give the same result. If nothing remains, the board is not restricted.
  const only = String(regions)
    .split(',')
    .map((name) => name.trim())
    .filter(Boolean);
  // Without a list, schools with an empty area drop out, as they would otherwise form a region
  // with no name.
  const ranked = scores.filter((score) => (only.length ? only.includes(nameOf(score)) : nameOf(score)));
  return ranking(ranked, nameOf, by).map(({ key, position, total, userAvg }) => ({
    regionName: String(key),
    position,
    total,
    userAvg,
  }));
}

/**
 * Grouping by id keeps two schools of the same name apart.
 */
export const schoolRows = (scores: readonly Score[], by?: RankBy): SchoolResult[] =>
  ranking(scores, ({ orgId }) => orgId, by).map(({ orgId, orgName, region, position, total, userAvg }) => ({
    orgId,
    orgName,
    region,
    position,
    total,
    userAvg,
  }));

/**
 * Band 0 marks a pupil without a maths class. Left in, such pupils of all schools would be ranked
 * together as one class.
 */
export const classRows = (scores: readonly Score[], by?: RankBy): ClassResult[] =>
  ranking(
    scores.filter(({ bandId }) => bandId),
    ({ bandId }) => bandId,
    by,
  ).map(({ orgId, orgName, bandId, classId, className, position, total, userAvg }) => ({
    orgId,
    orgName,
    bandId,
    classId,
    className,
    position,
    total,
    userAvg,
  }));

const areas = (area: ViruArea) =>
  open((call: Call) => page(call, areaRows(eventOf(call), scoresOf(call), area, rankBy(call))));
const schools = open((call: Call) => page(call, schoolRows(scoresOf(call), rankBy(call))));
const classes = open((call: Call) => page(call, classRows(scoresOf(call), rankBy(call))));

/** Calls that both the leaderboard API and the user API answer. */
export const leaderboardCalls: Calls = {
  ...Object.fromEntries(viruAreas.map((area) => [`GET totv/:event/leaderboard/${area}/:rankBy`, areas(area)])),
  // The results of schools and classes are public. A visitor may also ask for one school.
  'GET totv/:event/leaderboard/school/:rankBy': schools,
  'GET totv/:event/leaderboard/class/:rankBy': classes,
  'GET totv/:event/org/:org/leaderboard/school/:rankBy': schools,
  'GET totv/:event/org/:org/leaderboard/class/:rankBy': classes,
  'GET totv/:event/org/:org/leaderboard/student/:scope/user/:user': (call: Call) => {
    const own = call.orgOf(call.params['org']).id;
    const ownOnly = call.params['scope'] === 'org' || call.query['orgOnly'] === 'true';
    // Other schools leave before the placing, so a pupil who is 40th among all can be 1st here.
    const scores = scoresOf(call).filter(({ orgId }) => !ownOnly || orgId === own);
    const viruId = eventOf(call).id;
    // Placing needs only the totals, so it comes before seenBy rewrites the names and takes out
    // the school and today's seconds.
    const rows = placed(scores, ({ total }) => total).map(seenBy(call));
    return page(
      call,
      rows.map((row) => ({ ...row, viruId })),
    );
  },
  'GET totv/:event/stats': (call: Call): Viru2Stats => {
    const scores = scoresOf(call);
    const userTotal = scores.reduce((sum, { total }) => sum + total, 0);
    return {
      userTotal,
      userCount: scores.length,
      userAvg: scores.length ? Math.round(userTotal / scores.length) : 0,
      orgCount: schoolRows(scores).length,
      classCount: classRows(scores).length,
      maxScore: Math.max(0, ...scores.map(({ total }) => total)),
      disabled: switches(call.world).disabled,
    };
  },

  'GET totv/leaderboard/cacheLength': staff(({ world }: Call) => ({ ttl: switches(world).autoRefresh || -1 })),
  'POST totv/leaderboard/cacheLength': staff(({ world, body }: Call<{ ttl: number | string | null }>) => {
    // Accepts 60, '60' and -1. Null, 1.5 and -2 are refused before anything is stored.
    if (!/^(\d+|-1)$/.test(String(body.ttl))) throw new Refusal(400, { message: 'The length must be whole seconds.' });
    // -1 switches the cache off
    switches(world).autoRefresh = Math.max(0, Number(body.ttl));
    return { ttl: Number(body.ttl) };
  }),
  'GET totv/leaderboard/status': staff(({ world }: Call) => {
    const { available, disabled, autoRefresh } = switches(world);
    // The end itself is no longer part of the event, as in the counting of games.
    const running = [...tournaments(world).values()].filter(
      ({ start, end }) => start <= world.seconds() && world.seconds() < end,
    );
    return { available, disabled, ttl: autoRefresh, running: running.map(({ id, name }) => ({ id, name })) };
  }),
  /** Ranks every event once and says how long that took. */
  'GET totv/leaderboard/test': staff(({ world }: Call) => {
    const began = performance.now();
    const boards = [...tournaments(world).values()].map((event) => schoolRows(playerScores(world, event)));
    return { events: boards.length, rows: boards.flat().length, ms: Math.round(performance.now() - began) };
  }),
};
