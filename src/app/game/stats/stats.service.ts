import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { RainbowService } from '#app/core/display/rainbow.service';
import { DataService } from '#app/core/net/clients/data.service';
import { WordedCallsService } from '#app/core/net/endpoints/worded-calls.service';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { Play2Store } from '#app/core/storage/play2.store';
import {
  adjustYeargroup,
  classDayBreakdown,
  type ClassDayBreakdown,
  type FluencyDay,
  type FluencyDetails,
  getSchoolYearStart,
  getYearGroupOffsetOfTimestamp,
  type StudentFluency,
  yearGroupsOf,
} from '#app/game/stats/class/class-fluency';
import { ClassStatsApi, type HeatmapHistoryRow, type PupilStatsRow } from '#app/game/stats/class/class-stats.api';
import {
  buildBandHeatmap,
  createMatrixForGarageQuestions,
  createMatrixForHeatmapDay,
  type HeatmapMatrix,
  isFullHeatmap,
} from '#app/game/stats/facts/heatmap-matrix';
import { type FlatHeatmap, longestAnswerDelay, mean, type QuestionCache } from '#app/game/stats/facts/question-cache';
import {
  type BreakdownWords,
  getSpeedStandard,
  isGreen,
  measured,
  type TableBreakdown,
  tableBreakdown,
} from '#app/game/stats/facts/table-breakdown';
import { type HeatmapHistory, UserStatsApi } from './user-stats.api';

type FlatMap = Record<string, number> | number[];

export interface HeatmapHistoryDay {
  /** Unix seconds. */
  ts: number;
  date: string;
  raw: QuestionCache | FlatHeatmap;
  /** The same for every day, and read by nothing. */
  maxTable: 20;
}

interface BreakdownRow {
  id: number;
  firstName?: string;
  lastName?: string;
  breakdown: TableBreakdown;
}

/** Works out from heat maps what the screens for heatmaps, fluency, certificates and practice show. */
@Service()
export class StatsService {
  private readonly store = inject(AppStore);
  private readonly classStatsApi = inject(ClassStatsApi);
  private readonly userStatsApi = inject(UserStatsApi);
  private readonly play2Store = inject(Play2Store);
  private readonly rainbow = inject(RainbowService);
  private readonly translate = inject(TranslateService);
  private readonly data = inject(DataService);
  private readonly worded = inject(WordedCallsService);
  /**
   * Id of the pupil for whom the service was asked for the latest answer times. After that the device's copy is used.
   */
  private questionCacheFetched: number | null = null;

  private readonly words: BreakdownWords = {
    colorOfSpeed: (seconds) => this.rainbow.getBgColorOfSpeed(seconds),
    colorOfChange: (position) => this.rainbow.getBgColorOfChange(position),
    speedText: (seconds) => this.speedTo2sf(seconds, 's'),
  };

  createMatrixForHeatmapDay(
    map: QuestionCache | FlatHeatmap,
    grouped: readonly number[],
    extras?: readonly number[],
  ): HeatmapMatrix {
    return createMatrixForHeatmapDay(map, grouped, extras);
  }

  convertHeatmapToTableBreakdown(flat: FlatMap): TableBreakdown {
    return tableBreakdown(flat, this.words.colorOfSpeed);
  }

  convertHeatmapToTableBreakdownWithYrgroupStandard(
    flat: FlatMap,
    yearGroup: number,
    first?: TableBreakdown | null,
  ): TableBreakdown {
    return measured(this.convertHeatmapToTableBreakdown(flat), yearGroup, this.words, first);
  }

  /**
   * The days of a history from the oldest to the newest. Times above 59 s are lowered to that, also in the history
   * itself.
   */
  buildHeatmapHistory(history: HeatmapHistory): HeatmapHistoryDay[] {
    return Object.entries(history.heatmaps).map(([key, raw]) => {
      for (const [fact, time] of Object.entries(raw)) {
        if (typeof time === 'number' && time > longestAnswerDelay) raw[fact] = longestAnswerDelay;
      }
      return { ts: Number(key), date: this.tsToDate(Number(key)), raw, maxTable: 20 };
    });
  }

