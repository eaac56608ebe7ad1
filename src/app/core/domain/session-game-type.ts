import { modeOf } from '#app/core/config/game-mode-names';

/** The name of a game mode in sessions that teachers set. Practice for the check counts for those of Soundcheck. */
export function sessionGameType(slug: string): string {
  return slug === 'mtcPractice' ? 'soundcheck' : slug.toLowerCase();
}

/** Whether sessions for this mode count whole games. The others count minutes. */
export const countsInGames = (slug: string): boolean => modeOf(slug)?.counts === 'games';
