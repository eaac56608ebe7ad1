import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DownloadCategory } from '#app/core/net/endpoints/log/log-categories';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import type { LeaderboardPage, PupilScope, ViruSchoolFilter } from '#app/core/net/endpoints/tournament/viru-records';
import { CsvExport } from '#app/core/platform/csv-export';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { type Measure, type RankedEvent, type TableType, withBothScores } from './event-tables';

/** Milliseconds. If a table takes longer, loading it counts as failed, and the user can try again. */
const LIMIT_MS = 30_000;

/** Says which table of an event is wanted, and for which school. */
export interface TableQuery {
  viru: RankedEvent;
  /** The id of the school, or 0 if there is none. */
  orgId: number;
  type: TableType;
  measure: Measure;
  /** The filters of the schools' table, sorted by type. */
  filters: ViruSchoolFilter[];
  /** Whose pupils are in the pupils' table. */
  scope: PupilScope;
}

/** Milliseconds for which the table of an event in play is stored. */
const KEPT_MS = 120_000;

/**
 * Loads and downloads the tables of a tournament. Once the event is over, a table is stored for as long as the event's
 * record is in use.
 */
@Service()
export class EventTablesService {
  private readonly api = inject(ViruApi);
  private readonly csv = inject(CsvExport);
  private readonly log = inject(LogApi);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  private readonly kept = new WeakMap<RankedEvent, Map<string, Promise<LeaderboardPage>>>();

  /** Loads a table, or gives the stored one. A failure isn't stored, nor the answer that tables are switched off. */
  async table(query: TableQuery): Promise<LeaderboardPage> {
    const { viru, orgId, type, measure, filters, scope } = query;
    const key = [this.userId, orgId, type, measure, scope, ...filters.map((filter) => filter.type)].join('_');
    const tables = this.kept.get(viru) ?? new Map<string, Promise<LeaderboardPage>>();
    const asked = tables.get(key) ?? withTimeout(this.read(query), 'table', LIMIT_MS);
    this.kept.set(viru, tables.set(key, asked));
    try {
      const page = await asked;
      if (page.disabled) tables.delete(key);
      else if (viru.status !== 'past') setTimeout(() => tables.get(key) === asked && tables.delete(key), KEPT_MS);
      return page;
    } catch (failure) {
      tables.delete(key);
      throw failure;
    }
  }

  /** Forgets the stored tables of an event, so that the next look at them loads them anew. */
  resetResults(viru: RankedEvent): void {
    this.kept.delete(viru);
  }

  /** Real names are in the file only for pupils of the signed-in user's school. */
  async downloadCsvPupil(query: TableQuery, realNames: boolean): Promise<void> {
    const { results } = await this.read(query);
    const lines = results
      .map((row) => ({
        position: row.position ?? 0,
        name:
          realNames && row.orgId === Number(this.store.org?.id)
            ? `${row.first_name} ${row.last_name}`.trim()
            : row.vorlname,
        group: row.bandName || '-',
        score: row.total,
      }))
      .sort((one, other) => one.position - other.position);
    await this.save(lines, 'viru.pupilResultsViruName', query.viru, {
      position: 'Position',
      name: 'Name',
      group: 'Battle Group',
      score: 'Score',
    });
    const userIds = results.map(({ userId }) => Number(userId));
    this.log.noteDownload(DownloadCategory.TopOfTheVorlsPupilResults, userIds);
  }

  /** The file has all classes. `read` would only give the best ones, by one of the two scores. */
  async downloadCsvClass({ viru, orgId }: TableQuery): Promise<void> {
    const by = (measure: Measure) => answerOf(this.api.bandResults(measure, this.userId, viru.id, orgId, true));
    const lines = withBothScores(await by('total'), await by('userAvg'), 'bandId');
    await this.save(lines, 'viru.competitionResultsViruName', viru, {
      position: 'Position',
      group: 'Battle Group',
      org: 'Organisation',
      score: 'Class Average Correct',
      total: 'Class Total Correct',
    });
  }

  /** The file has all schools, for the same reason as that of the classes. */
  async downloadCsvSchool({ viru, orgId, filters }: TableQuery): Promise<void> {
    const by = (measure: Measure) =>
      answerOf(this.api.schoolResults(measure, filters, this.userId, viru.id, orgId, true));
    const lines = withBothScores(await by('total'), await by('userAvg'), 'orgId');
    await this.save(lines, 'viru.schoolResultsViruName', viru, {
      position: 'Position',
      org: 'Organisation',
      score: 'School Average Correct',
      total: 'School Total Correct',
    });
  }

  private get userId(): number {
    return this.store.user?.id ?? 0;
  }

  private read({ viru, orgId, type, measure, filters, scope }: TableQuery): Promise<LeaderboardPage> {
    if (type === 'school') return this.api.schoolResults2(measure, filters, viru.id, orgId);
    if (type === 'band') return this.api.bandResults2(measure, viru.id, orgId);
    // A family's child and a tutee belong to no school, but the service wants to know who asks.
    return this.api.pupilResults2(this.userId, viru.id, orgId || Number(this.store.org?.id ?? 0), scope);
  }

  private save(lines: object[], title: string, { name }: RankedEvent, headers: Record<string, string>): Promise<void> {
    const fileName = this.translate.instant(title, { name });
    return this.csv.downloadCsv(lines, fileName, Object.keys(headers), Object.values(headers));
  }
}
