/** The text of a name that may hold markup and entities. Nothing in it is run or fetched. */
export const plainText = (name: string): string =>
  /[<&]/.test(name) ? (new DOMParser().parseFromString(name, 'text/html').body.textContent ?? '') : name;
