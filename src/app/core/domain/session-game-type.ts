/** The name of a game mode in sessions that teachers set. */
export function sessionGameType(slug: string): string {
  return slug === 'mtcPractice' ? 'soundcheck' : slug.toLowerCase();
}
