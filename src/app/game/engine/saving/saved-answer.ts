/*
 * Turns a game's answer history into the records that are uploaded, each question rewritten as a
 * product while its operator still tells how it was asked.
 */
import type { Question } from '#app/game/engine/questions/question';
import type { AnswerRecord } from '#app/game/engine/running/running-game';
import type { SavedAnswer } from '#app/game/engine/saving/game-result';

/** The question written as left × right = answer, in whatever form it was asked. */
function asMultiplication({ left, right, answer, operator }: Question): SavedAnswer['question'] {
  switch (operator) {
    case '*':
      return { answer, left, operator, right };
    case '/':
      return { answer: left, left: answer, operator, right };
    case 'm':
      // Here right holds the product: left 3, right 12 and answer 4 become 3 × 4 = 12.
      return { answer: right, left, operator, right: answer };
    case 'd':
      return { answer: left, left: right, operator, right: answer };
  }
}

export const savedAnswers = (history: readonly AnswerRecord[]): SavedAnswer[] =>
  history.map(({ val, answerDelay, correct, question }) => ({
    eq: val,
    in: answerDelay,
    ok: correct ? 'y' : 'n',
    question: asMultiplication(question),
  }));
