/** One of a pupil's past gigs. */
export interface BaselineGame {
  /** Unix seconds; the service may send them as text. */
  ts: number;
  /** Correct answers. */
  correct: number;
  /** How long ago it was. */
  date: string;
}
