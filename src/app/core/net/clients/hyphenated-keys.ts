/** Some proxies drop header names with an underscore, so each of those goes out a second time with hyphens. */
export function addHyphenatedKeys<T>(record: Readonly<Record<string, T>>): Record<string, T> {
  return Object.fromEntries(
    Object.entries(record).flatMap(([key, value]) =>
      key.includes('_')
        ? [
            [key, value],
            [key.replaceAll('_', '-'), value],
          ]
        : [[key, value]],
    ),
  );
}
