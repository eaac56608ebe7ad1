/*
 * Checks singular and plural units, which zero units are left out, both formats, and the empty
 * text for a missing value.
 */
import { SecondsToTimePipe } from './seconds-to-time.pipe';

describe('SecondsToTimePipe', () => {
  it.each([
    [120, 'full', '2 minutes'],
    [3661, 'full', '1 hour 1 minute 1 second'],
    [0, 'full', '0 seconds'],
    [0, 'short', '0m 0s'],
    [7260, 'short', '2h 1m'],
    [undefined, 'full', ''],
  ] as const)('writes %s in %s as "%s"', (seconds, format, text) => {
    expect(new SecondsToTimePipe().transform(seconds, format)).toBe(text);
  });
});
