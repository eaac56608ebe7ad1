import { inject, Service } from '@angular/core';
import { defer, finalize, map, merge, type Observable, take, tap, timer } from 'rxjs';
import { type Bot, BotsService } from './bots.service';
import { drawBots, seeded, usualCount } from './draw-bots';

const never = 99_999;
const gameSeconds = 60;

const cents = (value: number): number => Math.round(value * 100) / 100;

/** Makes simulated players for running games: company on a Festival stage, and the absent challenger of a Vorl Slam. */
@Service()
export class PlayBotService {
  private readonly roster = inject(BotsService);

  /**
   * The bots who have waited on the stage's tile. Where the Festival has no server, more wait there than then play.
   * @param seed key of the stage's game
   */
  generateBots(seed: number): Bot[] {
    return drawBots(seed, usualCount, this.roster.all).map((bot, index) => ({
      ...bot,
      id: `${index}b`,
      scoreSeed: index,
    }));
  }

  /** The bots who are still there when the game starts, with their final scores. */
  generateIngameBots(seed: number): Bot[] {
    return this.generateBots(seed)
      .filter(({ leaveTime }) => !leaveTime)
      .map((bot) => {
        const own = seed + (bot.scoreSeed ?? 0);
        const finalCorrect = finalScore(own, bot.vorlspeed);
        const vorlspeed = cents(gameSeconds / finalCorrect);
        return { ...bot, finalCorrect, vorlspeed, speed: vorlspeed, incorrect: Math.round(seeded(own + 1) * 10) };
      });
  }

  /** A bot that plays a recorded score again, at an even pace. */
  generateDualBot(score: number, seconds: number, opponent?: { vorlname?: string; image?: string | null }): Bot {
    return {
      id: 1,
      name: opponent ? (opponent.vorlname ?? '') : 'Late Entrant',
      image: opponent?.image || this.roster.randomAvatar(),
      vorlspeed: score ? cents(seconds / score) : never,
      accuracy: 100,
      finalCorrect: score,
      correct: 0,
      incorrect: 0,
    };
  }

  /**
   * Has the bots answer for as long as somebody listens. Their records are changed in place, and the same list comes
   * again.
   */
  simulateBots(bots: Bot[]): Observable<Bot[]> {
    return merge(
      ...bots.map((bot) =>
        defer(() => {
          const { finalCorrect = 0, vorlspeed } = bot;
          const pace = !vorlspeed || vorlspeed === never ? gameSeconds / finalCorrect : vorlspeed;
          bot.correct = 0;
          return timer(0, pace * 1000).pipe(
            take(finalCorrect),
            tap(() => bot.correct++),
            map(() => bots),
            finalize(() => (bot.correct = finalCorrect)),
          );
        }),
      ),
    );
  }
}

/** The score that can be expected of a speed, up to a tenth more or less. */
function finalScore(seed: number, speed: number): number {
  const expected = gameSeconds / speed;
  const sign = seeded(seed + 1) > 0.5 ? 1 : -1;
  return Math.round(expected + seeded(seed) * (expected / 10) * sign);
}