  /**
   * How fluent a class was day by day, from the oldest day to the newest. In earlier school years pupils are measured
   * by their year group at that time.
   * @param userId limits the history to one pupil
   */
  async classHeatmapHistory(
    classId: number,
    userId?: number,
  ): Promise<[FluencyDay[], PupilStatsRow[], HeatmapHistoryRow[]]> {
    const [allRows, pupils] = await Promise.all(
      userId
        ? [this.classStatsApi.studentHeatmapHistory(userId), this.classStatsApi.studentData(userId)]
        : [this.classStatsApi.classHeatmapHistory(classId), this.classStatsApi.classStudentData(classId)],
    );
    const rows = userId ? allRows.filter(({ id }) => Number(id) === Number(userId)) : allRows;
    const entries = this.newestEntries(pupils, rows);
    const start = getSchoolYearStart(9, 1);
    const days: FluencyDay[] = [];
    let previousOffset = 0;
    for (const [ts, dayRows] of grouped(rows, ({ timestamp }) => Number(timestamp))) {
      const offset = getYearGroupOffsetOfTimestamp(ts, start);
      if (offset !== previousOffset) {
        for (const entry of entries.values()) {
          entry.yearGroup = adjustYeargroup(entry.details.yearGroup, offset);
          entry.breakdown = this.progressBreakdown(entry.qch, entry);
        }
        previousOffset = offset;
      }
      for (const row of dayRows) {
        const entry = entries.get(Number(row.id));
        const qch = parseHeatmap(row.qch);
        if (!entry || !qch) continue;
        entry.qch = qch;
        entry.breakdown = this.progressBreakdown(qch, entry);
      }
      const qchFull = [...entries.values()].map(({ first: _first, ...entry }) => entry);
      days.push({ ts, date: this.tsToDate(ts), qchFull, breakdown: this.classDayBreakdown(qchFull) });
    }
    return [days.reverse(), pupils, allRows];
  }

  classDayBreakdown(entries: readonly StudentFluency[]): ClassDayBreakdown {
    return classDayBreakdown(entries, this.words);
  }

  /**
   * Sets each user's `greenHeatmap`, the first one in which every fact of the tables 2 to 12 took less than 4 seconds.
   */
  findGreenHeatmapForUsers(
    rows: readonly HeatmapHistoryRow[],
    users: readonly { id: number; greenHeatmap?: HeatmapHistoryRow }[],
  ): void {
    const ownRows = grouped(rows, ({ id }) => Number(id));
    for (const user of users) {
      const oldestFirst = (ownRows.get(Number(user.id)) ?? []).toSorted((a, b) => a.timestamp - b.timestamp);
      const green = oldestFirst.find((row) => isGreen(this.convertHeatmapToTableBreakdown(JSON.parse(row.qch))));
      if (green) user.greenHeatmap = green;
    }
  }

  /**
   * The signed-in pupil's mean time for each table, in milliseconds. It is null while any fact from × 2 to × 12 is
   * missing.
   */
  async getSpecificUserTableHeats(tables: readonly number[]): Promise<{ table: number; speed: number | null }[]> {
    const userId = this.store.user?.id;
    const cache =
      !userId || this.questionCacheFetched === userId
        ? ((await this.play2Store.questionCache) as QuestionCache | null)
        : await this.userStatsApi.liveQuestionCache(userId);
    this.questionCacheFetched = userId ?? null;
    const matrix = createMatrixForGarageQuestions(cache);
    return tables.map((table) => {
      const row = matrix[table] ?? {};
      const timeOf = (column: number | string): number => {
        const data = row[Number(column)]?.data;
        return Array.isArray(data) ? mean(data) : (data ?? 0);
      };
      const complete = Array.from({ length: 11 }, (_, i) => i + 2).every((column) => timeOf(column) > 0);
      return { table, speed: complete ? mean(Object.keys(row).map(timeOf).filter(Boolean)) : null };
    });
  }

  tsToDate(ts: number): string {
    return DateFactory.unix(ts).format('ll');
  }

  /**
   * A speed as a text with two significant digits, or "-" for none.
   * @param value seconds; a value above 100 is read as milliseconds, and "x" or 999 stands for no speed
   * @param unit "s" is translated, anything else is appended as it is
   */
  speedTo2sf(value: number | string | null | undefined, unit?: string | null, keepZero = false): string {
    if (value == null || value === '-' || value === 'x' || value === 999 || (!Number(value) && !keepZero)) return '-';
    let seconds = Number(value);
    if (seconds > 100) seconds = seconds / 1000 > 100 ? 99 : seconds / 1000;
    if (seconds < -100) seconds = -99;
    const rounded = Math.round(seconds * 100) / 100;
    // `toPrecision` would write 100 as "1.0e+2".
    const text = Math.abs(rounded) >= 99.5 ? String(Math.round(rounded)) : rounded.toPrecision(2);
    if (unit === 's') return this.translate.instant('COMMON.sec', { seconds: text });
    return `${text}${unit ?? ''}`;
  }

  /** Each pupil's newest heat map, compared with the first one. */
  private newestEntries(pupils: readonly PupilStatsRow[], rows: readonly HeatmapHistoryRow[]) {
    const years = yearGroupsOf(pupils);
    const ownRows = grouped(rows, ({ id }) => Number(id));
    const entries = new Map<number, StudentFluency & { first: TableBreakdown }>();
    pupils.forEach((pupil, index) => {
      const heatmaps = ownRows.get(Number(pupil.id)) ?? [];
      const oldest = heatmaps.at(-1);
      const newest = heatmaps.at(0);
      const yearGroup = years[index];
      const details: FluencyDetails = Object.assign(pupil, {
        yearGroup,
        noData: !oldest,
        firstQch: oldest ? (parseHeatmap(oldest.qch) ?? []) : [],
        firstQchTs: oldest ? Number(oldest.timestamp) : null,
        mostRecentQch: newest ? (parseHeatmap(newest.qch) ?? []) : [],
        mostRecentQchTs: newest ? Number(newest.timestamp) : 0,
      });
      const first = this.convertHeatmapToTableBreakdownWithYrgroupStandard(details.firstQch, yearGroup);
      const qch = details.mostRecentQch;
      const breakdown = this.convertHeatmapToTableBreakdownWithYrgroupStandard(qch, yearGroup, first);
      entries.set(Number(pupil.id), { details: { ...details }, qch, breakdown, yearGroup, heatmaps, first });
    });
    return entries;
  }

