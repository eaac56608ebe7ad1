/** What the browsers say when code that comes when needed can't be fetched: the line is broken, or a release has replaced it. */
const sayings = /dynamically imported module|module script/i;

export const isMissingCode = (error: unknown): boolean => sayings.test(String(error));
