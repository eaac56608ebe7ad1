/*
 * Builds the report that staff read about one user's account. healthOf is the entry: it works out
 * rates and delays from the user's recent games and has the helpers add lists of games, sessions,
 * devices and sign-ins. Delays, offline counts and devices all rest on arrivalOf, so they agree.
 * The lists rely on user.games running from the oldest to the newest. Times are Unix seconds, but
 * battles use milliseconds and sessions go out as ISO text.
 */
import type { GameCode } from '#app/core/config/game-mode-names';
import type {
  UserHealthDevice,
  UserHealthGame,
  UserHealthLogin,
  UserHealthQueueFailure,
  UserHealthReport,
  UserHealthSession,
} from '#app/core/net/endpoints/staff/user-health-report';
import { RoleId } from '#app/core/state/codes';
import { arrivalOf } from '#local/play/arrivals';
import { battles, sideOf } from '#local/play/battles';
import { lastStudioGames, studioSpeed } from '#local/play/games';
import { levelUps, statusNames } from '#local/play/level-ups';
import { pupilSession } from '#local/play/sessions';
import { groupBy, sumOf } from '#local/play/wellbeing/school-clock';
import { percentOf } from '#local/play/wellbeing/usage';
import { draft, takesPart, tournaments } from '#local/tournaments/events';
import { type SignIn, signIns } from '#local/world/sign-in';
import type { PlayedGame, User } from '#local/world/records';
import { type World } from '#local/world/world';

const day = 86_400;

/** A background job that failed because of something this user had sent. */
export interface JobFailure extends UserHealthQueueFailure {
  /**
   * healthOf picks a user's entries from the shared table by this id.
   */
  readonly userId: number;
}

export const jobFailures = (world: World): Map<number, JobFailure> => world.table<JobFailure>('jobFailures');

/** The letters of modes that are called otherwise in the staff's report. */
const reportCodes: Partial<Record<GameCode, string>> = { d: 'rs', j: 'jm', k: 'jx', l: 'jd' };

/**
 * Seconds from the end of a game to its arrival: a start at 1000, 60 seconds of play and an
 * arrival at 1075 give 15. An arrival before the reckoned end counts as 0.
 */
const delayOf = (user: User, game: PlayedGame): number =>
  Math.max(0, arrivalOf(user, game).ts - game.start - game.seconds);

export function healthOf(world: World, user: User): UserHealthReport {
  const now = world.seconds();
  // The span rolls back from this moment, not from midnight.
  const since = (days: number) => user.games.filter(({ start }) => start >= now - days * day);
  const month = since(30);
  // In a month without games the average and the maximum are both 0, since the sum is divided by
  // at least 1 and the maximum starts from 0.
  const delays = month.map((game) => delayOf(user, game));
  const offline = month.filter((game) => arrivalOf(user, game).offline);
  const speed = studioSpeed(lastStudioGames(user));
  // levelUps adds an entry only for a better level, so the last one is the best. Level 0 is the
  // top level, so the profile tests for undefined and not for a falsy value.
  const best = levelUps(user).at(-1)?.level;
  return {
    profile: {
      id: user.id,
      firstName: user.firstName,
      lastName: user.lastName,
      username: user.username || user.email,
      orgName: world.orgs.get(user.orgId)!.name,
      mainOrgId: user.orgId,
      yeargroup: user.yeargroup || null,
      accountType: user.staff ? 'staff' : user.role === RoleId.Student ? 'pupil' : 'teacher',
      vorlantStatus: best === undefined ? '' : statusNames[best]!,
      averageTime: speed,
      wondeLinked: !!user.wondeId,
      wondeId: user.wondeId ?? null,
      lastSeen: user.lastseen || null,
      createdAt: user.skill?.since ?? null,
      bands: user.bandIds.flatMap((id) => {
        const band = world.bands.get(id);
        // The empty array makes flatMap drop a band that is deleted or not found.
        return band && !band.deleted ? [{ bandId: id, bandName: band.name, bandType: band.type }] : [];
      }),
    },
    metrics: {
      gamesLast30Days: month.length,
      gamesLast7Days: since(7).length,
      offlineRate: percentOf(offline.length, month.length),
      offlineGames: offline.length,
      totalGames: month.length,
      avgSubmissionDelay: Math.round(sumOf(delays, (delay) => delay) / Math.max(1, delays.length)),
      maxSubmissionDelay: Math.max(0, ...delays),
    },
    recentGames: recentGames(world, user),
    sessions: sessions(world, user),
    queueFailures: [...jobFailures(world).values()].filter(({ userId }) => userId === user.id),
    devices: devices(user, since(90)),
    deviceLogins: logins(world, user, since(90)),
    levelUpHistory: levelUps(user)
      .map(({ level, levelTs, studioSpeed: studioSpeedMs }) => ({ timestamp: levelTs, level, studioSpeedMs }))
      .reverse()
      .slice(0, 50),
  };
}

