import type { GameCode } from '#app/core/config/game-mode-names';
import { extraTables, factIndex, gridSize, mean } from '#app/game/stats/facts/question-cache';
import { Random } from '#local/demo/random';
import type { PlayedGame, Skill, User } from '#local/world/records';

/** Coins for each correct answer, by the letter of the game's mode. */
export const coinsForAnswer: Readonly<Record<GameCode, number>> = {
  g: 10,
  b: 10,
  j: 8,
  k: 4,
  l: 4,
  s: 1,
  c: 5,
  f: 1,
  a: 1,
  d: 1,
};

export const tableOrder = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];
const day = 86_400;

function progress({ since, until }: Skill, ts: number): number {
  return Math.min(1, Math.max(0, (ts - since) / (until - since)));
}

export function speedAt(skill: Skill, ts: number): number {
  return skill.last + (skill.first - skill.last) * Math.exp(-2.5 * progress(skill, ts));
}

/**
 * The pupil's mean times in milliseconds on a day before the start; 0 for facts that the pupil hadn't learnt by then.
 */
export function heatAt(user: User, ts: number): number[] {
  const heat = new Array<number>(gridSize).fill(0);
  if (!user.skill) return heat;
  const reach = 3 + 9 * progress(user.skill, ts);
  const speed = speedAt(user.skill, ts) * 1000;
  for (const [rankLeft, left] of tableOrder.entries()) {
    for (const [rankRight, right] of tableOrder.entries()) {
      if (Math.max(rankLeft, rankRight) > reach) continue;
      const own = new Random(user.id * 1000 + factIndex(left, right)).between(0.7, 1.35);
      heat[factIndex(left, right)] = Math.round(speed * own * (0.55 + 0.045 * (rankLeft + rankRight)));
    }
  }
  return heat;
}

/** The latest answer times of every fact, ten at most. */
export function questionCache(user: User): Record<number, number[]> {
  if (user.questionCache) return user.questionCache;
  const random = new Random(user.id);
  const cache: Record<number, number[]> = {};
  const heat = user.skill ? heatAt(user, user.skill.until) : new Array<number>(gridSize).fill(0);
  heat.forEach((usual, index) => {
    const times = usual ? random.whole(2, 10) : 0;
    cache[index] = Array.from({ length: times }, () => Math.round(usual * random.between(0.85, 1.15)));
  });
  for (const table of extraTables) {
    for (let factor = 1; factor <= 12; factor++) {
      cache[factIndex(table, factor)] = [];
      cache[factIndex(factor, table)] = [];
    }
  }
  return (user.questionCache = cache);
}

/** The pupil's present heatmap: the mean time of each fact. */
export function heatNow(user: User): Record<number, number> {
  return Object.fromEntries(
    Object.entries(questionCache(user)).map(([index, times]) => [index, Math.round(mean(times))]),
  );
}

/** @param codes the letters of the modes, such as "s" for the Studio */
export function gamesOf(user: User, codes: string, since = 0): PlayedGame[] {
  return user.games.filter(({ code, start }) => codes.includes(code) && start >= since);
}

/** The scores of games by their time, as the client keeps them. */
export function scores(games: readonly PlayedGame[]): Record<string, number> {
  return Object.fromEntries(games.map(({ start, correct }) => [start, correct]));
}

export const lastStudioGames = (user: User) => gamesOf(user, 's').slice(-10);
export const firstStudioGames = (user: User) => gamesOf(user, 's').slice(0, 10);

/** Seconds for each correct answer in ten Studio games; null when there are fewer. */
export function studioSpeed(games: readonly PlayedGame[]): number | null {
  const correct = games.reduce((sum, game) => sum + game.correct, 0);
  return games.length < 10 || !correct ? null : Math.round((60 * games.length * 100) / correct) / 100;
}

/** The letters of the modes, each as often as it is played. */
const mix = 'gggggggggggsssssccffaajjd' as const;

/** Gives a pupil a plausible history of games. */
export function playHistory(user: User, random: Random, now: number, days: number, nextId: () => number): void {
  const today = now - (now % day);
  const first = random.between(4.5, 9);
  user.skill = { first, last: random.between(1.6, first * 0.6), since: today - days * day, until: today };
  for (let date = user.skill.since; date < today; date += day) {
    const weekday = new Date(date * 1000).getUTCDay();
    const atSchool = weekday > 0 && weekday < 6;
    if (!random.chance(atSchool ? 0.62 : 0.18)) continue;
    const gigDay = new Date(date * 1000).getUTCDate() <= 3 && !gamesOf(user, 'b', date - 20 * day).length;
    let start = date + random.whole(atSchool ? 9 * 60 : 8 * 60, atSchool ? 14 * 60 : 18 * 60) * 60;
    for (let count = random.whole(2, 5); count > 0; count--, start += random.whole(80, 200)) {
      const code = gigDay && count === 1 ? 'b' : (random.pick([...mix]) as GameCode);
      user.games.push(playGame(user.skill, random, code, start, nextId()));
    }
  }
  user.totalCoins = user.games.reduce((sum, game) => sum + game.coins, 0);
  user.lastseen = user.games.at(-1)?.start ?? 0;
}

/**
 * A game as this pupil would have played it at that time. A Soundcheck ("c") has 25 questions with six seconds for each,
 * Jamming ("j") has 20 here, a gig ("b") takes five minutes with at most 100 questions, and all other games take one.
 */
export function playGame(skill: Skill, random: Random, code: GameCode, start: number, id: number): PlayedGame {
  const speed = speedAt(skill, start) * random.between(0.9, 1.12);
  const right = random.between(0.86, 1);
  const questions = code === 'c' ? 25 : code === 'j' ? 20 : Math.floor((code === 'b' ? 300 : 60) / speed);
  const asked = code === 'b' ? Math.min(100, questions) : questions;
  const correct = Math.round(asked * (code === 'c' ? Math.min(1, 4.2 / speed) * right : right));
  const seconds = code === 'c' ? 25 * Math.min(6, speed) : code === 'j' ? 20 * speed : code === 'b' ? 300 : 60;
  return {
    id,
    name: `${code}-${start}-0`,
    code,
    start,
    seconds: Math.round(seconds),
    correct,
    wrong: asked - correct,
    coins: correct * coinsForAnswer[code],
  };
}

/** The answers of a Soundcheck game. For games from before the start they are invented to fit the score. */
export function answersOf(user: User, game: PlayedGame): readonly unknown[] {
  if (game.answers) return game.answers;
  const random = new Random(game.id);
  const count = game.correct + game.wrong;
  const wrong = new Set(random.shuffle(Array.from({ length: count }, (_, place) => place)).slice(0, game.wrong));
  return Array.from({ length: count }, (_, place) => {
    const [left, right] = [random.whole(2, 12), random.whole(2, 12)];
    const correct = !wrong.has(place);
    const answerDelay = Math.round((game.seconds / count) * 1000 * random.between(0.6, 1.3));
    const question = { left, right, operator: '*', answer: left * right };
    return { question, val: correct ? left * right : random.pick([-1, left * right + left]), correct, answerDelay };
  });
}
