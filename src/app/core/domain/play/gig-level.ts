/** Which number of a question comes first; "mix" takes either order. */
export type Direction = 'forward' | 'backward' | 'mix';

/** One level of a gig, of a Jamming game or of the auto-schedule ladder. */
export interface GigLevel {
  leftTables: readonly number[];
  rightTables: readonly number[];
  questionCount: number;
  direction?: Direction;
  /** 0 asks for results; any other value asks for one of the two numbers instead. */
  internalRatio?: number;
  /** How many questions multiply for how many that divide. */
  multiplicationRatio?: number;
  divisionRatio?: number;
  /** Correct answers that pass the level. */
  pass_threshold?: number;
  /** The ladder level that a pupil reaches by passing this level. */
  succ_bounce_level?: number;
  /** The ladder level that a pupil falls back to by failing; it is also the first ladder level of the block. */
  fail_bounce_level?: number;
}
