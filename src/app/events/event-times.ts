import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';

/** What the date controls of both forms hold, in the device's zone. */
export const dateFormat = 'MMM DD, YYYY HH:mm';

export const deviceZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;

/** @param offset hours east of Greenwich */
export function defaultTimezone(
  zones: readonly TimezoneRecord[],
  name = deviceZone(),
  offset = -new Date().getTimezoneOffset() / 60,
): TimezoneRecord | null {
  const candidates = zones.filter((zone) => zone.offset === offset);
  return candidates.find(({ utc }) => utc.includes(name)) ?? candidates.at(0) ?? null;
}
