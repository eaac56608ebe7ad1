/** The name under which sessions set by a teacher keep a game mode. */
export function sessionGameType(slug: string): string {
  return slug === 'mtcPractice' ? 'soundcheck' : slug.toLowerCase();
}
