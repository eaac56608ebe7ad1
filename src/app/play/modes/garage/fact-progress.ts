import type { AnswerRecord } from '#app/game/engine/running/running-game';
import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { mean } from '#app/game/stats/facts/question-cache';

/** A multiplication that was asked in a game, with the pupil's mean answer times in milliseconds. */
interface FactProgress {
  left: number;
  right: number;
  before: number | null;
  now: number | null;
}

/** Answer times that count for a fact; older ones are forgotten. */
const timesKept = 10;

/**
 * One row for each multiplication of a game. Those answered correctly more than once stand at the end.
 * @param matrix the pupil's answer times from before the game; it isn't changed
 */
export function factProgress(answers: readonly AnswerRecord[], matrix: HeatmapMatrix): FactProgress[] {
  const facts = [...answersByFact(answers).values()];
  const ordered = [...facts.filter((own) => own.length === 1), ...facts.filter((own) => own.length > 1)];
  return ordered.map((own) => {
    const { left, right } = own[0].question;
    const data = matrix[left]?.[right]?.data;
    const times = Array.isArray(data) ? data : data ? [data] : [];
    // The heatmap has no place for some facts, such as 1 × 8, and no times are kept for them.
    const gained = data === undefined ? [] : own.filter(({ correct }) => correct).map(({ answerDelay }) => answerDelay);
    return {
      left,
      right,
      before: mean(times) || null,
      now: mean([...times, ...gained].slice(-timesKept)) || null,
    };
  });
}

/** Every correct answer by its fact; for a fact that was never answered correctly, the first wrong answer. */
function answersByFact(answers: readonly AnswerRecord[]): Map<string, AnswerRecord[]> {
  const facts = new Map<string, AnswerRecord[]>();
  for (const answer of answers) {
    const { left, right, operator } = answer.question;
    if (operator !== '*') continue;
    const key = `${left}-${right}`;
    const own = facts.get(key);
    if (own?.[0].correct) {
      if (answer.correct) own.push(answer);
    } else if (!own || answer.correct) {
      // Adding the fact anew puts it where it was first answered correctly.
      facts.delete(key);
      facts.set(key, [answer]);
    }
  }
  return facts;
}
