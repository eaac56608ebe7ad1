import type { VorlStatusCount } from '#app/core/domain/play/vorl-status-counts';

/** Which part of all scores a column shows, and how large. */
export interface ScoreScale {
  /** Pixels for each correct answer. */
  pointHeight: number;
  /** The score at the column's lower edge. */
  startScore: number;
  /** When an avatar reaches this score, it is at the top of the column. */
  topMark: number;
}

/** A status as a rung of the ladder. */
export interface Rung extends VorlStatusCount {
  /** The correct answers that the next higher rung needs; undefined for the highest one. */
  nextScore?: number;
}

/** A line across the column, with its label. */
export interface LadderLine {
  score: number;
  /** Pixels between the column's lower edge and the line. */
  position: number;
  /** Key of the status that begins at this line. */
  status?: string;
  upperScore?: number;
}

/** Pixels for each correct answer at the beginning of a game. */
const firstPointHeight = 40;
/** Least distance in pixels between two lines with numbers. */
const minLineGap = 30;
/** Pixels that the label of a line takes above it. */
const labelHeight = 20;
const namedRungs = 4;
/** The share of the column's height at which an avatar counts as being at the top. */
const topShare = 0.68;

const scaleOf = (pointHeight: number, startScore: number, endScore: number): ScoreScale => ({
  pointHeight,
  startScore,
  topMark: startScore + topShare * (endScore - startScore),
});

/**
 * The scale of the column for a pupil with this score. Each time the pupil reaches the top, the ladder moves down and
 * its lines come closer together, so that there is always something above.
 * @param height of the column in pixels
 */
export function scaleFor(height: number, score: number): ScoreScale {
  let scale = scaleOf(firstPointHeight, 0, Math.floor(height / firstPointHeight));
  for (let reached = 1; reached <= score; reached++) {
    if (reached < scale.topMark) continue;
    // The column now begins at four fifths of the score, and ends at one and a half times the score that the first
    // scale would reach from there.
    const low = 0.8 * reached;
    const high = height / (reached - low) > firstPointHeight ? height / firstPointHeight + low : reached;
    const startScore = Math.floor(low);
    const endScore = Math.floor(1.5 * high);
    scale = scaleOf(Math.round(height / (endScore - startScore)), startScore, endScore);
  }
  return scale;
}

/** The rungs of the ladder for a game of so many seconds, the fastest status first. */
export function rungsOf(levels: readonly VorlStatusCount[], gameLength: number): Rung[] {
  const counts = levels.map(({ speed }) => Math.round(gameLength / speed));
  return levels.map((level, index) => ({ ...level, count: counts[index], nextScore: counts[index - 1] }));
}

/**
 * The lines of a column, from the top down. Where scores lie close together, only some have a number, and only the four
 * highest statuses a name.
 */
export function linesOf(height: number, { pointHeight, startScore }: ScoreScale, rungs: readonly Rung[]): LadderLine[] {
  const step = pointHeight < minLineGap ? Math.ceil(minLineGap / pointHeight) : 1;
  const lines: LadderLine[] = [];
  let named = 0;
  for (let score = startScore + Math.floor((height - labelHeight) / pointHeight); score >= startScore; score--) {
    const position = (score - startScore) * pointHeight;
    const rung = rungs.find(({ count }) => count === score);
    if (rung && (step === 1 || named < namedRungs)) {
      named++;
      lines.push({ score, position, status: rung.name, upperScore: rung.nextScore });
    } else if (score % step === 0) {
      lines.push({ score, position });
    }
  }
  return lines;
}

/**
 * For each score, the pixels from the first lane to the one in which its avatar climbs. Neighbours in rank get
 * different lanes, so that none hides another.
 * @param room pixels between the first lane and the last
 * @param gap the least distance between two lanes, in pixels
 */
export function lanesOf(scores: readonly number[], room: number, gap: number): number[] {
  const lanes = Math.max(1, Math.min(scores.length, Math.floor(room / gap) + 1));
  const step = lanes > 1 ? Math.min(room / (lanes - 1), 1.5 * gap) : 0;
  const ranked = [...scores.keys()].sort((a, b) => scores[b] - scores[a]);
  return scores.map((_, index) => Math.round((ranked.indexOf(index) % lanes) * step));
}