function recentGames(world: World, user: User): UserHealthGame[] {
  // Battles and events are chosen once, as they depend on the user and not on the game. Their end
  // is exclusive: a game that starts right then is outside.
  const ownBattles = [...battles(world).values()].filter(
    (battle) => battle.orgId === user.orgId && sideOf(world, user, battle),
  );
  const events = [...tournaments(world).values()].filter(
    (event) => event.state !== draft && takesPart(world, event, user.orgId),
  );
  const names = (list: readonly { name: string }[]) => list.map(({ name }) => name).join(', ');
  return user.games
    .slice(-100)
    .reverse()
    .map((game) => {
      const { start, code, seconds, correct, wrong } = game;
      // The arrival time is split off to keep it out of the row, which shows it as
      // submissionDelay.
      const { ts: _ts, ...origin } = arrivalOf(user, game);
      // One mean serves right and wrong answers alike: 60 seconds with 18 right and 2 wrong give
      // 3000 ms for both.
      const mean = Math.round((seconds * 1000) / Math.max(1, correct + wrong));
      return {
        ...origin,
        clientGameCreatedAt: start,
        gameType: reportCodes[code] ?? code,
        gameSeconds: seconds,
        // In minutes; only a gig takes longer than one.
        gameLength: code === 'b' ? 5 : 1,
        correctCount: correct,
        wrongCount: wrong,
        avgTimeCorrect: correct ? mean : null,
        avgTimeWrong: wrong ? mean : null,
        submissionDelay: delayOf(user, game),
        competitionNames: names(events.filter((event) => start >= event.start && start < event.end)),
        battleNames: names(ownBattles.filter(({ startTs, endTs }) => start * 1000 >= startTs && start * 1000 < endTs)),
      };
    });
}

function sessions(world: World, user: User): UserHealthSession[] {
  const now = world.seconds();
  // Sessions that still run are included, as are those that ended within the last 60 days.
  return [...world.sessions.values()]
    .filter(({ bandId, start, end }) => user.bandIds.includes(bandId) && start <= now && end >= now - 60 * day)
    .sort((one, other) => other.start - one.start)
    .map((session) => {
      // In modes that count by time, gamesPlayed holds minutes, as the target does. With a target
      // of 10, 7 leave a shortfall of 3 and 12 leave 0.
      const { gamesPlayed, accuracy } = pupilSession(world, session, user);
      return {
        bandName: world.bands.get(session.bandId)?.name ?? '',
        gameType: session.gameType,
        targetGames: session.games,
        gamesPlayed,
        shortfall: Math.max(0, session.games - gamesPlayed),
        accuracy: gamesPlayed ? accuracy : null,
        start: new Date(session.start * 1000).toISOString(),
        end: new Date(session.end * 1000).toISOString(),
        outsideSchoolHours: session.outsideSchoolHours,
        isPaused: false,
      };
    });
}

function devices(user: User, games: readonly PlayedGame[]): UserHealthDevice[] {
  const played = games.map((game) => ({ start: game.start, ...arrivalOf(user, game) }));
  // An update of the app or the system, or a new address, makes an entry of its own.
  const byDevice = groupBy(played, ({ appType, appVersion, osVersion, ipAddress }) =>
    [appType, appVersion, osVersion, ipAddress].join('|'),
  );
  return [...byDevice.values()].reverse().map((list) => {
    const { appType, appVersion, osVersion, ipAddress, start } = list.at(-1)!;
    return { appType, appVersion, osVersion, ipAddress, lastUsed: start, gameCount: list.length };
  });
}

/** The user's sign-ins. Those from before the start follow from the games: one for each day with any. */
function logins(world: World, user: User, games: readonly PlayedGame[]): UserHealthLogin[] {
  // Days are cut at midnight UTC.
  const days = groupBy(games, ({ start }) => Math.floor(start / day));
  const earlier = [...days.values()].map(([first]): SignIn => {
    const { appType, osVersion, ipAddress } = arrivalOf(user, first!);
    return { userId: user.id, ts: first!.start - 60, appType, osVersion, ipAddress };
  });
  const known = [...signIns(world).values()].filter(({ userId }) => userId === user.id);
  // Derived sign-ins go before the recorded ones, because the last entry of a group is taken as
  // its latest. The app's version is not part of the key, unlike in devices.
  const byDevice = groupBy([...earlier, ...known], ({ appType, osVersion, ipAddress }) =>
    [appType, osVersion, ipAddress].join('|'),
  );
  const latest = [...byDevice.values()].sort((one, other) => other.at(-1)!.ts - one.at(-1)!.ts);
  return latest.map((list, place) => {
    const { appType, osVersion, ipAddress, ts } = list.at(-1)!;
    const [deviceType, deviceVersion] = appType === 'webApp' ? ['desktop', 'Chrome'] : ['tablet', osVersion];
    // The list starts with the device used last, which alone has no reason for an ending.
    const lastTerminatedBy = place ? 'new login' : null;
    const device = { appType, osVersion, ipAddress, deviceType: deviceType!, deviceVersion: deviceVersion! };
    return { ...device, lastUsed: ts, loginCount: list.length, lastTerminatedBy };
  });
}
