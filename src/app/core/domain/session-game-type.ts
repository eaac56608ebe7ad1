/** The name of a game mode in sessions that teachers set. */
export function sessionGameType(slug: string): string {
  return slug === 'mtcPractice' ? 'soundcheck' : slug.toLowerCase();
}

/** Whether sessions for this mode count whole games, since those have no fixed length. The others count minutes. */
export const countsInGames = (slug: string): boolean =>
  ['soundcheck', 'gig', 'jamming'].includes(sessionGameType(slug));
