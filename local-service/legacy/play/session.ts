/*
 * Lists, creates, edits and deletes play sessions, and works out what pupils did in them. The Map
 * world.sessions is the shared store: ofOrg picks an organisation's entries from it, the handlers
 * narrow them by band or time, and rows or listed turns them into records for the reply. Times are
 * compared in seconds with world.seconds(). Creating and editing both read the form through
 * changes, then answer with the organisation's list as it stands afterwards.
 */
import { type Call, type Calls, adult } from '#local/http/calls';
import { readDateTime } from '#local/world/clock';
import {
  newSessionId,
  playedInSession,
  pupilSession,
  sessionCount,
  sessionRecord,
  userSessions,
} from '#local/play/sessions';
import { type World } from '#local/world/world';
import type { PlaySession } from '#local/world/records';

type OfOrg = Call<{ orgId: number }>;

/**
 * Some fields have two spellings, and numbers may arrive as text. Whoever reads the form picks the
 * spelling and converts the value.
 */
interface SessionForm {
  id?: number | string;
  band_id?: number | string;
  bandIds?: (number | string)[];
  band_ids?: (number | string)[];
  start?: string | number;
  end?: string | number;
  game_type?: string;
  number_of_games?: number | string;
  total_games?: number | string;
  outside_school_hours?: string | number | boolean;
}

/**
 * The spread makes a new array, so callers can filter and sort the result without touching the
 * order in world.sessions.
 */
export const ofOrg = (world: World, orgId: number) =>
  [...world.sessions.values()].filter((session) => session.orgId === orgId);

/**
 * Gives an object keyed by session id, where rows gives an array. The two shapes are not
 * interchangeable for a caller.
 */
const listed = (world: World, orgId: number) => ({
  sessions: Object.fromEntries(ofOrg(world, orgId).map((session) => [session.id, sessionRecord(world, session)])),
});

/**
 * Whether a session belongs to the list of that name: "present", "future" or "past". The call for a list takes other
 * words for them too, since no screen uses it yet. Any further name stands for all sessions.
 */
export function inList({ start, end }: PlaySession, filter: string, now: number): boolean {
  // The start counts as inside and the end as outside. A session from 100 to 200 is future at 99,
  // present at 100 and 199, and past at 200, so one that ends after it starts is in exactly one of
  // the three lists.
  if (/present|active|current/i.test(filter)) return start <= now && end > now;
  if (/future|upcoming/i.test(filter)) return start > now;
  return /past|complete|finished/i.test(filter) ? end <= now : true;
}

/**
 * Returns only the fields that the form holds, because spreading false adds no key. That lets
 * newSessions lay the result over its defaults and editSession assign it to a session without
 * wiping what wasn't sent. Dates are read in the time zone of the call's organisation.
 */
function changes({ org }: Call, form: SessionForm): Partial<PlaySession> {
  // If both spellings are given, number_of_games wins, even when it is 0.
  const games = form.number_of_games ?? form.total_games;
  return {
    ...(form.start !== undefined && { start: readDateTime(form.start, org.timezone) }),
    ...(form.end !== undefined && { end: readDateTime(form.end, org.timezone) }),
    ...(form.game_type !== undefined && { gameType: form.game_type }),
    ...(games !== undefined && { games: Number(games) }),
    ...(form.outside_school_hours !== undefined && { outsideSchoolHours: Boolean(Number(form.outside_school_hours)) }),
  };
}

const rows = (world: World, sessions: readonly PlaySession[]) =>
  sessions.map((session) => sessionRecord(world, session));

