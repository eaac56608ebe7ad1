import { namesOfMode } from '#app/core/config/game-mode-names';
import type { SessionRecord, UserSessions } from '#app/core/domain/session-record';

export const playGameIds = [
  'jamming',
  'gig',
  'garage',
  'studio',
  'soundcheck',
  'festival',
  'arena',
  'vorlslam',
] as const;
/** A game of the hub; sessions set by teachers name their game the same way. */
export type PlayGameId = (typeof playGameIds)[number];
export type GameType = 'single' | 'multi';

/** How far the pupil has come in the sessions for one game, or for all games of a type. */
interface SessionProgress {
  active: boolean;
  /** How many games are asked for; for a family's practice, how many minutes. */
  total: number;
  complete: number;
  /** "YYYY-MM-DD HH:mm:ss" */
  endDate?: string;
}

export interface PlayConfigGame {
  id: PlayGameId;
  /** Translation keys. */
  title: string;
  desc: string;
  descMtc?: string;
  familyDesc?: string;
  /** First part of the names of the game's pictures. */
  image: string;
  /** False while a session for another game is open and there is none for this one. */
  open: boolean;
  type: GameType;
  session: SessionProgress;
}

export interface PlayConfigFilter {
  name: string;
  type: GameType;
  /** Icon under assets/play2/. */
  img: string;
  sessions: Omit<SessionProgress, 'endDate'>;
  openGames: boolean;
}

export interface PlayConfig {
  games: PlayConfigGame[];
  filters: PlayConfigFilter[];
}

const none = { active: false, total: 0, complete: 0 };

const game = (id: PlayGameId, type: GameType, image: string, more: Partial<PlayConfigGame> = {}): PlayConfigGame => ({
  id,
  title: `PLAY.gameModeTitle.${namesOfMode(id).text}`,
  desc: `PLAY.gameModeDesc.${namesOfMode(id).text}`,
  ...more,
  image,
  open: true,
  type,
  session: none,
});

export const defaultPlayConfig: PlayConfig = {
  games: [
    game('jamming', 'single', 'Jammin'),
    game('gig', 'single', 'Baseline'),
    game('garage', 'single', 'Garage'),
    game('studio', 'single', 'Studio'),
    game('soundcheck', 'single', 'Soundcheck', { descMtc: 'PLAY.gameModeDesc.soundcheckMtc' }),
    game('festival', 'multi', 'Festival'),
    game('arena', 'multi', 'Arena', { familyDesc: 'PLAY.gameModeDesc.arenaFamily' }),
    game('vorlslam', 'multi', 'VorlSlam'),
  ],
  filters: [
    {
      name: 'PLAY.gameListTitle.singlePlayer',
      type: 'single',
      img: 'single-player-icon.png',
      sessions: none,
      openGames: true,
    },
    {
      name: 'PLAY.gameListTitle.multiPlayer',
      type: 'multi',
      img: 'multiplayer-icon.png',
      sessions: none,
      openGames: true,
    },
  ],
};

export interface PlayRules {
  isFamily: boolean;
  /** Whether the organisation takes part in the national check. */
  isMtc: boolean;
  /** Whether a session counts at this time: some do only outside school hours. */
  countsNow(session: SessionRecord): boolean;
}

/** What a user may play: while a session is open, only games with a session; without one, every game. */
export function buildPlayConfig(sessions: Partial<UserSessions> | null | undefined, rules: PlayRules): PlayConfig {
  const active = (sessions?.active ?? []).filter(rules.countsNow);
  const completed = (sessions?.completed ?? []).filter(rules.countsNow);
  const config = structuredClone(defaultPlayConfig);

  for (const entry of config.games) {
    entry.open = !active.length;
    if (rules.isFamily) entry.desc = entry.familyDesc ?? entry.desc;
    if (rules.isMtc) entry.desc = entry.descMtc ?? entry.desc;
  }
  for (const session of active) addSession(config, session, -Number(session.number_of_games));
  for (const session of completed) addSession(config, session, Number(session.number_of_games));

  if (!config.games.some(({ open }) => open)) for (const entry of config.games) entry.open = true;
  for (const filter of config.filters) {
    filter.openGames = config.games.some(({ open, type }) => open && type === filter.type);
  }
  return config;
}

/**
 * Adds a session to the progress of its game and of the games of that type.
 * @param beyond games played beyond the session's total; negative while some are left
 */
function addSession({ games, filters }: PlayConfig, session: SessionRecord, beyond: number): void {
  const entry = games.find(({ id }) => id === session.game_type);
  const filter = filters.find(({ type }) => type === entry?.type);
  if (!entry || !filter) return;
  const total = Number(session.total_games);
  const complete = total + beyond;
  if (!entry.session.total) {
    entry.open = true;
    entry.session = { active: true, complete, total, endDate: session.end };
  }
  const { sessions } = filter;
  filter.sessions = { active: true, total: sessions.total + total, complete: sessions.complete + complete };
}
