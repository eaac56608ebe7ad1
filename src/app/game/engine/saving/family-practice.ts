import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';
import type { UserSessions } from '#app/core/domain/session-record';

/** What a finished game needs of the family area, which keeps the minutes that learners practise. */
export interface FamilyPractice {
  /** The learner's practice for today, in the form of a play session. */
  getPracticeSessions(): Promise<UserSessions>;
  /** Emits when this month's results are loaded. */
  readonly practiceGoalResults$: Observable<unknown>;
  /** Sends the minutes that the device keeps. */
  savePracticeGoalResults2(): Promise<unknown>;
  /** Sends tables and practice settings that were changed without a connection. */
  savePendingSettings(): Promise<unknown>;
}

/** Loads the service of the family area, which happens only when a family's learner has played. */
export const FAMILY_PRACTICE = new InjectionToken<() => Promise<FamilyPractice>>('practice goals of the family area');
