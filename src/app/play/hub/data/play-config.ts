import { type GameSlug, namesOfMode } from '#app/core/config/game-mode-names';
import type { SessionRecord, UserSessions } from '#app/core/domain/session-record';

interface HubGame {
  type: GameType;
  /** First part of the names of the game's pictures. */
  image: string;
  /** Translation keys of other descriptions, for schools that take the national check and for families. */
  descMtc?: string;
  familyDesc?: string;
}

/** The games in the order in which the hub lists them. */
const hubGames = {
  jamming: { type: 'single', image: 'Jammin' },
  gig: { type: 'single', image: 'Baseline' },
  garage: { type: 'single', image: 'Garage' },
  studio: { type: 'single', image: 'Studio' },
  soundcheck: { type: 'single', image: 'Soundcheck', descMtc: 'PLAY.gameModeDesc.soundcheckMtc' },
  festival: { type: 'multi', image: 'Festival' },
  arena: { type: 'multi', image: 'Arena', familyDesc: 'PLAY.gameModeDesc.arenaFamily' },
  vorlslam: { type: 'multi', image: 'VorlSlam' },
} satisfies Partial<Record<GameSlug, HubGame>>;

/** A game of the hub; sessions set by teachers name their game the same way. */
export type PlayGameId = keyof typeof hubGames;
export const playGameIds = Object.keys(hubGames) as PlayGameId[];
export type GameType = 'single' | 'multi';

/** How far the pupil has come in the sessions for one game, or for all games of a type. */
interface SessionProgress {
  /** Whether there is a session, open or completed. */
  active: boolean;
  /** How many games are asked for; for a family's practice, how many minutes. */
  total: number;
  complete: number;
  /** "YYYY-MM-DD HH:mm:ss" */
  endDate?: string;
}

export interface PlayConfigGame extends HubGame {
  id: PlayGameId;
  /** Translation keys. */
  title: string;
  desc: string;
  /** False while a session for another game is open and there is none for this one. */
  open: boolean;
  session: SessionProgress;
}

export interface PlayConfigFilter {
  /** Translation key. */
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

export const defaultPlayConfig: PlayConfig = {
  games: playGameIds.map((id) => ({
    id,
    title: `PLAY.gameModeTitle.${namesOfMode(id).text}`,
    desc: `PLAY.gameModeDesc.${namesOfMode(id).text}`,
    ...hubGames[id],
    open: true,
    session: none,
  })),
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
  // A session for a game that the hub doesn't have must not close the others: nobody could complete it here.
  const isForHub = ({ game_type: game }: SessionRecord) => Object.hasOwn(hubGames, game);
  const active = (sessions?.active ?? []).filter((session) => isForHub(session) && rules.countsNow(session));
  const completed = (sessions?.completed ?? []).filter(rules.countsNow);
  const config = structuredClone(defaultPlayConfig);

  for (const entry of config.games) {
    entry.open = !active.length;
    if (rules.isFamily) entry.desc = entry.familyDesc ?? entry.desc;
    if (rules.isMtc) entry.desc = entry.descMtc ?? entry.desc;
  }
  for (const session of active) addSession(config, session, -Number(session.number_of_games));
  for (const session of completed) addSession(config, session, Number(session.number_of_games));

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
  // A game shows its first session alone.
  if (!entry.session.total) {
    entry.open = true;
    entry.session = { active: true, complete, total, endDate: session.end };
  }
  const { sessions } = filter;
  filter.sessions = { active: true, total: sessions.total + total, complete: sessions.complete + complete };
}
