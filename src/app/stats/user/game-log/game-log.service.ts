import { computed, inject, Service, signal } from '@angular/core';
import { type GameLetter, namesOfMode, slugOfGame } from '#app/core/config/game-mode-names';
import { DateFactory } from '#app/core/display/date-factory';
import { TimeService } from '#app/core/display/time.service';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { CsvExport } from '#app/core/platform/csv-export';
import { serverClock } from '#app/core/state/server-clock';
import { timePlayed } from '#app/stats/user/effort/time-played';
import { fullNameOf, type StatsUser } from '#app/stats/user/stats-user';

/** The games that the log can be narrowed to, by their letters. Filter and download show these names. */
export const GameLogType: Readonly<Record<GameLetter, string>> = {
  j: 'Jamming',
  b: 'Gig',
  g: 'Garage',
  s: 'Studio',
  c: 'Soundcheck',
  f: 'Festival',
  a: 'Arena',
  d: 'Vorlslams',
};

export interface GameLogFilter {
  /** From 0. */
  page: number;
  pageSize: number;
  userId: number;
  /** A code of `GameLogType`; empty for all. */
  gameType: string;
  startTs: Date;
  /** The first moment that is left out. */
  endTs: Date | null;
}

export interface GameLogEntry {
  id: number;
  /** Unix seconds. */
  createdAt: number;
  /** A code of `GameLogType`, or "k" and "l" for Jamming with × or ÷ only. */
  gameType: string;
  /** Whole minutes played, and the seconds beyond them. */
  length: number;
  time: number;
  correct: number;
  incorrect: number;
  selected?: boolean;
}

export interface GameLogPage {
  /** Games on all pages. */
  total: number;
  data: GameLogEntry[];
}

const pageSize = 10;

export const lengthOf = ({ length, time }: GameLogEntry): string =>
  timePlayed(Number(length ?? 0) * 60 + Number(time ?? 0));

export const questionsOf = ({ correct, incorrect }: GameLogEntry): number => Number(correct) + Number(incorrect);

function typeNameOf({ gameType }: GameLogEntry): string {
  const slug = slugOfGame(gameType);
  return slug ? GameLogType[namesOfMode(slug).letter] : '';
}

function monthOf(date: Date): Pick<GameLogFilter, 'startTs' | 'endTs'> {
  const start = DateFactory.new(date).startOf('month');
  return { startTs: start.toDate(), endTs: start.add(1, 'month').toDate() };
}

/** Which of a pupil's games the log lists. Its table, its toolbar and the calendar beside it meet here. */
@Service()
export class GameLogService {
  private readonly userApi = inject(UserApi);
  private readonly csv = inject(CsvExport);
  private readonly time = inject(TimeService);

  private user: StatsUser | null = null;
  /** A date in the month that the filter returns to. */
  private month = new Date(serverClock.now());
  private readonly current = signal<GameLogFilter>({
    page: 0,
    pageSize,
    userId: 0,
    gameType: '',
    ...monthOf(this.month),
  });

  /** The table loads whenever this is a new record. */
  readonly filter = this.current.asReadonly();
  /** All games of one month are asked for. */
  readonly isWholeMonth = computed(() => {
    const { startTs, endTs, gameType } = this.current();
    return !gameType && endTs?.getTime() === monthOf(startTs).endTs?.getTime() && startTs.getDate() === 1;
  });
  /** The rows are in sight. */
  readonly show = signal(false);
  readonly showFilter = signal(false);
  /** A range was chosen in the toolbar, so no month stands for it. */
  readonly hasCustomDates = signal(false);

  resetUser(user: StatsUser): void {
    this.user = user;
    this.resetFilter();
  }

  resetFilter(): void {
    this.hasCustomDates.set(false);
    this.emilFilterChange({ userId: Number(this.user?.id), gameType: '', ...monthOf(this.month) });
  }

  filterByMonth(date: Date): void {
    this.month = date;
    this.emilFilterChange(monthOf(date));
  }

  /** @param day its limits in Unix seconds */
  filterByDay(day: { startTs: number; endTs: number }): void {
    this.emilFilterChange({ startTs: new Date(day.startTs * 1000), endTs: new Date(day.endTs * 1000) });
  }

  startDateChanged(date: Date | null): void {
    if (!date) return;
    this.hasCustomDates.set(true);
    this.emilFilterChange({ startTs: date });
  }

  /** @param date the last day that is listed */
  endDateChanged(date: Date | null): void {
    this.hasCustomDates.set(true);
    this.emilFilterChange({ endTs: date && DateFactory.new(date).startOf('day').add(1, 'day').toDate() });
  }

  /** Has the log listed anew, from its first page unless another is named. */
  emilFilterChange(changes: Partial<GameLogFilter> = {}): void {
    this.current.update((filter) => ({ ...filter, page: 0, ...changes }));
  }

  clearFilter(): void {
    this.showFilter.set(false);
    this.resetFilter();
  }

  toggleFilter(): void {
    if (this.showFilter()) this.clearFilter();
    else this.showFilter.set(true);
  }

  setVisibility(show: boolean): void {
    this.show.set(show);
  }

  toggleVisibility(): void {
    this.show.update((show) => !show);
  }

  async fetch(filter = this.filter()): Promise<GameLogPage> {
    const body = { ...filter, startTs: filter.startTs.getTime(), endTs: filter.endTs?.getTime() ?? null };
    const reply = await this.userApi.gameLog<Partial<GameLogPage> | null>(body);
    return { total: Number(reply?.total ?? 0), data: reply?.data ?? [] };
  }

  /** All games of the filter, on whichever page they stand. */
  async downloadCsv(shown = this.filter()): Promise<void> {
    const [filter, name] = [{ ...shown, page: 0 }, this.user ? fullNameOf(this.user) : ''];
    const first = await this.fetch(filter);
    const { data } = first.total > first.data.length ? await this.fetch({ ...filter, pageSize: first.total }) : first;
    const rows = data.map((game) => ({
      date: CsvExport.excelText(this.time.serverUnix(game.createdAt).format('DD-MM-YYYY HH:mm:ss')),
      type: typeNameOf(game),
      length: lengthOf(game) || '-',
      correct: String(game.correct),
      total: String(questionsOf(game)),
    }));
    const columns = ['date', 'type', 'length', 'correct', 'total'];
    await this.csv.downloadCsv(rows, name, columns, ['Date', 'Game Type', 'Length', 'Correct', 'Total']);
  }
}
