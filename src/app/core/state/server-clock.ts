const KEPT = 'clock_offset';
/** An answer takes its time. */
const SLACK_SECONDS = 60;

/** Device clock minus the service's in milliseconds; positive when the device runs ahead. */
let offsetMs = 0;

/**
 * The service's clock, as this device knows it. Whatever counts hours or days, or is held against a time that came from
 * the service, takes it: shared tablets are an hour or a day off. `Date.now()` tells only how long something has taken.
 */
export const serverClock = {
  /** In milliseconds. */
  now: (): number => Date.now() - offsetMs,

  get offsetMs(): number {
    return offsetMs;
  },
  set offsetMs(ms: number) {
    offsetMs = ms;
  },

  /** What was measured last on this device, for a start without a connection. */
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
      // Measured anew at the next start.
    }
  },

  /**
   * A token that has just come is valid. Where it isn't yet, or no longer, the device's clock is wrong, and the token
   * tells the time.
   * @param token times in unix seconds
   */
  learnFrom(token: { iat?: number; exp?: number } | null): void {
    const { iat, exp } = token ?? {};
    const now = serverClock.now() / 1000;
    if (iat && (now < iat - SLACK_SECONDS || (exp && now >= exp))) serverClock.keep(Date.now() - iat * 1000);
  },
};
