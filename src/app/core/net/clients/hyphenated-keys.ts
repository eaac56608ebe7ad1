/** Adds a copy with hyphens of each header whose name has an underscore, because some proxies drop the latter. */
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
