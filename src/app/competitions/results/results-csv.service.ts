import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { GroupFormatter } from '#app/competitions/group-formatter';
import type {
  CompetitionGroupScore,
  CompetitionUserScore,
} from '#app/core/net/endpoints/competition/competition-records';
import { DownloadCategory } from '#app/core/net/endpoints/log/log-categories';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { CsvExport } from '#app/core/platform/csv-export';

/** The key of each column's title, by the field that the column shows. */
const playerColumns = {
  firstName: 'csv.firstName',
  lastName: 'csv.lastName',
  vorlname: 'csv.vorlname',
  yeargroup: 'csv.yearGroup',
  side: 'csv.battleGroup',
  total: 'csv.score',
} satisfies Partial<Record<keyof CompetitionUserScore | 'side', string>>;
const groupColumns = {
  side: 'csv.name',
  position: 'csv.position',
  userAvg: 'csv.classAverageCorrect',
  total: 'csv.classTotal',
  userCount: 'csv.usersCount',
} satisfies Partial<Record<keyof CompetitionGroupScore | 'side' | 'position', string>>;

/** Downloads a battle's leaderboards as files for a spreadsheet. */
@Service()
export class ResultsCsvService {
  private readonly csv = inject(CsvExport);
  private readonly groupFormatter = inject(GroupFormatter);
  private readonly log = inject(LogApi);
  private readonly translate = inject(TranslateService);

  /** Keeps the order of the players. The service is told that pupils' names were downloaded. */
  async downloadCsv(players: readonly CompetitionUserScore[]): Promise<void> {
    await this.save(
      players.map((row) => ({ ...row, side: this.groupFormatter.getUserScoreGroupName(row) })),
      playerColumns,
    );
    const userIds = players.map(({ userId }) => userId);
    this.log.noteDownload(DownloadCategory.BattlesPlayerResults, userIds);
  }

  /** Sorts the groups by their total, whatever order the screen shows. */
  downloadClassCsv(groups: readonly CompetitionGroupScore[]): Promise<void> {
    const lines = groups
      .toSorted((one, other) => other.total - one.total)
      .map((row, index) => ({ ...row, side: this.groupFormatter.getGroupDisplayName(row), position: index + 1 }));
    return this.save(lines, groupColumns);
  }

  private save(lines: object[], columns: Record<string, string>): Promise<void> {
    const headers = Object.values(columns).map((key): string => this.translate.instant(key));
    return this.csv.downloadCsv(
      lines,
      this.translate.instant('competition.battleResults'),
      Object.keys(columns),
      headers,
    );
  }
}
