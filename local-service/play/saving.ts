/*
 * Takes a finished game into a user's record. saveGame makes its checks before it changes
 * anything, so a refused or repeated game leaves the user as they were. A game's name identifies
 * it for its user, and fined games are kept only as fines, so repeats are looked for in both
 * places.
 */
import { type GameCode, namesOfMode, slugOfGame } from '#app/core/config/game-mode-names';
import type { GameResult, SavedAnswer } from '#app/game/engine/saving/game-result';
import { isRequestKey, resultDigest } from '#app/game/engine/saving/result-integrity';
import { addAnswerTimes } from '#app/game/stats/facts/question-cache';
import { Refusal } from '#local/http/calls';
import { coinsForAnswer, questionCache } from '#local/play/games';
import type { PlayedGame, User } from '#local/world/records';
import type { World } from '#local/world/world';

/** Coins */
const recklessFine = 500;

/** Whether a mode has no clock, so that its games last as long as the answers take. */
function isUnclocked(code: GameCode): boolean {
  const { end } = namesOfMode(slugOfGame(code)!);
  return end === 'questions' || end === 'player';
}

/** Saves a finished game. The same game sent again changes nothing; one that was changed on its way is refused. */
export function saveGame(world: World, user: User, result: GameResult): void {
  const [code, start] = (result.gameName ?? '').split('-') as [GameCode, string];
  // A name such as "g-1700000000-0" gives the letter and the start in Unix seconds. A start that
  // is absent, zero or not a number is refused.
  if (!(code in coinsForAnswer) || !Number(start)) throw new Refusal(422, { error: 'invalidGame' });
  const untouched =
    isRequestKey(result.k ?? '', result.gameName) && resultDigest(result) === result.clientInfo?.diag?.q;
  if (!untouched) throw new Refusal(422, { error: 'changedResult' });
  // The user's id is needed because two pupils can have games of the same name. A reverted fine
  // still blocks its game.
  const fined = world.fines.some(({ userId, game }) => userId === user.id && game === result.gameName);
  if (fined || user.games.some(({ name }) => name === result.gameName)) return;
  // The check is taken once, and its first result stays.
  if (result.scGame?.is_mtc && user.games.some(({ isCheck }) => isCheck)) return;

  const soundcheck = result.scGame?.answers;
  const answers = soundcheck ?? (JSON.parse(result.answers ?? '[]') as SavedAnswer[]);
  // Soundcheck answers have other field names than the rest, but both give their times in
  // milliseconds.
  const rights = answers.map((answer) => ('ok' in answer ? answer.ok === 'y' : answer.correct));
  const times = answers.map((answer) => ('in' in answer ? answer.in : answer.answerDelay));
  const correct = rights.filter(Boolean).length;
  const game: PlayedGame = {
    id: world.nextId(),
    name: result.gameName,
    code,
    start: Number(start),
    seconds: isUnclocked(code) ? Math.round(times.reduce((sum, time) => sum + time, 0) / 1000) : result.gameLength,
    correct,
    wrong: answers.length - correct,
    coins: result.fines ? 0 : correct * coinsForAnswer[code],
    answers,
    arrival: {
      ts: world.seconds(),
      offline: result.offline,
      appType: result.clientInfo.app_type,
      appVersion: result.clientInfo.app_version,
      osVersion: result.clientInfo.os_version,
      ipAddress: '127.0.0.1',
    },
    isCheck: result.scGame?.is_mtc,
  };
  if (result.fines) {
    // The fine takes no more than the user has: with 320 coins it is 320, and that sum is
    // recorded.
    const coins = Math.min(recklessFine, user.coins);
    user.coins -= coins;
    world.fines.push({
      id: world.nextId(),
      userId: user.id,
      game: game.name,
      coins,
      ts: world.seconds(),
      reverted: false,
    });
  } else {
    user.games.push(game);
    // Games played offline can arrive late, and other code takes the last entries as the latest.
    user.games.sort((a, b) => a.start - b.start);
    user.coins += game.coins;
    user.totalCoins += game.coins;
    if (!soundcheck) addAnswerTimes(questionCache(user), answers as SavedAnswer[]);
    // A fined gig doesn't get here, so the teacher's request stays open.
    if (code === 'b') user.gigForced = false;
  }
  user.lastseen = world.seconds();
}