export const legacySession: Calls = {
  'Session/listsessions': adult(({ world, orgOf, body }: OfOrg) => listed(world, orgOf(body.orgId).id)),
  'Session/paginatedSessions': adult(
    ({
      world,
      orgOf,
      body,
    }: Call<{ orgId: number; filter: string; pageSize: number; page: number; bandIds?: number[] }>) => {
      const { filter, pageSize, page, bandIds } = body;
      const found = ofOrg(world, orgOf(body.orgId).id)
        .filter((session) => inList(session, String(filter), world.seconds()))
        .filter(({ bandId }) => !bandIds?.length || bandIds.map(Number).includes(bandId))
        .sort((a, b) => b.start - a.start);
      // Pages count from 0: page 2 with a size of 10 gives entries 20 to 29. The total is taken
      // before the cut, so it covers every page.
      return { sessions: rows(world, found.slice(page * pageSize, (page + 1) * pageSize)), total: found.length };
    },
  ),
  'Session/bandsFutureSessions': adult(({ world, orgOf, body }: Call<{ orgId: number; bandIds: number[] }>) =>
    rows(
      world,
      ofOrg(world, orgOf(body.orgId).id).filter(
        ({ bandId, start }) => body.bandIds.map(Number).includes(bandId) && start > world.seconds(),
      ),
    ),
  ),
  'Session/bandsUnfinishedSessions': adult(({ world, orgOf, body }: Call<{ orgId: number; bandIds: number[] }>) =>
    rows(
      world,
      ofOrg(world, orgOf(body.orgId).id).filter(
        ({ bandId, end }) => body.bandIds.map(Number).includes(bandId) && end > world.seconds(),
      ),
    ),
  ),
  'Session/bandSessions': adult(({ world, bandOf, body }: Call<{ bandId: number }>) => {
    const band = bandOf(body.bandId);
    return {
      sessions: rows(
        world,
        ofOrg(world, band.orgId).filter(({ bandId }) => bandId === band.id),
      ),
    };
  }),
  'Session/recentBandSessions': adult(({ world, bandOf, body }: Call<{ bandId: number; count: number }>) => {
    const band = bandOf(body.bandId);
    // Sorting has to come before the slice below, which keeps the sessions with the latest starts.
    const recent = ofOrg(world, band.orgId)
      .filter(({ bandId }) => bandId === band.id)
      .sort((a, b) => b.start - a.start);
    return rows(world, recent.slice(0, body.count));
  }),

  'Session/userSessions': ({ world, userOf, body }: Call<{ userId: number }>) => ({
    sessions_user: userSessions(world, userOf(body.userId)),
  }),
  'Session/userSessionsHistory': ({ world, userOf, body }: Call<{ userId: number }>) => {
    const user = userOf(body.userId);
    // Goes by the bands the user is in now, so sessions of a band that the user has left drop out
    // of the history.
    const own = [...world.sessions.values()].filter(({ bandId }) => user.bandIds.includes(bandId));
    return own
      .filter(({ start }) => start <= world.seconds())
      .sort((a, b) => b.start - a.start)
      .map((session) => pupilSession(world, session, user));
  },

  'Session/newSessions': adult((call: Call<{ orgId: number; session: SessionForm }>) => {
    const { world, bandOf, body } = call;
    const { session: form } = body;
    // The first spelling present wins, and a single band_id becomes a list of one. With none of
    // them the list is empty and no session is made.
    const bandIds = form.bandIds ?? form.band_ids ?? (form.band_id === undefined ? [] : [form.band_id]);
    const now = world.seconds();
    for (const bandId of bandIds) {
      const band = bandOf(bandId);
      const id = newSessionId(world);
      // Each band gets a session of its own. The form's values come last and so replace the
      // defaults; without times, a session runs from now for 86,400 seconds, which is 24 hours.
      world.sessions.set(id, {
        id,
        orgId: band.orgId,
        bandId: band.id,
        start: now,
        end: now + 86_400,
        gameType: 'garage',
        games: 1,
        outsideSchoolHours: false,
        ...changes(call, form),
      });
    }
    return listed(world, call.orgOf(body.orgId).id);
  }),
  'Session/editSession': adult((call: Call<{ orgId: number; session: SessionForm }>) => {
    const { world, orgOf, body } = call;
    const org = orgOf(body.orgId);
    const session = world.sessions.get(Number(body.session.id));
    // Changes the stored object in place. An unknown id or another organisation's session is
    // passed over, and the reply is still the list. The id, orgId and bandId stay as they are,
    // since changes never returns them.
    if (session?.orgId === org.id) Object.assign(session, changes(call, body.session));
    return { sessions: rows(world, ofOrg(world, org.id)) };
  }),
  'Session/deleteSessions': adult(({ world, orgOf, body }: Call<{ orgId: number; sessionIds: number[] }>) => {
    const org = orgOf(body.orgId);
    // Ids are turned into numbers to match the Map's keys. Those that are unknown or belong to
    // another organisation are skipped without an error.
    for (const id of body.sessionIds.map(Number))
      if (world.sessions.get(id)?.orgId === org.id) world.sessions.delete(id);
    return { sessions: rows(world, ofOrg(world, org.id)) };
  }),
  'Session/sessionResults': adult(({ world, orgOf, body }: Call<{ sessionId: number }>) => {
    const session = world.sessions.get(Number(body.sessionId));
    if (!session) return { count: 0, users: {} };
    // The organisation itself isn't needed, so this call counts only for what orgOf does with the
    // id before any pupil is read.
    orgOf(session.orgId);
    const results = world.pupilsOf(world.bands.get(session.bandId)!).map((user) => {
      const games = playedInSession(session, user);
      const sum = (key: 'correct' | 'wrong' | 'seconds') => games.reduce((total, game) => total + game[key], 0);
      // Kept apart because it is also the divisor below. With 8 correct, 2 wrong and 40 seconds,
      // accuracy is 8 / 10 = 0.8 and avg_time_correct is 40,000 / 8 = 5,000 milliseconds. With
      // nothing correct both are 0, which avoids a division by zero.
      const correct = sum('correct');
      return [
        user.id,
        {
          first_name: user.firstName,
          last_name: user.lastName,
          vorlname: user.vorlname,
          games_played: sessionCount(session, user),
          correct,
          incorrect: sum('wrong'),
          accuracy: correct ? correct / (correct + sum('wrong')) : 0,
          avg_time_correct: correct ? (sum('seconds') * 1000) / correct : 0,
          scores: games.map((game) => game.correct),
          completed: sessionCount(session, user) >= session.games,
        },
      ] as const;
    });
    return { ...sessionRecord(world, session), count: results.length, users: Object.fromEntries(results) };
  }),
  'Session/bandSessionsCsvData': adult(({ world, bandOf, body }: Call<{ bandId: number }>) => {
    const band = bandOf(body.bandId);
    const sessions = ofOrg(world, band.orgId).filter(({ bandId }) => bandId === band.id);
    // One row for each pupil, with a column for each session. The session id in the column name
    // keeps two sessions of the same game type from overwriting each other.
    return world.pupilsOf(band).map((user) => ({
      first_name: user.firstName,
      last_name: user.lastName,
      ...Object.fromEntries(
        sessions.map((session) => [`${session.gameType} ${session.id}`, sessionCount(session, user)]),
      ),
    }));
  }),
};
