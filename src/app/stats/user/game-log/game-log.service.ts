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
  /** The number of the page, from 0. */
  page: number;
  pageSize: number;
  userId: number;
  /** One of the letters in `GameLogType`, or an empty text for all games. */
  gameType: string;
  startTs: Date;
  /** The log has games up to this moment, but without it. */
  endTs: Date | null;
}

export interface GameLogEntry {
  id: number;
  /** Unix seconds. */
  createdAt: number;
  /** One of the letters in `GameLogType`. "k" and "l" are Jamming with only × or only ÷. */
  gameType: string;
  /** The whole minutes that were played; the remaining seconds are in the next field. */
  length: number;
  time: number;
  correct: number;
  incorrect: number;
  selected?: boolean;
}

export interface GameLogPage {
  /** The number of games on all pages together. */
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

/** The filter of a pupil's game log. The log's table, its toolbar and the calendar beside it share this service. */
@Service()
export class GameLogService {
  private readonly userApi = inject(UserApi);
  private readonly csv = inject(CsvExport);
  private readonly time = inject(TimeService);

  private user: StatsUser | null = null;
  /** Any date in the month that is shown when the filter is taken back. */
  private month = new Date(serverClock.now());
  private readonly current = signal<GameLogFilter>({
    page: 0,
    pageSize,
    userId: 0,
    gameType: '',
    ...monthOf(this.month),
  });

  /** The filter. Each new record has the table loaded anew, even with the same values. */
  readonly filter = this.current.asReadonly();
  /** True if the filter covers exactly one month and all kinds of games. */
  readonly isWholeMonth = computed(() => {
    const { startTs, endTs, gameType } = this.current();
    return !gameType && endTs?.getTime() === monthOf(startTs).endTs?.getTime() && startTs.getDate() === 1;
  });
  /** Whether the rows are shown. */
  readonly show = signal(false);
  readonly showFilter = signal(false);
  /** Set if the dates were chosen in the toolbar, so that they may belong to no single month. */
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

  /**
   * Shows the games of one day.
   * @param day its beginning and end in unix seconds
   */
  filterByDay(day: { startTs: number; endTs: number }): void {
    this.emilFilterChange({ startTs: new Date(day.startTs * 1000), endTs: new Date(day.endTs * 1000) });
  }

  startDateChanged(date: Date | null): void {
    if (!date) return;
    this.hasCustomDates.set(true);
    this.emilFilterChange({ startTs: date });
  }

  /** @param date the last day whose games are listed */
  endDateChanged(date: Date | null): void {
    this.hasCustomDates.set(true);
    this.emilFilterChange({ endTs: date && DateFactory.new(date).startOf('day').add(1, 'day').toDate() });
  }

  /** Changes the filter and loads the log anew. It begins with the first page unless `changes` names another. */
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

  /** Downloads all games that the filter allows, not only those of one page. */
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
