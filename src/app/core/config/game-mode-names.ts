/** What a game mode is called outside the code, where it goes by its slug, and how it is played. */
interface GameMode {
  /** First segment of the address of its page, below "play"; older calls and sessions know the mode by it too. */
  address: string;
  /** Last part of the keys of its own texts, as in `PLAY.gameModeTitle.…`. */
  text: string;
  /** The first letter of the names of its saved games. */
  letter: string;
  /** Word for the mode's title in each edition; the keys of the title's texts contain it. */
  quilvo: string;
  merrowin: string;
  /**
   * What ends a game: a clock, as a multiple of the edition's game length, which may be a setting of the pupil's; the
   * last of its fixed "questions"; or the "player".
   */
  end: number | 'garageTime' | 'questions' | 'player';
  /** What a session that a teacher sets for the mode counts. */
  counts: 'games' | 'minutes';
  /** Whether its minutes count towards the practice goal that a family sets. */
  practice: boolean;
  /** When pupils have done so well in it that they may be asked to review the app; null if they never are. */
  review: 'won' | 'faster' | 'passed' | null;
}

/** What the multiplication check and the modes that practise it have in common. */
const check = {
  letter: 'c',
  quilvo: 'soundcheck',
  merrowin: 'timeTrial',
  end: 'questions',
  counts: 'games',
  practice: false,
  review: null,
} as const;
/** The modes whose games last as long as the edition's standard game, which is a minute. */
const minute = { end: 1, counts: 'minutes', practice: false, review: null } as const;

const gameModeNames = {
  garage: {
    address: 'garage',
    text: 'garage',
    letter: 'g',
    quilvo: 'garage',
    merrowin: 'practise',
    end: 'garageTime',
    counts: 'minutes',
    practice: true,
    review: 'passed',
  },
  studio: {
    address: 'studio',
    text: 'studio',
    letter: 's',
    quilvo: 'studio',
    merrowin: 'status',
    ...minute,
    review: 'faster',
  },
  soundcheck: { address: 'soundcheck', text: 'soundcheck', ...check },
  mtc: { address: 'mtc', text: 'mtc', ...check },
  mtcPractice: { address: 'mtcpractice', text: 'mtcPractice', ...check },
  festival: {
    address: 'festival',
    text: 'festival',
    letter: 'f',
    quilvo: 'festival',
    merrowin: 'worldPlay',
    ...minute,
    review: 'won',
  },
  arena: { address: 'arena', text: 'arena', letter: 'a', quilvo: 'arena', merrowin: 'schoolPlay', ...minute },
  vorlslam: {
    address: 'vorlslam',
    text: 'vorlslam',
    letter: 'd',
    quilvo: 'vorlslams',
    merrowin: 'headToHead',
    ...minute,
  },
  gig: {
    address: 'baseline',
    text: 'gig',
    letter: 'b',
    quilvo: 'baseline',
    merrowin: 'skillsCheck',
    end: 5,
    counts: 'games',
    practice: true,
    review: null,
  },
  jamming: {
    address: 'jamming',
    text: 'jammin',
    letter: 'j',
    quilvo: 'jammin',
    merrowin: 'freeChoice',
    end: 'player',
    counts: 'games',
    practice: false,
    review: null,
  },
} as const satisfies Record<string, GameMode>;

export type GameSlug = keyof typeof gameModeNames;
export type GameLetter = (typeof gameModeNames)[GameSlug]['letter'];
/** A letter of saved games. Jamming with multiplications only has "k", with divisions only "l". */
export type GameCode = GameLetter | 'k' | 'l';
export type GameTitles = Readonly<Record<GameSlug, string>>;

const slugs = Object.keys(gameModeNames) as GameSlug[];

export const namesOfMode = (slug: GameSlug): (typeof gameModeNames)[GameSlug] => gameModeNames[slug];

/** The slug of the mode that an address, a session or an older call names; a word that names none stays as it is. */
export const slugOf = (word: string): string => slugs.find((slug) => gameModeNames[slug].address === word) ?? word;

/** The mode that a slug, an address, a session or an older call names. */
export const modeOf = (word: string): GameMode | undefined =>
  slugs.includes(slugOf(word) as GameSlug) ? gameModeNames[slugOf(word) as GameSlug] : undefined;

/** Whether the mode is the multiplication check or one that practises it. */
export const isSoundcheckFamily = (slug: string): boolean => modeOf(slug)?.end === 'questions';

/** The slug of the mode of a saved game, by its letter. */
export const slugOfGame = (code: string): GameSlug | undefined =>
  slugs.find((slug) => gameModeNames[slug].letter === (code === 'k' || code === 'l' ? 'j' : code));

export const titlesOf = (edition: 'quilvo' | 'merrowin'): GameTitles =>
  Object.fromEntries(slugs.map((slug) => [slug, gameModeNames[slug][edition]])) as GameTitles;
