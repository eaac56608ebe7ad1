import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { UserStatsApi } from '#app/game/stats/user-stats.api';
import { CalendarCellComponent } from '#app/kit/calendar/calendar-cell.component';
import { CalendarDayDirective } from '#app/kit/calendar/calendar-day.directive';
import type { CalendarDay } from '#app/kit/calendar/calendar-month';
import { type CalendarChange, CalendarComponent } from '#app/kit/calendar/calendar.component';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { type GameLogEntry, GameLogService } from '#app/stats/user/game-log/game-log.service';
import { UserGameLogComponent } from '#app/stats/user/game-log/user-game-log.component';
import type { StatsUser } from '#app/stats/user/stats-user';
import { timePlayed } from './time-played';

const dayInSeconds = 86_400;
/** The service knows the days of play from this year on. */
const firstYear = 2022;

/**
 * A calendar that shows how long a pupil has played on each day. Beside it are the games of the month, or of the day
 * that is chosen.
 */
@Component({
  selector: 'qlv-play-efforts-calendar',
  imports: [
    CalendarCellComponent,
    CalendarComponent,
    CalendarDayDirective,
    FromUnixPipe,
    Loaded,
    TranslatePipe,
    UserGameLogComponent,
  ],
  templateUrl: './play-efforts-calendar.component.html',
  styleUrl: './play-efforts-calendar.component.scss',
  // Several pupils' calendars can be open at once.
  providers: [GameLogService],
  host: { class: 'bg-w', '[class.padded]': '!removePadding()' },
})
export class PlayEffortsCalendarComponent {
  protected readonly store = inject(AppStore);
  protected readonly gameLogService = inject(GameLogService);
  private readonly userStatsApi = inject(UserStatsApi);

  readonly user = input.required<StatsUser>();
  /** The class for the calendar's head. No host passes this yet. */
  readonly headerBg = input('bg-9');
  /** Every host sets this at present. */
  readonly removePadding = input<boolean>();
  /** The id of the pupil's school, if that isn't the school of the signed-in user. */
  readonly orgId = input<number>();
  /** The time zone of that school. */
  readonly timezone = input<string>();
  readonly enableGameSelection = input(false);
  /** The host raises this number after each change to the pupil's games. They are then loaded anew. */
  readonly revision = input(0);

  readonly selectedGameLogs = output<GameLogEntry[]>();

  private readonly now = DateFactory.new();
  private readonly userId = computed(() => Number(this.user().id));
  protected readonly month = signal<CalendarChange | null>(null);
  protected readonly inLatestMonth = computed(() => this.now.isSame(this.month()?.display_date, 'month'));
  /** True in the December before `firstYear`, which is the earliest month that can be opened. */
  protected readonly pastDateLimit = computed(() => (this.month()?.year ?? firstYear) < firstYear);

  /**
   * Loads a day more at both ends of the month, since days begin at another time in the school's time zone than on the
   * device.
   */
  protected readonly dayStats = resource({
    params: () => {
      const month = this.month();
      return month ? { month, userId: this.userId(), orgId: this.orgId(), revision: this.revision() } : undefined;
    },
    loader: ({ params: { month, userId, orgId } }) => {
      const start = DateFactory.new(month.first_date).unix() - dayInSeconds;
      const end = DateFactory.new(month.last_date).unix() + dayInSeconds;
      const legacy = false;
      return this.userStatsApi.daystatHistory(userId, start, end, legacy, orgId);
    },
  });

  protected dateChanged(change: CalendarChange): void {
    this.month.set(change);
    this.selectedGameLogs.emit([]);
  }

  /** The time that was played on a day, as text. Empty if there was none. */
  protected timeOn({ startTs, endTs }: CalendarDay): string {
    const days = this.dayStats.hasValue() ? this.dayStats.value() : null;
    return timePlayed(Number(days?.find(({ id }) => id >= startTs && id < endTs)?.secondsPlayed ?? 0));
  }

  protected isChosen({ startTs, endTs }: CalendarDay): boolean {
    const filter = this.gameLogService.filter();
    return Number(filter.startTs) === startTs * 1000 && Number(filter.endTs) === endTs * 1000;
  }

  /** Shows the games of a day. Pressing the same day again shows the whole month. */
  protected dayClicked(day: CalendarDay): void {
    this.gameLogService.setVisibility(true);
    if (this.isChosen(day)) this.gameLogService.filterByMonth(day.date);
    else this.gameLogService.filterByDay(day);
  }
}
