import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';

/** How the forms for events write a date and time, which are in the device's time zone. */
export const dateFormat = 'MMM DD, YYYY HH:mm';

export const deviceZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;

/**
 * Finds a time zone for a new event.
 * @param offset hours ahead of Greenwich
 */
export function defaultTimezone(
  zones: readonly TimezoneRecord[],
  name = deviceZone(),
  offset = -new Date().getTimezoneOffset() / 60,
): TimezoneRecord | null {
  const candidates = zones.filter((zone) => zone.offset === offset);
  return candidates.find(({ utc }) => utc.includes(name)) ?? candidates.at(0) ?? null;
}
