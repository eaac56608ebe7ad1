/*
 * Turns chosen pupils into a CSV download whose columns and headers depend on the product asked
 * for. The pupils' rows are loaded first; unless the product is `qlvo`, progress reports of the
 * sibling product follow and are joined to the rows by pupil id. Raw values then become words in
 * the language of the interface. The columns come from the fields of the first row but the headers
 * from a fixed list, so both must keep the same order and length.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { type ProductChoice, UserApi } from '#app/core/net/endpoints/account/user.api';
import { CwStatsApi, type StoryReport } from '#app/core/net/endpoints/cogwick/cw-stats.api';
import { CsvExport, type CsvCell } from '#app/core/platform/csv-export';
import { AppStore } from '#app/core/state/app.store';
import type { PupilRecord } from './pupil-record';
import { camelCase } from './user-names';

type ExportRow = Record<string, CsvCell>;

/** How imported data write the year groups, by the number of the group. */
export const yearSpellings: readonly (readonly string[])[] = Array.from({ length: 13 }, (_, year) => {
  if (year === 0) return ['reception', 'r', 'year r', 'pre year', '0', 'year 0', 'yr0', 'yr 0'];
  // The last group is for all who are older.
  if (year === 12) return ['year 13', '13', 'yr 13', 'year 12', '12', 'yr 12'];
  // Spellings are in lower case, since the lookup lowers its input before comparing. Group 3 gives
  // "year 3", "3", "yr 3" and "yr3".
  return [`year ${year}`, String(year), `yr ${year}`, `yr${year}`];
});

/** Headers of the columns about the pupil, with which every export begins. */
const aboutPupil = [
  'firstName',
  'lastName',
  'username',
  'password',
  'mathsClass',
  'pastoralClass',
  'yeargroup',
  'yourUniqueId',
  'gender',
  'dob',
];
/** Fields and headers of the columns about the sibling product. */
const aboutSibling = ['botName', 'currentStage', 'currentLevel'];
const timeFormat = 'DD/MM/YYYY HH:mm';

/**
 * Saves pupils as a spreadsheet. Its columns are those of the import, so that the file can be imported again. No screen
 * uses it yet.
 */
@Service()
export class UserExportService {
  private readonly store = inject(AppStore);
  private readonly userApi = inject(UserApi);
  private readonly cwStatsApi = inject(CwStatsApi);
  private readonly csv = inject(CsvExport);
  private readonly translate = inject(TranslateService);

  async exportUsers(
    users: readonly PupilRecord[],
    service: ProductChoice,
    yearNames: readonly string[],
  ): Promise<void> {
    const ids = users.map((user) => Number(user.id));
    const rows = (await this.userApi.usersDataCsv(ids, service)) as ExportRow[] | null;
    // Without rows there is no first row to take the columns from, so no file is made.
    if (!rows?.length) return;
    const reports = service === 'qlvo' ? [] : await this.storyReports(ids);
    // Only a missing list stops the export. An empty one passes, and the rows then go out without
    // sibling figures.
    if (!reports) return;
    const columns = columnsOf(rows[0], service);
    const finished = rows.map((row) => {
      // Both ids are made numbers because the report may hold its id as text: "1" has to match 1.
      const report = reports.find((report) => Number(report.player.dranvel_id) === Number(row['id']));
      // The sibling's fields are spread last, so in a `cogwick` export its `lastseen` replaces the
      // one of the row. A pupil without a report keeps the row's values.
      return { ...this.inWords(row, service, yearNames), ...(report && this.fromSibling(report, service)) };
    });
    await this.csv.downloadCsv(finished, this.title(users, service), columns, this.headers(service));
  }

  private title(users: readonly PupilRecord[], service: ProductChoice): string {
    const own = this.store.isMerrowin ? 'MRW' : 'QLVO';
    const name = {
      qlvo: own,
      cogwick: 'Cogwick',
      both: this.text('qlvManageExportUsers.bothServices', { service: own }),
    }[service];
    // The pupil's name appears in the title only when exactly one pupil is exported.
    if (users.length !== 1) return this.text('qlvManageExportUsers.serviceDataExport', { service: name });
    const [{ first_name: firstName, last_name: lastName }] = users;
    return this.text('qlvManageExportUsers.serviceDataExportName', { service: name, firstName, lastName });
  }

