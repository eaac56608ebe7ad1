/** The order in which the two numbers of a question appear; "mix" takes either. */
export type Direction = 'forward' | 'backward' | 'mix';

/** One level of a gig, of a Jamming game or of the auto-schedule ladder. */
export interface GigLevel {
  leftTables: readonly number[];
  rightTables: readonly number[];
  questionCount: number;
  direction?: Direction;
  internalRatio?: number;
  multiplicationRatio?: number;
  divisionRatio?: number;
  /** Correct answers that pass the level. */
  pass_threshold?: number;
  /** Ladder level reached when the level is passed. */
  succ_bounce_level?: number;
  /** Ladder level reached when it is failed; also the first ladder level of the block. */
  fail_bounce_level?: number;
}
