import type { GameResult, SavedAnswer } from '#app/game/engine/saving/game-result';

/**
 * The two marks of a result upload, which the client sets and the service checks. They reveal a result that was damaged
 * or changed on its way. They are no secret, and no proof of who has sent it.
 */

/** FNV-1a over the text's code units. */
function hash(text: string): number {
  let value = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) value = Math.imul(value ^ text.charCodeAt(i), 0x01000193);
  return value >>> 0;
}

const keyFor = (gameName: string, salt: number): string => salt + hash(`${salt}/${gameName}/qlvo`).toString(36);

/** The key of an upload: a short text that depends on the game's name, with a first digit that changes each time. */
export const requestKey = (gameName: string): string => keyFor(gameName, Math.floor(Math.random() * 10));

export const isRequestKey = (key: string, gameName: string): boolean =>
  /^\d/.test(key) && key === keyFor(gameName, Number(key[0]));

/** When the game's settings were built, in Unix seconds, as the game's name tells. */
export const createdAt = (gameName: string): number => Number(gameName.split('-')[1]);

/**
 * A number of up to five digits that depends on the time of the game and on each answer: whether it was correct, its
 * value, and the two numbers of the question.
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

/** The part of the digest for one answer. A value that is no number is left out, since it is sent as null. */
const mark = (correct: boolean, val: number | null, { left, right }: { left: number; right: number }): string =>
  `${correct ? 'y' : 'n'}${Number.isFinite(val) ? val : ''}:${left}:${right}`;
