type Query = Readonly<Record<string, unknown>>;

/** Writes each given parameter of an address as text, also those that are null. */
export const queryTexts = (query: Query): Record<string, string> =>
  Object.fromEntries(
    Object.entries(query)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [name, String(value)]),
  );

/** Does the same, and leaves out those that are null. */
export const givenQueryTexts = (query: Query = {}): Record<string, string> =>
  queryTexts(Object.fromEntries(Object.entries(query).filter(([, value]) => value !== null)));
