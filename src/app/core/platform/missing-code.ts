/**
 * Messages of the browsers for code that can't be loaded, because the connection is broken or a release has replaced
 * the code.
 */
const sayings = /dynamically imported module|module script/i;

export const isMissingCode = (error: unknown): boolean => sayings.test(String(error));

let asked: Promise<boolean> | undefined;

/**
 * Whether a page's address is served, so that loading it as a whole helps. Whoever asks while a call is under way gets
 * its answer, even for another address. Two calls would not do: whoever is answered first leaves the page, which breaks
 * off the other call, as if nothing were served.
 */
export function isServed(address: string): Promise<boolean> {
  asked ??= fetch(address, { cache: 'no-store' })
    .then(
      (reply) => reply.ok,
      () => false,
    )
    .finally(() => (asked = undefined));
  return asked;
}
