/*
 * Works out a pupil's time per day, coins and correct answers for today, the last seven days or
 * all time. The choice in `days` starts the `effort` resource, which takes either a finished
 * summary through `allTime` or adds up daily records through `ofDays`; both give the same
 * `Effort`. Days begin and end by the school's clock, so dates go through `daysAgo` and
 * `midnightOf` and not straight through the device's time.
 */
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { ClassStatsApi } from '#app/game/stats/class/class-stats.api';
import { mean } from '#app/game/stats/facts/question-cache';
import { UserStatsApi } from '#app/game/stats/user-stats.api';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { UserStatsCardComponent } from '#app/stats/user/frames/user-stats-card.component';
import type { StatsUser } from '#app/stats/user/stats-user';
import { PlayEffortsCalendarComponent } from './play-efforts-calendar.component';
import { timePlayed } from './time-played';

/** The number of days, up to and with today; null is all time. */
type Period = 1 | 7 | null;

interface Effort {
  /** The average of the days on which the pupil has played. */
  secondsPerDay: number;
  coinsEarned: number;
  correctAnswers: number;
}

/**
 * A date passes between time zones as this text, which carries neither a time of day nor a zone.
 */
const dayFormat = 'YYYY-MM-DD';

/** Shows how much a pupil has played in a period, and below that a calendar of their games. */
@Component({
  selector: 'qlv-user-stats-effort',
  imports: [
    CoinsPipe,
    Loaded,
    MatButtonToggleModule,
    PlayEffortsCalendarComponent,
    TranslatePipe,
    UserStatsCardComponent,
  ],
  templateUrl: './user-stats-effort.component.html',
  styleUrl: './user-stats-effort.component.scss',
})
export class UserStatsEffortComponent {
  private readonly store = inject(AppStore);
  private readonly userStatsApi = inject(UserStatsApi);
  private readonly classStatsApi = inject(ClassStatsApi);

  readonly user = input.required<StatsUser>();

  private readonly userId = computed(() => Number(this.user().id));
  protected readonly days = signal<Period>(7);
  /**
   * Six days ago and today are the two ends of seven days. This runs while the fields are being
   * set, and `daysAgo` reads `store`, so `store` has to stay above it.
   */
  protected readonly weekRange = { dayFrom: this.daysAgo(6).format('Do MMM'), dayTo: this.daysAgo(0).format('Do MMM') };

  /**
   * Loads again when the pupil or the period changes. The school's id and time zone are read
   * inside the loader, which isn't tracked, so a change to those alone starts no new load.
   */
  protected readonly effort = resource({
    params: () => ({ userId: this.userId(), days: this.days() }),
    loader: ({ params: { userId, days } }) => (days === null ? this.allTime(userId) : this.ofDays(userId, days)),
  });
  /**
   * `timePlayed` gives an empty text for no time, and the card should still have a figure.
   */
  protected readonly averageMins = computed(() => timePlayed(this.effort.value()?.secondsPerDay ?? 0) || '0m');
  protected readonly descriptionKey = computed(() => {
    if (this.days() === null) return '';
    return this.days() === 7 ? 'userStats.lastWeekInfo' : 'userStats.today';
  });

  /**
   * The average comes in two parts that are joined to seconds: 3 minutes and 20 remaining seconds
   * make 200. Without a record all figures are 0.
   */
  private async allTime(userId: number): Promise<Effort> {
    const today = this.daysAgo(0).format(dayFormat);
    const record = await this.classStatsApi.effortStudent(userId, Number(this.store.org?.id), today);
    return {
      secondsPerDay: record ? record.minutesPlayedPerDay * 60 + record.remainingSecondsPlayedPerDay : 0,
      coinsEarned: record?.totalCoins ?? 0,
      correctAnswers: record?.correctAnswers ?? 0,
    };
  }

  /**
   * The range runs from the first day's midnight to one second before tomorrow's, so a day of 23
   * or 25 hours is still whole. Days without play count for the sums but not for the average: 300,
   * 0, 200 and 100 seconds give 600 / 3 = 200, not 150.
   */
  private async ofDays(userId: number, days: 1 | 7): Promise<Effort> {
    const start = this.midnightOf(this.daysAgo(days - 1));
    const end = this.midnightOf(this.daysAgo(-1)) - 1;
    const records = (await this.userStatsApi.daystatHistory(userId, start, end)) ?? [];
    // Both ends are inclusive. As a record's id is the time at which its day begins, the second
    // taken off `end` keeps tomorrow's record out.
    const played = records.filter(({ id }) => id >= start && id <= end);
    return {
      secondsPerDay: mean(played.map(({ secondsPlayed }) => Number(secondsPlayed)).filter((seconds) => seconds > 0)),
      coinsEarned: played.reduce((sum, { numCoins }) => sum + Number(numCoins ?? 0), 0),
      correctAnswers: played.reduce((sum, { numCorrect }) => sum + Number(numCorrect ?? 0), 0),
    };
  }

  /** The date so many days ago in the school's time zone, whatever the device's own is. */
  private daysAgo(days: number): Dayjs {
    // Only the school's date is kept, and whole days are then counted back from it. A negative
    // number goes forward: -1 is tomorrow.
    const today = DateFactory.now(this.store.org?.timezone).format(dayFormat);
    return DateFactory.new(today).subtract(days, 'day');
  }

  /**
   * Reads the same date again as midnight in the school's time zone, in Unix seconds. For Auckland
   * in March, the 11th begins at 11:00 UTC on the 10th.
   */
  private midnightOf(date: Dayjs): number {
    return DateFactory.new(date.format(dayFormat), null, this.store.org?.timezone).unix();
  }
}
