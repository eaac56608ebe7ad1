import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { namesOfMode, slugOfGame } from '#app/core/config/game-mode-names';
import { TimeService } from '#app/core/display/time.service';
import type { PracticeGoalResults } from '#app/core/net/endpoints/family-records';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { FAMILY_PRACTICE } from './family-practice';

const patienceMs = 6000;

/** Counts the minutes of some modes towards the practice goals of families' and tutors' learners. */
@Service()
export class PracticeGoalsService {
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly time = inject(TimeService);
  private readonly family = inject(FAMILY_PRACTICE, { optional: true });
  private yearmonth = '';
  private day = '';

  constructor() {
    this.extractYearMonthDayDate();
  }

  isPracticeSessionGame(gameName: string): boolean {
    const slug = slugOfGame(gameName.charAt(0));
    return (this.store.isFamily || this.store.isTutor) && !!slug && namesOfMode(slug).practice;
  }

  /** Notes the present day when a game begins, since its minutes count for that day. */
  extractYearMonthDayDate(): void {
    const [year, month, day] = this.time.getYearMonthDaySeparately(this.time.serverNew().toDate());
    this.yearmonth = year + month;
    this.day = day;
  }

  /** Adds a game to the minutes of its day, which are rounded up. */
  async updatePracticeSessionsStore(seconds: number): Promise<void> {
    const { yearmonth, day } = this;
    const results = (await this.play2Store.goalResults) as PracticeGoalResults | null;
    const month = results?.[yearmonth] ?? {};
    const minutes = Math.ceil((month[day] ?? 0) + seconds / 60);
    this.play2Store.goalResults = { ...results, [yearmonth]: { ...month, [day]: minutes } };
  }

  async savePracticeGoalResults(): Promise<void> {
    await (await this.family?.())?.savePracticeGoalResults2();
  }

  /**
   * Sends the minutes after a game that had waited. If they are not on this device yet, the hub fetches them; the games
   * that still wait don't wait long for that.
   */
  async savePracticeSessionsFromPendingGame(): Promise<void> {
    const family = await this.family?.();
    if (!family) return;
    if (!(await this.play2Store.goalResults)) {
      const fetched = firstValueFrom(family.practiceGoalResults$);
      await withTimeout(fetched, 'practice minutes', patienceMs).catch(() => undefined);
    }
    await family.savePracticeGoalResults2();
  }

  async savePendingSettings(): Promise<void> {
    if (this.store.isFamily || this.store.isTutor) await (await this.family?.())?.savePendingSettings();
  }
}
