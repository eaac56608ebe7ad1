/** Expected seconds for an answer; `all` stands for all tables together. */
export type SpeedStandard = Readonly<Record<'all' | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11 | 12, number>>;

const even = (seconds: number): SpeedStandard => ({
  all: seconds,
  2: seconds,
  3: seconds,
  4: seconds,
  5: seconds,
  6: seconds,
  7: seconds,
  8: seconds,
  9: seconds,
  10: seconds,
  11: seconds,
  12: seconds,
});

/** The standards of the year groups 0 to 8; older pupils are measured by the last. */
export const yrGroupStandards: readonly SpeedStandard[] = [
  even(20),
  { ...even(15), all: 13, 2: 8, 5: 10, 10: 8 },
  { ...even(10), all: 8, 2: 3, 5: 3, 10: 3 },
  { ...even(6.5), all: 5, 2: 3, 3: 3, 4: 3, 5: 3, 8: 3, 10: 3 },
  even(3),
  even(2.8),
  even(2.7),
  even(2.6),
  even(2.5),
];

/** A fact answered faster than this, in milliseconds, counts as known. */
export const greenHeatmapThreshold = 4000;
