import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { answerOf } from '#app/core/net/clients/answer-of';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { type DayStat, type DayStatReply, dayStats } from '#app/core/domain/play/day-stat';
import { addToday, type EffortClassRow, type EffortStudent, effortStudent, normaliseEffort } from './effort';
import { averaged } from '#app/game/stats/facts/question-cache';

/** The headline statistics of a class, as numbers. */
const StatType = { AvgSpeed: 0, ActivePlayers: 1, MinsPerPlayer: 2, Accuracy: 3, AgeRelated: 4 } as const;
type StatType = (typeof StatType)[keyof typeof StatType];

/** A pupil's heat map at one moment. */
export interface HeatmapHistoryRow {
  /** Id of the pupil. */
  id: number;
  /** Unix seconds. */
  timestamp: number;
  /** JSON text of the heat map. */
  qch: string;
  first_name?: string;
  last_name?: string;
}

/** A pupil as the class statistics list them. */
export interface PupilStatsRow {
  id: number;
  /** A text such as "Year 4". */
  user_yeargroup?: string | null;
}

interface EffortReply {
  users?: EffortClassRow[];
}

interface StudioReply {
  users?: { best_vorlstatus?: string | null; vorlstatus?: string | null }[];
}

/** The service's names for the headline statistics. */
const statTypeToKey: Partial<Record<StatType, string>> = {
  [StatType.AvgSpeed]: 'recall',
  [StatType.ActivePlayers]: 'activity',
  [StatType.MinsPerPlayer]: 'games_played',
  [StatType.Accuracy]: 'accuracy',
};

/** Reads the statistics of classes. In all calls a day is a text "YYYY-MM-DD" and a period a number of days. */
@Service()
export class ClassStatsApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly log = inject(LogApi);

  heatmap(classId: number): Observable<unknown> {
    return this.post('heatmap', { classId });
  }

  headlines(bandId: number, fromDate: string): Promise<unknown> {
    return this.ask('headlines', { bandId, fromDate });
  }

  /**
   * How much each pupil has played. The service's figures end with yesterday when the period does; today's are then
   * added.
   */
  async effortStudents(bandId: number, fromDate: string, timePeriod?: number | null): Promise<EffortReply> {
    const reply = await this.effort('effortStudents', { bandId, fromDate, timePeriod }, timePeriod);
    const reachesToday = timePeriod === 0 || !DateFactory.new(fromDate).isAfter(DateFactory.new(), 'day');
    if (!reply?.users || reachesToday) return reply;
    const day = { bandId, fromDate: DateFactory.new().format('YYYY-MM-DD'), timePeriod: 0 };
    const today = await this.effort('effortStudents', day, timePeriod);
    for (const row of reply.users) {
      const more = today?.users?.find(({ id }) => id === row.id);
      if (more) addToday(row, more);
    }
    return reply;
  }

  effortStudentsLastWeek(bandId: number): Promise<EffortReply> {
    return this.effort('effortStudentsLastWeek', { bandId }, 7);
  }

  /** How much one pupil has played in the period, or ever when there is none. Null when the service sends nothing. */
  async effortStudent(
    userId: number,
    orgId: number,
    fromDate: string,
    timePeriod: number | null = null,
  ): Promise<EffortStudent | null | undefined> {
    const reply = await this.ask<Record<string, unknown> | null>('effortStudent', {
      userId,
      orgId,
      fromDate,
      timePeriod,
    });
    return reply ? effortStudent(reply) : null;
  }

  classHeatmaps(bandId: number, when: unknown): Promise<HeatmapHistoryRow[]> {
    return this.ask('classHeatmaps', { bandId, when });
  }

  async classHeatmapHistory(bandId: number): Promise<HeatmapHistoryRow[]> {
    return this.formatToCompatibleQuestionCache(await this.ask('classHeatmapHistory2', { bandId }));
  }

  async studentHeatmapHistory(userId: number): Promise<HeatmapHistoryRow[]> {
    return this.formatToCompatibleQuestionCache(await this.ask('studentHeatmapHistory2', { userId }));
  }

  classStudentData(bandId: number): Promise<PupilStatsRow[]> {
    return this.ask('classStudentData', { bandId });
  }

  studentData(userId: number): Promise<PupilStatsRow[]> {
    return this.ask('studentData', { userId });
  }

  /**
   * Turns lists of answer times in the heat maps into mean times. A text that can't be read is logged and left as it
   * is.
   */
  formatToCompatibleQuestionCache(rows: HeatmapHistoryRow[]): HeatmapHistoryRow[] {
    for (const row of rows) {
      try {
        const map = JSON.parse(row.qch);
        const means = averaged(map);
        if (means !== map) row.qch = JSON.stringify(means);
      } catch {
        this.log.record('questionCache', 'badFormat', JSON.stringify(row)).subscribe({
          error: () => console.warn('A damaged heat map could not be logged'),
        });
      }
    }
    return rows;
  }

  private async effort(func: string, body: unknown, period?: number | null): Promise<EffortReply> {
    const reply = await this.ask<EffortReply>(func, body);
    for (const row of reply?.users ?? []) normaliseEffort(row, period);
    return reply;
  }

  private days(func: string, body: unknown): Observable<DayStat[]> {
    return this.post<DayStatReply>(func, body).pipe(map((reply) => dayStats(reply)));
  }

  private ask<T>(func: string, body: unknown): Promise<T> {
    return answerOf(this.post<T>(func, body));
  }

  private post<T>(func: string, body: unknown): Observable<T> {
    return this.qlvoApi.post<T>('read', body, 'ClassStats', func);
  }

  // No screen asks for what follows yet

  headlineStatements(bandId: number, fromDate: string, timePeriod: number, comparePeriod: string): Promise<unknown> {
    return this.ask('headlineStatements', { bandId, fromDate, timePeriod, comparePeriod });
  }

  headlineStudents(
    bandId: number,
    fromDate: string,
    timePeriod: number,
    comparePeriod: string,
    statType: StatType,
  ): Observable<unknown> {
    const stat = statTypeToKey[statType];
    return this.post('headlineStudents', { bandId, fromDate, timePeriod, comparePeriod, stat });
  }

  headlineHistroy(bandId: number, fromDate: string, stat: string, timePeriod: number): Observable<unknown> {
    return this.post('headlineHistory', { bandId, fromDate, stat, timePeriod });
  }

  historyGraphData(bandId: number, startTS: number, endTS: number): Observable<DayStat[]> {
    return this.days('historyGraphData', { bandId, startTS, endTS });
  }

  userHistory(bandId: number, startTS: number, endTS: number): Observable<DayStat[]> {
    return this.days('userHistory', { bandId, startTS, endTS });
  }

  tablesBreakdown(bandId: number): Promise<unknown> {
    return this.ask('tablesBreakdown', { bandId });
  }

  extraStatsForUsers(bandId: number): Promise<unknown> {
    return this.ask('extraStatsForUsers', { bandId });
  }

  async studioStudents(bandId: number): Promise<StudioReply> {
    const reply = await this.ask<StudioReply>('studioStudents', { bandId });
    for (const row of reply?.users ?? []) {
      if (row.best_vorlstatus === '-') row.best_vorlstatus = null;
      if (row.vorlstatus === '-') row.vorlstatus = null;
    }
    return reply;
  }
}
