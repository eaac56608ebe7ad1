/**
 * Messages of the browsers for code that can't be loaded, because the connection is broken or a release has replaced
 * the code.
 */
const sayings = /dynamically imported module|module script/i;

export const isMissingCode = (error: unknown): boolean => sayings.test(String(error));
