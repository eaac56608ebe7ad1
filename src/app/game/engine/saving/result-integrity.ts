import type { GameResult, SavedAnswer } from '#app/game/engine/saving/game-result';

/**
 * Both marks of a result upload, as the client sets them and the service checks them. They catch a result that was
 * damaged or meddled with on its way; they are no secret and no proof of who sent it.
 */

/** FNV-1a over the text's code units. */
function hash(text: string): number {
  let value = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) value = Math.imul(value ^ text.charCodeAt(i), 0x01000193);
  return value >>> 0;
}

const keyFor = (gameName: string, salt: number): string => salt + hash(`${salt}/${gameName}/qlvo`).toString(36);

/** A short text that belongs to the game's name; its first digit changes from upload to upload. */
export const requestKey = (gameName: string): string => keyFor(gameName, Math.floor(Math.random() * 10));

export const isRequestKey = (key: string, gameName: string): boolean =>
  /^\d/.test(key) && key === keyFor(gameName, Number(key[0]));

/** Unix seconds at which the game's settings were built. */
export const createdAt = (gameName: string): number => Number(gameName.split('-')[1]);

/**
 * A number of at most five digits over the game's time and, answer by answer, its correctness, its value and the
 * question's two numbers.
 */
export function resultDigest({
  gameName,
  answers,
  scGame,
}: Pick<GameResult, 'gameName' | 'answers' | 'scGame'>): number {
  const marks = scGame
    ? scGame.answers.map(({ correct, val, question }) => mark(correct, val, question))
    : (JSON.parse(answers ?? '[]') as SavedAnswer[]).map(({ ok, eq, question }) => mark(ok === 'y', eq, question));
  return hash([createdAt(gameName), ...marks].join('|')) % 100_000;
}

/** A value that is no number travels as null. */
const mark = (correct: boolean, val: number | null, { left, right }: { left: number; right: number }): string =>
  `${correct ? 'y' : 'n'}${Number.isFinite(val) ? val : ''}:${left}:${right}`;
