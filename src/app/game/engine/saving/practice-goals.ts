import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { TimeService } from '#app/core/display/time.service';
import type { PracticeGoalResults } from '#app/core/net/endpoints/family-records';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { FAMILY_PRACTICE } from './family-practice';

/** Credits family and tutor learners with the minutes of their Garage games and gigs. */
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
    return (this.store.isFamily || this.store.isTutor) && /^[gb]/.test(gameName);
  }

  /** Games count for the day on which they begin. */
  extractYearMonthDayDate(): void {
    const [year, month, day] = this.time.getYearMonthDaySeparately(this.time.serverNew().toDate());
    this.yearmonth = year + month;
    this.day = day;
  }

  /** Only this month is kept; each game rounds the day's minutes up. */
  async updatePracticeSessionsStore(seconds: number): Promise<void> {
    const { yearmonth, day } = this;
    const month = ((await this.play2Store.goalResults) as PracticeGoalResults | null)?.[yearmonth] ?? {};
    const minutes = Math.ceil((month[day] ?? 0) + seconds / 60);
    this.play2Store.goalResults = { [yearmonth]: { ...month, [day]: minutes } };
  }

  async savePracticeGoalResults(): Promise<void> {
    await (await this.family?.())?.savePracticeGoalResults2();
  }

  /** After a game that had waited: the month's results may not be on this device yet. */
  async savePracticeSessionsFromPendingGame(): Promise<void> {
    const family = await this.family?.();
    if (!family) return;
    if (!(await this.play2Store.goalResults)) await firstValueFrom(family.practiceGoalResults$);
    await family.savePracticeGoalResults2();
  }

  async savePendingSettings(): Promise<void> {
    if (this.store.isFamily || this.store.isTutor) await (await this.family?.())?.savePendingSettings();
  }
}
