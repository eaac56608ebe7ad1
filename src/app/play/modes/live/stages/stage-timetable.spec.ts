/*
 * Checks the timetable at a moment within a slot and at a slot's very start.
 */
import { stageTimes } from './stage-timetable';

describe('stageTimes', () => {
  it('gives everybody the same games, the next one first', () => {
    expect(stageTimes(1000)).toEqual([
      { id: 2, time: 5, timestamp: 990 },
      { id: 3, time: 20, timestamp: 1005 },
      { id: 0, time: 35, timestamp: 1020 },
      { id: 1, time: 50, timestamp: 1035 },
    ]);
    // Stage 2 has just begun, so it goes last with 60 seconds left, not 0.
    expect(stageTimes(1005).at(-1)).toEqual({ id: 2, time: 60, timestamp: 1050 });
  });
});
