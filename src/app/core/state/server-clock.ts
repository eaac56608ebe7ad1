const KEPT = 'clock_offset';
/** A token may seem to come from the future by this much: its answer takes some time to arrive. */
const SLACK_SECONDS = 60;

/** Device clock minus the service's in milliseconds; positive when the device runs ahead. */
let offsetMs = 0;

/**
 * The service's clock, as far as this device knows it. Take the time from here for whatever counts hours or days, or is
 * compared with a time from the service: shared tablets may be an hour or a day off. `Date.now()` is only good for
 * telling how long something has taken.
 */
export const serverClock = {
  /** The present time in milliseconds. */
  now: (): number => Date.now() - offsetMs,

  get offsetMs(): number {
    return offsetMs;
  },
  set offsetMs(ms: number) {
    offsetMs = ms;
  },

  /** Takes up the difference that was last measured on this device, for a start without a connection. */
  restore(): void {
    try {
      offsetMs = Number(localStorage.getItem(KEPT)) || 0;
    } catch {
      offsetMs = 0;
    }
  },

  keep(ms: number): void {
    offsetMs = ms;
    try {
      localStorage.setItem(KEPT, String(ms));
    } catch {
      // Without storage, the difference is measured anew at the next start.
    }
  },

  /**
   * Corrects the time by a token that has just come. Such a token is valid; if it seems not to be valid yet, or no
   * longer, the device's clock is wrong.
   * @param token its times are in unix seconds
   */
  learnFrom(token: { iat?: number; exp?: number } | null): void {
    const { iat, exp } = token ?? {};
    const now = serverClock.now() / 1000;
    if (iat && (now < iat - SLACK_SECONDS || (exp && now >= exp))) serverClock.keep(Date.now() - iat * 1000);
  },
};
