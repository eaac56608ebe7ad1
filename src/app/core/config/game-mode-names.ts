/** What a game mode is called outside the code. Inside, and in saved games, it goes by its slug. */
interface ModeNames {
  /** First segment of the address of its page, below "play"; older calls and sessions know the mode by it too. */
  address: string;
  /** Last part of the keys of its own texts, as in `PLAY.gameModeTitle.…`. */
  text: string;
  /** The first letter of the names of its saved games. */
  letter: string;
  /** Word for the mode's title in each edition; the keys of the title's texts contain it. */
  quilvo: string;
  merrowin: string;
}

const check = { letter: 'c', quilvo: 'soundcheck', merrowin: 'timeTrial' } as const;

const gameModeNames = {
  garage: { address: 'garage', text: 'garage', letter: 'g', quilvo: 'garage', merrowin: 'practise' },
  studio: { address: 'studio', text: 'studio', letter: 's', quilvo: 'studio', merrowin: 'status' },
  soundcheck: { address: 'soundcheck', text: 'soundcheck', ...check },
  mtc: { address: 'mtc', text: 'mtc', ...check },
  mtcPractice: { address: 'mtcpractice', text: 'mtcPractice', ...check },
  festival: { address: 'festival', text: 'festival', letter: 'f', quilvo: 'festival', merrowin: 'worldPlay' },
  arena: { address: 'arena', text: 'arena', letter: 'a', quilvo: 'arena', merrowin: 'schoolPlay' },
  vorlslam: { address: 'vorlslam', text: 'vorlslam', letter: 'd', quilvo: 'vorlslams', merrowin: 'headToHead' },
  gig: { address: 'baseline', text: 'gig', letter: 'b', quilvo: 'baseline', merrowin: 'skillsCheck' },
  jamming: { address: 'jamming', text: 'jammin', letter: 'j', quilvo: 'jammin', merrowin: 'freeChoice' },
} as const satisfies Record<string, ModeNames>;

export type GameSlug = keyof typeof gameModeNames;
export type GameLetter = (typeof gameModeNames)[GameSlug]['letter'];
/** A letter of saved games. Jamming with multiplications only has "k", with divisions only "l". */
export type GameCode = GameLetter | 'k' | 'l';
export type GameTitles = Readonly<Record<GameSlug, string>>;

const slugs = Object.keys(gameModeNames) as GameSlug[];

export const namesOfMode = (slug: GameSlug): (typeof gameModeNames)[GameSlug] => gameModeNames[slug];

/** The slug of the mode that an address, a session or an older call names; a word that names none stays as it is. */
export const slugOf = (word: string): string => slugs.find((slug) => gameModeNames[slug].address === word) ?? word;

/** The slug of the mode of a saved game, by its letter. */
export const slugOfGame = (code: string): GameSlug | undefined =>
  slugs.find((slug) => gameModeNames[slug].letter === (code === 'k' || code === 'l' ? 'j' : code));

export const titlesOf = (edition: 'quilvo' | 'merrowin'): GameTitles =>
  Object.fromEntries(slugs.map((slug) => [slug, gameModeNames[slug][edition]])) as GameTitles;
