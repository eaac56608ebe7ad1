import type { VorlStatusCount } from '#app/core/domain/play/vorl-status-counts';

/** The part of the scores that a column shows. */
export interface ScoreScale {
  /** Pixels for each correct answer. */
  pointHeight: number;
  /** Score at the lower edge. */
  startScore: number;
  /** Where a climbing avatar has reached the top. */
  topMark: number;
}

/** A status of the ladder. */
export interface Rung extends VorlStatusCount {
  /** Count of the rung above; none for the top one. */
  nextScore?: number;
}

/** A line across the column. */
export interface LadderLine {
  score: number;
  /** Pixels from the lower edge. */
  position: number;
  /** Key of the status that begins here. */
  status?: string;
  upperScore?: number;
}

const minPointHeight = 40;
/** Pixels between two numbers. */
const minLineGap = 30;
/** Pixels above a line for its label. */
const labelHeight = 20;
const namedRungs = 4;
const topShare = 0.68;

const scaleOf = (pointHeight: number, startScore: number, endScore: number): ScoreScale => ({
  pointHeight,
  startScore,
  topMark: startScore + topShare * (endScore - startScore),
});

/**
 * The scale for a pupil who has climbed to a score: each time the top is reached, the ladder moves down and closer
 * together, so that there is always something above.
 * @param height of the column in pixels
 */
export function scaleFor(height: number, score: number): ScoreScale {
  let scale = scaleOf(minPointHeight, 0, Math.floor(height / minPointHeight));
  for (let reached = 1; reached <= score; reached++) {
    if (reached < scale.topMark) continue;
    const low = 0.8 * reached;
    const high = height / (reached - low) > minPointHeight ? height / minPointHeight + low : reached;
    const startScore = Math.floor(low);
    const endScore = Math.floor(1.5 * high);
    scale = scaleOf(Math.round(height / (endScore - startScore)), startScore, endScore);
  }
  return scale;
}

/** The correct answers that a game of so many seconds needs for each status, the fastest first. */
export function rungsOf(levels: readonly VorlStatusCount[], gameLength: number): Rung[] {
  const counts = levels.map(({ speed }) => Math.round(gameLength / speed));
  return levels.map((level, index) => ({ ...level, count: counts[index], nextScore: counts[index - 1] }));
}

/** From the top down. Where the points stand close, only some are numbered and the four highest statuses named. */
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
 * Pixels from the first lane for each score. Neighbours in rank climb in different lanes, so that none hides another.
 * @param room pixels between the first lane and the last
 * @param gap the least distance of two lanes
 */
export function lanesOf(scores: readonly number[], room: number, gap: number): number[] {
  const lanes = Math.max(1, Math.min(scores.length, Math.floor(room / gap) + 1));
  const step = lanes > 1 ? Math.min(room / (lanes - 1), 1.5 * gap) : 0;
  const ranked = [...scores.keys()].sort((a, b) => scores[b] - scores[a]);
  return scores.map((_, index) => Math.round((ranked.indexOf(index) % lanes) * step));
}
