import { InjectionToken } from '@angular/core';
import type { Observable } from 'rxjs';
import type { UserSessions } from '#app/core/domain/session-record';

/** What the family area does with the minutes that its learners practise. */
export interface FamilyPractice {
  /** The learner's practice for today, as a session. */
  getPracticeSessions(): Promise<UserSessions>;
  /** Emits when this month's results are loaded. */
  readonly practiceGoalResults$: Observable<unknown>;
  /** Sends this month's results. */
  savePracticeGoalResults2(): Promise<unknown>;
  /** Sends tables and practice settings that were changed without a connection. */
  savePendingSettings(): Promise<unknown>;
}

/** Loads the family area's service when a family learner has played. */
export const FAMILY_PRACTICE = new InjectionToken<() => Promise<FamilyPractice>>('practice goals of the family area');