  private headers(service: ProductChoice): string[] {
    const figures = this.store.isMerrowin
      ? ['starSpeed', 'starStatus', 'playerName']
      : ['vorlSpeed', 'vorlStatus', 'vorlName'];
    const rest = {
      qlvo: [...figures, 'ourUniqueId', 'lastSeen'],
      cogwick: ['ourUniqueId', 'lastSeen', ...aboutSibling],
      both: [...figures, 'ourUniqueId', 'qlvoLastSeen', 'cogwickLastSeen', ...aboutSibling],
    }[service];
    // Headers are matched to columns by position alone. A key added or moved here needs the same
    // change in the fields of the rows or in `columnsOf`.
    return [...aboutPupil, ...rest, 'loginPinNumber'].map((key) => this.text(`qlvManageExportUsers.${key}`));
  }

  private inWords(row: ExportRow, service: ProductChoice, yearNames: readonly string[]): ExportRow {
    // The changes go into a copy, so the loaded row stays as it was.
    const words = { ...row };
    const { lastseen, yeargroup, gender, vorlspeed, vorlstatus } = row;
    if (lastseen && service !== 'cogwick') {
      words['lastseen'] = CsvExport.excelText(DateFactory.unix(Number(lastseen)).format(timeFormat));
    }
    // The index found is the number of the group, so `yearNames` must be in the order of
    // `yearSpellings`. "Yr 3" is found at 3 and becomes `yearNames[3]`; an unknown spelling such
    // as "Infants" gives -1 and stays as it is. Reception is 0, hence the test for `>= 0`.
    const year = yearSpellings.findIndex((spellings) => spellings.includes(String(yeargroup).toLowerCase()));
    if (year >= 0) words['yeargroup'] = yearNames[year];
    if (gender) words['gender'] = this.genderName(String(gender));
    if (vorlspeed === 'none') words['vorlspeed'] = this.text('qlvManageExportUsers.none');
    if (vorlstatus) words['vorlstatus'] = this.text('COMMON.speedStatuses', { status: camelCase(String(vorlstatus)) });
    return words;
  }

  private genderName(gender: string): string {
    const keys: Record<string, string> = { m: 'GENDER.m', f: 'GENDER.f', n: 'assignGenderDialog.nonBinary' };
    // Only the first letter counts, so "Female" is read as "f". The text must not be empty, which
    // the caller checks; a letter without a key leaves the text unchanged.
    const key = keys[gender[0].toLowerCase()];
    return key ? this.text(key) : gender;
  }

  private fromSibling(report: StoryReport, service: ProductChoice): ExportRow {
    if (!report.last_play_date) return {};
    // With `both`, the row's own `lastseen` is kept for the first product, so the sibling's time
    // needs a column of its own.
    return {
      [service === 'both' ? 'lastseenNb' : 'lastseen']: CsvExport.excelText(
        DateFactory.new(report.last_play_date).format(timeFormat),
      ),
      botName: report.player.player_name,
      currentStage: report.recent_stage?.name,
      currentLevel: report.recent_level?.order,
    };
  }

  /**
   * Loads the pupils' progress in the sibling product. Gives undefined when that can't be had; then nothing is
   * exported.
   */
  private async storyReports(ids: readonly number[]): Promise<StoryReport[] | undefined> {
    const reply = await this.cwStatsApi.storyModeIndividualReports({ playerIds: ids, includeChallenge: true });
    return reply?.storyModeIndividualReports;
  }

  private text(key: string, params?: object): string {
    return this.translate.instant(key, params);
  }
}

/** The columns of the export. The PIN stays last; the columns of the sibling product stand before it. */
function columnsOf(row: ExportRow, service: ProductChoice): string[] {
  const fields = Object.keys(row);
  const added = service === 'qlvo' ? [] : [...(service === 'both' ? ['lastseenNb'] : []), ...aboutSibling];
  // Fields that the row already has are not added twice. With `both`, fields ending in `lastseen`,
  // `pin` become `lastseen`, `lastseenNb`, `botName`, `currentStage`, `currentLevel`, `pin`. This
  // relies on the PIN being the last field of the row.
  return [...fields.slice(0, -1), ...added.filter((field) => !(field in row)), ...fields.slice(-1)];
}
