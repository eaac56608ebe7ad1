/** Seconds for a question as a number. The service writes "-" for a pupil without enough games. */
export function knownSpeed(speed: unknown): number | null {
  return speed == null || speed === '' || !Number.isFinite(Number(speed)) ? null : Number(speed);
}
