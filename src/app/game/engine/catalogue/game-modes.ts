/*
 * Turns the edition, the user's Garage length and a screen's overrides into the list of game
 * modes. Shared values are spread into the records first, and each mode then adds or replaces its
 * own. Slug and letter are added at the end from the record's key. What belongs to a single game,
 * such as player, time and live path, is filled in later by the game maker.
 */
import { type GameSlug, type GameTitles, namesOfMode } from '#app/core/config/game-mode-names';
import type {
  GameAssets,
  GameModeOverrides,
  GameModeSettings,
  StageEntry,
} from '#app/game/engine/catalogue/game-mode-settings';

/** What the catalogue takes from the edition and the signed-in user. */
interface ModeContext {
  titles: GameTitles;
  /** Seconds of a standard game. */
  length: number;
  /** The length that the user has chosen for Garage games, as a multiple of the standard game. */
  garageTime?: number;
  /**
   * Picks the second of the two picture names given for a mode.
   */
  secondEdition: boolean;
  /**
   * Both lists of stages go into the records uncopied, so a change to an entry shows in games
   * built earlier too.
   */
  arenaStages: StageEntry[];
  festivalStages: StageEntry[];
}

/**
 * A function rather than a constant, so that each record gets an array of its own.
 */
const oneToTwelve = (): number[] => Array.from({ length: 12 }, (_, i) => i + 1);

/**
 * For "garage-intro" the first address is assets/game-animations/h264/garage-intro.h264.mp4. The
 * order of the codecs is the order of the list.
 */
const video = (name: string): string[] =>
  ['h264', 'h265'].map((codec) => `assets/game-animations/${codec}/${name}.${codec}.mp4`);

/**
 * The outro is named after the folder unless another name is given; false leaves the mode without
 * an outro video.
 */
const assets = (folder: string, outro: string | false = `${folder}-outro`): GameAssets => ({
  introStartScreen: `assets/game-keypad/${folder}/intro_start_screen.jpg`,
  outroStartScreen: `assets/game-keypad/${folder}/outro_start_screen.jpg`,
  introEndScreen: `assets/game-keypad/${folder}/intro_end_screen.jpg`,
  outroEndScreen: `assets/game-keypad/${folder}/outro_end_screen.jpg`,
  introVideos: video(`${folder}-intro`),
  outroVideos: outro ? video(outro) : false,
});

/**
 * One object shared by all mtc records, so its fields must not be changed through a game.
 */
const noAssets: GameAssets = {
  introStartScreen: false,
  outroStartScreen: false,
  introEndScreen: false,
  outroEndScreen: false,
  introVideos: false,
  outroVideos: false,
};

type Mode = Omit<GameModeSettings, 'slug' | 'id'>;

/** All modes, built anew each time: a record belongs to its caller. */
export function gameModes(context: ModeContext, overrides?: GameModeOverrides | null): GameModeSettings[] {
  const { titles, length, garageTime, secondEdition } = context;
  // Has no file ending, since the game maker appends ".jpg" or "-xs.jpg". With one name, both
  // editions use the same picture.
  const background = (first: string, second = first) => `assets/game-bg/${secondEdition ? second : first}BG`;
  const common = { players: 'solo', mode: 'classic', voiceInput: true } as const;
  const multi = { ...common, players: 'multi', coins: 1, length } as const;
  // Called once for each of its three modes, so they don't share tables or assets. Its 6 seconds
  // are for one question and don't grow with the standard length.
  const soundcheck = () =>
    ({
      ...common,
      title: titles.soundcheck,
      length: 6,
      mode: 'soundcheck',
      imgDir: background('Soundcheck', 'Timetrial'),
      coins: 5,
      tables: oneToTwelve(),
      assets: assets('soundcheck'),
      multiplication: true,
      questionDelay: 2000,
      showTimer: true,
    }) satisfies Mode;
  // The type demands a record for each slug, and the order of the keys becomes the order of the
  // list. Overrides are taken with ??, so an empty list of tables is kept and only null or
  // undefined gives the default. Jamming looks for its tables under `jammin`, not in the general
  // `tables`.
  const modes: Record<GameSlug, Mode> = {
    garage: {
      ...common,
      title: titles.garage,
      length: garageTime ? garageTime * length : length,
      imgDir: background('Garage', 'Practice'),
      coins: 10,
      tables: overrides?.tables ?? oneToTwelve(),
      levels: overrides?.levels ?? null,
      skipServerSave: !!overrides?.skipServerSave,
      liteLeaderboard: overrides?.liteLeaderboard,
      assets: assets('garage'),
    },
    gig: {
      ...common,
      title: titles.gig,
      length: 5 * length,
      imgDir: background('Baseline'),
      coins: 10,
      tables: overrides?.tables ?? null,
      levels: overrides?.levels ?? null,
      assets: assets('gig'),
    },
    jamming: {
      ...common,
      title: titles.jamming,
      // It has no clock and ends with its last question.
      length: 99_999,
      mode: 'soundcheck',
      imgDir: background('Jammin'),
      coins: 4,
      tables: overrides?.jammin?.tables ?? oneToTwelve(),
      levels: null,
      assets: assets('jamming', false),
      multiplication: true,
      division: true,
      questionDelay: 0,
      wrongAnswerDelay: 1000,
      questionCount: 3,
    },
    studio: {
      ...common,
      title: titles.studio,
      length,
      imgDir: background('Studio', 'Status'),
      coins: 1,
      assets: assets('studio', 'studio-outro-v2'),
    },
    soundcheck: soundcheck(),
    mtc: { ...soundcheck(), imgDir: null, assets: noAssets },
    mtcPractice: soundcheck(),
    festival: {
      ...multi,
      title: titles.festival,
      imgDir: background('Festival', 'Worldplay'),
      assets: assets('festival'),
      room: null,
      liveScores: true,
      stages: context.festivalStages,
    },
    arena: {
      ...multi,
      title: titles.arena,
      imgDir: background('Arena', 'Classplay'),
      tables: overrides?.tables ?? oneToTwelve(),
      assets: assets('arena'),
      room: null,
      liveScores: true,
      stages: context.arenaStages,
    },
    vorlslam: {
      ...multi,
      title: titles.vorlslam,
      type: 'multi',
      imgDir: background('VorlSlam', 'Headtohead'),
      assets: assets('vorlslam'),
    },
  };
  // The letter does not identify a mode: soundcheck, mtc and mtcPractice all get "c". Only the
  // slug tells them apart.
  return (Object.keys(modes) as GameSlug[]).map((slug) => ({ ...modes[slug], slug, id: namesOfMode(slug).letter }));
}
