import type { GameCode, GameSlug } from '#app/core/config/game-mode-names';
import type { AnswerRecord, UserResults } from '#app/game/engine/running/running-game';
import type { Direction, GigLevel, Question, WeakestFact } from '#app/game/engine/questions/question';

/**
 * Pictures and videos around a game. Each list of videos holds H.264 first, then H.265; false means that there is none.
 */
export interface GameAssets {
  introStartScreen: string | false;
  outroStartScreen: string | false;
  introEndScreen: string | false;
  outroEndScreen: string | false;
  introVideos: readonly string[] | false;
  outroVideos: readonly string[] | false;
}

/** One of the four stages on which Arena and Festival are played. */
export interface StageEntry {
  name: string;
  img: string;
  svg: true;
}

/** What the catalogue reads of the live stage that the pupil joined. */
export interface JoinedStage {
  /** Key of the game: its start less 15 seconds, in Unix seconds. */
  timestamp?: number;
  band$?: { readonly value: { id: number } | null | undefined } | null;
  spectate?: boolean;
}

/** What a mode's screen may change in its settings. For several fields it matters whether they are there at all. */
export interface GameModeOverrides {
  tables?: number[] | null;
  levels?: GigLevel[] | null;
  /** This and the next are handed on into the settings, where nothing reads them yet. */
  skipServerSave?: boolean;
  liteLeaderboard?: string;
  jammin?: { tables?: number[] };
  multiplicationRatio?: number;
  divisionRatio?: number;
  weakestFacts?: WeakestFact[];
  weakRatio?: number;
  weakAmount?: number;
  weakestLeftTables?: number[];
  weakestRightTables?: number[];
  pairedIndexTables?: boolean;
  direction?: Direction;
  shuffleQuestions?: boolean;
  voiceInput?: boolean;
  leftTables?: number[];
  rightTables?: number[];
  internalRatio?: number;
  autoSchedule?: unknown;
  isMtcGame?: boolean;
  /** 1 is the warm-up before the multiplication check, 2 the check itself. */
  mtcGameType?: 1 | 2;
  /** Told when a Soundcheck game ends; no screen gives one yet. */
  changeDetectorRef?: { markForCheck(): void };
  spectate?: boolean;
  atmLevel?: number | null;
}

/** Everything about one game that is about to be played. */
export interface GameModeSettings extends Omit<GameModeOverrides, 'tables' | 'jammin' | 'liteLeaderboard'> {
  /** Translation key of the mode's title. */
  title: string;
  /** Seconds of play; in the Soundcheck family, seconds for each question. */
  length: number;
  slug: GameSlug;
  /** The letter with which the names of its saved games begin. */
  id: GameCode;
  players: 'solo' | 'multi';
  /** Only in a Vorl Slam, and read by nothing: `players` tells the same. */
  type?: 'multi';
  mode: 'classic' | 'soundcheck';
  imgDir: string | null;
  /** Addresses of the mode's large and small picture. */
  img?: string | null;
  imgThumb?: string | null;
  /** Coins for each correct answer. */
  coins: number;
  tables?: number[] | null;
  liteLeaderboard?: string;
  assets: GameAssets;
  multiplication?: boolean;
  division?: boolean;
  /** Milliseconds between two questions. */
  questionDelay?: number;
  /** Milliseconds for which a wrong answer holds the game; 0 for no pause. */
  wrongAnswerDelay?: number;
  questionCount?: number;
  /** Nothing reads these two yet. */
  showTimer?: boolean;
  room?: null;
  /** Whether the running score is sent to the other players. */
  liveScores?: boolean;
  stages?: StageEntry[];

  userid?: number;
  /** Unix seconds when the settings were built. */
  seed?: number;
  /** Unix seconds when the settings were built; second part of the game's name. */
  timestamp?: number;
  /** In the Arena, the class's id, or "s-" and the organisation's id; 0 in all other modes. */
  roomId?: number | string;
  liveScorePath?: string;

  /** The pupil was fined for reckless play. */
  fines?: boolean;
  manualNextQuestion?: boolean;
  /** The pupils whom a new Vorl Slam challenges. */
  opponent_id?: readonly string[];
  vorlslamIds?: number[];

  correct?: number;
  wrong?: number;
  results?: UserResults | null;
  history?: AnswerRecord[] | null;
  questions?: Question[] | null;
  currentQuestion?: Question | null;
  resumeHistory?: AnswerRecord[] | null;
  resumeQuestions?: Question[] | null;
  /** The question at which the game was left. The engine finds it by the length of `resumeHistory`. */
  resumeQuestion?: Question | null;
  /** Seconds that were left on the clock when the game was interrupted. */
  resumeTime?: number | null;
  resumeSpeed?: number | '-' | null;
  resumeCoins?: number | null;
}