  private progressBreakdown(qch: FlatMap, entry: { yearGroup: number; first: TableBreakdown }): TableBreakdown {
    return this.convertHeatmapToTableBreakdownWithYrgroupStandard(qch, entry.yearGroup, entry.first);
  }

  // No screen asks for what follows yet

  createMatrixForGarageQuestions(cache: QuestionCache | null): HeatmapMatrix {
    return createMatrixForGarageQuestions(cache);
  }

  buildBandHeatmap(pupils: readonly StudentFluency[], grouped: readonly number[]): HeatmapMatrix {
    return buildBandHeatmap(pupils, grouped);
  }

  isFullHeatmap(matrix: HeatmapMatrix): boolean {
    return isFullHeatmap(matrix);
  }

  getSpeedStandard(year: number, table: number | 'all'): number {
    return getSpeedStandard(year, table);
  }

  async classTableBreakdown(classId: number, when: unknown): Promise<BreakdownRow[]> {
    return (await this.classStatsApi.classHeatmaps(classId, when)).map((row) => ({
      id: row.id,
      firstName: row.first_name,
      lastName: row.last_name,
      breakdown: this.convertHeatmapToTableBreakdown(JSON.parse(row.qch)),
    }));
  }

  async loadBreakdownData(userId: number): Promise<(TableBreakdown & { ts: unknown })[]> {
    const { heatmaps } = await this.userStatsApi.heatmapHistory(userId);
    return Object.entries(heatmaps).map(([ts, map]) =>
      Object.assign(this.convertHeatmapToTableBreakdown(map as FlatHeatmap), { ts: ts as never }),
    );
  }

  /** How each pupil's speed in the tables has changed between two looks at the class. */
  classTableChange(current: readonly BreakdownRow[], previous: readonly BreakdownRow[]) {
    return current.flatMap((row) => {
      const before = previous.find(({ id }) => id === row.id);
      if (!before) return [];
      const tables = Array.from({ length: 11 }, (_, i) => i + 2).map((table) => {
        const now = row.breakdown[table].speed;
        const then = before.breakdown[table].speed;
        const change = now - then;
        const changePct = then ? change / then : 0;
        return [
          table,
          {
            ...row.breakdown[table],
            change,
            changePct,
            changeColor: now ? this.changeColor(then ? changePct : 100) : '#ffffff',
            changeColorPct: now && then ? this.changeColor(changePct) : '#ffffff',
          },
        ] as const;
      });
      return [{ ...row, breakdown: { ...row.breakdown, ...Object.fromEntries(tables) } }];
    });
  }

  /** Whether a moment lies within the last so many days. */
  timestampIsPastXDays(ts: number, days: number): boolean {
    return ts > serverClock.now() / 1000 - days * 86_400;
  }

  fixHeatmapToArray<T>(map: T[] | Record<string, T>): T[] {
    if (Array.isArray(map)) return map;
    return Object.entries(map)
      .filter(([key], index) => Number(key) === index)
      .map(([, value]) => value);
  }

  schoolStats(orgid: number): Observable<unknown> {
    return this.data.post('read', { orgid }, 'schoolstats');
  }

  bandHeadlineStats(band?: { id: number; name: string } | null): Observable<unknown> | undefined {
    if (!band) return undefined;
    const texts = {
      title: 'serviceMessage.bandHeadlineStatsError',
      error: 'serviceMessage.bandHeadlineStatsErrorMessage',
    };
    const body = { bandid: band.id, time_period: 30, compare_period: 'current' };
    return this.worded.data2('read', body, 'bandStatStatement', texts, { bandName: band.name });
  }

  /** @param change as a share of the earlier speed, negative when the pupil has become faster */
  private changeColor(change: number): string {
    const position = 4.5 + Math.min(Math.max(change, -100), 100) * 5;
    return this.rainbow.getBgColorOfSpeed(position > 0 ? position : 1);
  }
}

/** The heat map from its JSON text; null when the text is damaged. */
function parseHeatmap(text: string): FlatMap | null {
  try {
    return JSON.parse(text) as FlatMap;
  } catch {
    return null;
  }
}

/** The rows by key. The keys are in the order in which they first appear. */
function grouped<T>(rows: readonly T[], keyOf: (row: T) => number): Map<number, T[]> {
  const groups = new Map<number, T[]>();
  for (const row of rows) {
    const group = groups.get(keyOf(row));
    if (group) group.push(row);
    else groups.set(keyOf(row), [row]);
  }
  return groups;
}
