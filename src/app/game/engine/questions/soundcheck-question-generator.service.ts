import { inject, Service } from '@angular/core';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { FeatureService } from '#app/core/platform/feature.service';
import { FeatureKey } from '#app/core/state/codes';
import { GAME_RANDOM } from '#app/game/engine/time-and-chance';
import type { Question } from './question';
import { SoundcheckQuestions, soundcheckSetSize } from './soundcheck-questions';

const attempts = 1000;

/** Draws the questions of a Soundcheck game. Where the organisation uses them, rules say how often each table comes. */
@Service()
export class SoundcheckQuestionGeneratorService {
  private readonly features = inject(FeatureService);
  private readonly reports = inject(ErrorReportService);
  private readonly questions = new SoundcheckQuestions(inject(GAME_RANDOM));

  /** @param count with fewer than a whole set, the questions are those of a warm-up */
  generate(count = soundcheckSetSize): Question[] {
    if (count < soundcheckSetSize) return this.questions.generateWarmup(count);
    if (!this.features.isFeatureEnabled(FeatureKey.mtcQuestionRules)) return this.questions.draw(count);
    const set = this.questions.build(attempts);
    if (set) return set;
    const text = `Could not generate a valid soundcheck question set after ${attempts} attempts`;
    this.reports.captureException(new Error(text), { tags: { area: 'soundcheck-questions' }, extra: { count } });
    return this.questions.draw(count);
  }
}
