import type { SavedAnswer } from '#app/game/engine/saving/game-result';
import { Random } from '#local/demo/random';
import { gigLevels } from '#local/play/gigs';
import type { PlayedGame } from '#local/world/records';

/** The table of each question of a gig. */
const tables = gigLevels.flatMap(({ questionCount, rightTables }) => Array<number>(questionCount).fill(rightTables[0]));

/**
 * The answers of a gig, with the level's table as the second factor, as reports read them. For gigs from before the
 * start they are invented to fit the score.
 */
export function gigAnswers(game: PlayedGame) {
  const answers = (game.answers as SavedAnswer[] | undefined) ?? madeUp(game);
  return answers.map(({ question: { left, right }, eq, ok, in: time }, place) => {
    const [var1, var2] = left === tables[place] ? [right, left] : [left, right];
    return { var1, var2, response: eq, is_correct: ok, time };
  });
}

function madeUp({ id, correct, wrong, seconds }: PlayedGame): SavedAnswer[] {
  const random = new Random(id);
  const asked = tables.slice(0, correct + wrong);
  // The mistakes are put into the later and harder tables.
  const latest = [...asked.keys()].slice(Math.min(correct, Math.floor(asked.length / 3)));
  const slips = new Set(random.shuffle(latest).slice(0, wrong));
  return asked.map((right, place) => {
    const left = random.whole(2, 12);
    const effort = (0.5 + place / asked.length) * random.between(0.8, 1.2);
    return {
      question: { left, right, operator: '*', answer: left * right },
      eq: left * right + (slips.has(place) ? right : 0),
      ok: slips.has(place) ? 'n' : 'y',
      in: Math.round((1000 * seconds * effort) / asked.length),
    };
  });
}
