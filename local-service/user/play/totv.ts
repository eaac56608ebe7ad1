import { RoleId } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, adult, open, staff } from '#local/http/calls';
import {
  type RankBy,
  type Score,
  type Tournament,
  placed,
  playerScores,
  ranking,
  tournaments,
} from '#local/play/tournaments';

const most = 100;
const earthMiles = 3959;

function eventOf({ world, params }: Call): Tournament {
  const event = tournaments(world).get(Number(params['event']));
  if (!event) throw new Refusal(404, { message: 'This tournament does not exist any more.' });
  return event;
}

/** Scores that the query's filters leave. */
function scoresOf(call: Call): Score[] {
  const scores = playerScores(call.world, eventOf(call));
  const region = call.query['region'] ?? (call.query['nearby'] ? call.org.region : undefined);
  return region ? scores.filter((score) => score.region === region) : scores;
}

const board = (key: (score: Score) => number | string) => (call: Call) => {
  const rows = ranking(scoresOf(call), key, (call.params['rankBy'] ?? 'userAvg') as RankBy);
  return { results: rows.slice(0, most), count: rows.length, disabled: false, autoRefresh: 60 };
};

const schools = board(({ orgId }) => orgId);
const classes = board(({ bandId }) => bandId);
const regions = board(({ region }) => region);

function distance(from: readonly number[], to: readonly number[]): number {
  const [lat1, lng1, lat2, lng2] = [...from, ...to].map((degrees) => (degrees * Math.PI) / 180) as [
    number,
    number,
    number,
    number,
  ];
  const cosine = Math.sin(lat1) * Math.sin(lat2) + Math.cos(lat1) * Math.cos(lat2) * Math.cos(lng1 - lng2);
  return earthMiles * Math.acos(Math.min(1, cosine));
}

/** Leaderboards and administration of the tournaments between schools. */
export const totv: Calls = {
  'GET totv/admin/custom-competitions': staff(({ world }: Call) =>
    [...tournaments(world).values()].filter((event) => event.isCustomViru).map(({ id, name }) => ({ id, name })),
  ),
  'POST totv/admin/organizations/location-search': staff(
    ({ world, body }: Call<{ latitude: number; longitude: number; radiusInMiles: number }>) => {
      const centre = [body.latitude, body.longitude];
      return {
        count: world.schools.filter(({ lat, lng }) => distance(centre, [lat, lng]) <= body.radiusInMiles).length,
      };
    },
  ),
  'PATCH totv/admin/brochure-page/overview': staff(() => ({ id: 1 })),

  'GET totv/:event/leaderboard/school/:rankBy': open(schools),
  'GET totv/:event/leaderboard/class/:rankBy': open(classes),
  'GET totv/:event/leaderboard/region/:rankBy': open(regions),
  'GET totv/:event/org/:org/leaderboard/school/:rankBy': schools,
  'GET totv/:event/org/:org/leaderboard/class/:rankBy': classes,
  'GET totv/:event/org/:org/leaderboard/student/:scope/user/:user': (call: Call) => {
    const rows = placed(scoresOf(call), ({ total }) => total)
      .filter(({ orgId }) => call.params['scope'] === 'all' || orgId === call.org.id)
      .map((row) => ({
        ...row,
        viruId: eventOf(call).id,
        // pupils see each other by their game names
        nameString: call.me.role === RoleId.Student ? row.vorlname : `${row.firstName} ${row.lastName}`,
      }));
    return { results: rows.slice(0, most), count: rows.length, disabled: false, autoRefresh: 60 };
  },
  'GET totv/:event/stats': (call: Call) => {
    const scores = scoresOf(call).filter(({ total }) => total);
    const userTotal = scores.reduce((sum, { total }) => sum + total, 0);
    return {
      userTotal,
      userCount: scores.length,
      userAvg: scores.length ? Math.round(userTotal / scores.length) : 0,
      orgCount: new Set(scores.map(({ orgId }) => orgId)).size,
      classCount: new Set(scores.map(({ bandId }) => bandId)).size,
      maxScore: Math.max(0, ...scores.map(({ total }) => total)),
      disabled: false,
    };
  },

  'POST totv/:event/certificates-generic': adult((call: Call<{ nameType?: string }>) => {
    const { name, start, end } = eventOf(call);
    const own = scoresOf(call).filter(({ orgId }) => orgId === call.org.id);
    return placed(own, ({ total }) => total)
      .slice(0, 3)
      .map((row) => ({
        name: call.body.nameType === 'vorl' ? row.vorlname : `${row.firstName} ${row.lastName}`,
        position: row.position,
        band: row.className,
        viruData: { name, dateStart: start, dateEnd: end },
      }));
  }),
  'POST totv/:event/admin/brochure-page': staff((call: Call) => ({ id: (eventOf(call)['brochureId'] = 1) })),
  'PATCH totv/:event/admin/brochure-page': staff((call: Call) => ({ id: (eventOf(call)['brochureId'] = 1) })),
  'PATCH totv/:event/admin/leaderboards': staff((call: Call) => ({ id: eventOf(call).id })),
};
