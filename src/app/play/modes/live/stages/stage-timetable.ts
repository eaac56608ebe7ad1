/** Seconds between the starts of two stages; each of the four starts once a minute. */
export const slot = 15;
const stageCount = 4;
export const minute = slot * stageCount;

export interface StageTime {
  /** Place of the stage in the list of its mode. */
  id: number;
  /** Seconds until its next game, 1 to 60. */
  time: number;
  /** Key of the next game: its start less 15 seconds, in Unix seconds. */
  timestamp: number;
}

/**
 * The live games that begin next, the first one first. Every client works them out alone, and all find the same ones in
 * the same second of the server's clock.
 * @param now Unix seconds of the server's clock
 */
export function stageTimes(now: number): StageTime[] {
  const begun = now - (now % slot);
  const current = (begun % minute) / slot;
  return Array.from({ length: stageCount }, (_, place) => ({
    id: (current + place) % stageCount,
    time: begun + slot * (place + 1) - now,
    timestamp: begun + slot * place,
  }));
}
