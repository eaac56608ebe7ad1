/** What a game mode is called outside the code. Inside, and in saved games, it goes by its slug. */
interface ModeNames {
  /** First segment of the address of its page, below "play"; older calls and sessions know the mode by it too. */
  address: string;
  /** Last part of the keys of its own texts, as in `PLAY.gameModeTitle.…`. */
  text: string;
  /** Word for the mode's title in each edition; the keys of the title's texts contain it. */
  quilvo: string;
  merrowin: string;
}

const check = { quilvo: 'soundcheck', merrowin: 'timeTrial' };

const gameModeNames = {
  garage: { address: 'garage', text: 'garage', quilvo: 'garage', merrowin: 'practise' },
  studio: { address: 'studio', text: 'studio', quilvo: 'studio', merrowin: 'status' },
  soundcheck: { address: 'soundcheck', text: 'soundcheck', ...check },
  mtc: { address: 'mtc', text: 'mtc', ...check },
  mtcPractice: { address: 'mtcpractice', text: 'mtcPractice', ...check },
  festival: { address: 'festival', text: 'festival', quilvo: 'festival', merrowin: 'worldPlay' },
  arena: { address: 'arena', text: 'arena', quilvo: 'arena', merrowin: 'schoolPlay' },
  vorlslam: { address: 'vorlslam', text: 'vorlslam', quilvo: 'vorlslams', merrowin: 'headToHead' },
  gig: { address: 'baseline', text: 'gig', quilvo: 'baseline', merrowin: 'skillsCheck' },
  jamming: { address: 'jamming', text: 'jammin', quilvo: 'jammin', merrowin: 'freeChoice' },
} satisfies Record<string, ModeNames>;

export type GameSlug = keyof typeof gameModeNames;
export type GameTitles = Readonly<Record<GameSlug, string>>;

const slugs = Object.keys(gameModeNames) as GameSlug[];

export const namesOfMode = (slug: GameSlug): ModeNames => gameModeNames[slug];

/** The slug of the mode that an address, a session or an older call names; a word that names none stays as it is. */
export const slugOf = (word: string): string => slugs.find((slug) => gameModeNames[slug].address === word) ?? word;

export const titlesOf = (edition: 'quilvo' | 'merrowin'): GameTitles =>
  Object.fromEntries(slugs.map((slug) => [slug, gameModeNames[slug][edition]])) as GameTitles;
