import { inject, Service } from '@angular/core';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { AutoScheduleService } from '#app/game/stats/facts/auto-schedule.service';
import { BaselineService } from '#app/game/stats/baseline.service';

/** How many questions a gig has whose configuration names no levels. */
export const gigQuestionCount = 100;
/** Seconds. With fewer left and nothing correct yet, a gig is begun anew. */
const worthResuming = 10;

type ResumeFields = Pick<
  GameModeSettings,
  | 'correct'
  | 'wrong'
  | 'resumeSpeed'
  | 'resumeCoins'
  | 'resumeQuestions'
  | 'resumeQuestion'
  | 'resumeHistory'
  | 'resumeTime'
>;

/** Finds a gig that the pupil left before its end, as this device has kept it. */
@Service()
export class UnfinishedGigService {
  private readonly baseline = inject(BaselineService);
  private readonly autoSchedule = inject(AutoScheduleService);

  /** What a game needs to go on where the pupil left it; null when a new gig is due. */
  async resumeFields(userId: number, config: Partial<GameModeSettings>): Promise<ResumeFields | null> {
    const [{ results, history }, { timeRemaining }, { questions, currentQuestion }] = await Promise.all([
      this.baseline.getResultsAndHistory(userId),
      this.baseline.getTimeRemaining(userId),
      this.baseline.getBaselineQuestions(userId),
    ]);
    const answers = this.autoSchedule.gigAnswerLimit(config) || gigQuestionCount;
    if (!results || !history || history.length >= answers) return null;
    if (!results.correct && (timeRemaining ?? 0) <= worthResuming) return null;
    return {
      correct: results.correct,
      wrong: results.wrong,
      resumeSpeed: results.speed,
      resumeCoins: results.coins,
      resumeQuestions: questions && [...questions],
      resumeQuestion: currentQuestion,
      resumeHistory: history,
      resumeTime: timeRemaining || Number(results.timeRemaining) || null,
    };
  }
}
