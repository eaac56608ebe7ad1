/*
 * Lists challenges page by page and lets the user filter, tick, delete and download them. Control
 * runs through one signal, the query: paging and filtering only set it, and the resource then
 * fetches. The answer feeds the rows, and new rows empty the selection. Deleting works on the
 * ticked rows and then fetches the page again, whereas the download ignores the page and asks for
 * every row of the filter.
 */
import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { SortByPipe } from '#app/competitions/groups/sort-by.pipe';
import { DatePipe } from '#app/core/display/date.pipe';
import { NoticesService } from '#app/core/display/notices.service';
import { CsvExport } from '#app/core/platform/csv-export';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { DownloadCategory } from '#app/core/net/endpoints/log/log-categories';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { AppStore } from '#app/core/state/app.store';
import { isRegistered } from '#app/core/state/is-registered';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { keptValue } from '#app/kit/state/kept-value';
import { showChange } from '#app/kit/state/reload-after-change';
import { routePaths } from '#app/shell/routes/route-paths';
import { ManageQlvoVorlslamsDeleteDialogComponent } from './manage-qlvo-vorlslams-delete-dialog.component';
import { ManageQlvoVorlslamsFilterDialogComponent } from './manage-qlvo-vorlslams-filter-dialog.component';
import { type VorlslamFilter, type VorlslamRow, VorlslamsApi } from './vorlslams.api';

/**
 * Builds one player's columns by joining the field's prefix to each suffix: 'challenger' gives
 * challengerId with the header "Challenger Id". The order of the keys is the order of the columns
 * in the file.
 */
const playerColumns = (field: string, header: string) => ({
  [`${field}Id`]: `${header} Id`,
  [`${field}FirstName`]: `${header} First Name`,
  [`${field}LastName`]: `${header} Last Name`,
  [`${field}Maths`]: `${header} Maths Class`,
  [`${field}Pastoral`]: `${header} Pastoral Class`,
  [`${field}Yeargroup`]: `${header} Year Group`,
  [`${field}Score`]: `${header} Score`,
});
/** The header of each column in the downloaded file, by the field that it shows. They are always English. */
const csvColumns = {
  ...playerColumns('challenger', 'Challenger'),
  ...playerColumns('challengee', 'Challengee'),
  status: 'Status',
  date: 'Date Issued',
};

/** The page on which teachers look through the challenges between their pupils, delete them and download them. */
@Component({
  selector: 'qlv-vorlslam-challenges',
  imports: [
    DatePipe,
    DvButtonComponent,
    DvIconComponent,
    MatCheckbox,
    MatSortModule,
    MatTableModule,
    PaginatorComponent,
    RouterLink,
    SortByPipe,
    TableComponent,
    TranslatePipe,
  ],
  templateUrl: './vorlslam-challenges.component.html',
  styles: `
    .intro {
      flex: 1 1 280px;
    }
    td.mat-column-dateCreated {
      white-space: nowrap;
    }
    .mat-column-select {
      inline-size: 56px;
    }
  `,
  host: { class: 'stack' },
})
export class VorlslamChallengesComponent {
  private readonly api = inject(VorlslamsApi);
  private readonly csv = inject(CsvExport);
  private readonly dialogs = inject(DialogService);
  private readonly log = inject(LogApi);
  private readonly notices = inject(NoticesService);

  protected readonly settingsPath = routePaths.teacher.qlvo.onlineSettings;
  protected readonly hasSettings = isRegistered(inject(Router), this.settingsPath);
  protected readonly players = [
    {
      name: 'challengerName',
      nameHeader: 'vorlslamChallenges.challenger',
      score: 'challengerScore',
      scoreHeader: 'vorlslamChallenges.challengerScore',
    },
    {
      name: 'challengeeName',
      nameHeader: 'vorlslamChallenges.recipient',
      score: 'challengeeScore',
      scoreHeader: 'vorlslamChallenges.recipientScore',
    },
  ];
  /**
   * The order here is the order in the table. With the two players it becomes select,
   * challengerName, challengerScore, challengeeName, challengeeScore, status, dateCreated.
   */
  protected readonly displayedColumns = [
    'select',
    ...this.players.flatMap(({ name, score }) => [name, score]),
    'status',
    'dateCreated',
  ];

  /**
   * Filter and page are kept together, so that a request never pairs a new filter with a page of
   * the old one. Pages count from 1.
   */
  private readonly query = signal<{ filter: VorlslamFilter; page: number }>({
    filter: { mathsBands: [], pastoralBands: [], yeargroup: null, status: 'any' },
    page: 1,
  });
  /** True until the user has been told that the list is filtered. */
  private isFilterNew = false;
  /**
   * The year group is compared with null because 0 is a year group too and must count as a filter.
   */
  protected readonly isFiltered = computed(() => {
    const { mathsBands, pastoralBands, yeargroup, status } = this.query().filter;
    return !!mathsBands.length || !!pastoralBands.length || yeargroup !== null || status !== 'any';
  });
  /**
   * Every set or update of the query makes a new object, so choosing the same filter again also
   * fetches again.
   */
  protected readonly answer = resource({
    params: this.query,
    loader: async ({ params, abortSignal }) => {
      try {
        const page = await this.api.page(params.filter, params.page);
        // A newer query aborts this load, but the call itself runs on, as it isn't given the
        // signal. The flag then stays true, and the load that replaces this one shows the notice.
        if (this.isFilterNew && !abortSignal.aborted) {
          this.isFilterNew = false;
          void this.notices.success({ key: 'vorlslamChallenges.filtered' });
        }
        return page;
      } catch (error) {
        // Only the latest request reports its failure. The error is thrown again so that the
        // resource takes on its error state.
        if (!abortSignal.aborted) this.tell(error, 'vorlslamChallenges.notFetched');
        throw error;
      }
    },
  });
  protected readonly shown = keptValue(this.answer);
  protected readonly rows = computed(() => this.shown()?.items ?? []);
  /**
   * New rows clear the ticks, so that no challenge can be deleted that is no longer in the list.
   */
  protected readonly selected = linkedSignal<VorlslamRow[], readonly VorlslamRow[]>({
    source: this.rows,
    computation: () => [],
  });
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  /**
   * Without a direction every row gets null, which ranks none before another. The cast relies on
   * sortable columns being named after fields of the row.
   */
  protected readonly sortValue = computed(() => {
    const { active, direction } = this.sort();
    return (row: VorlslamRow) => (direction ? row[active as keyof VorlslamRow] : null);
  });

  protected readonly remove = action(async () => {
    // The ids are taken before the question is asked, so exactly the number shown in it is
    // deleted, even if the ticks change meanwhile.
    const ids = this.selected().map(({ id }) => id);
    const question = this.dialogs.open(ManageQlvoVorlslamsDeleteDialogComponent, { data: ids.length, width: '400px' });
    // The default covers a dialog that completes without a value. Anything but true ends here,
    // before the service is called.
    if ((await firstValueFrom(question.afterClosed(), { defaultValue: false })) !== true) return;
    // Set only after the answer, so that the page doesn't count as loading while the question is
    // open.
    this.deleting.set(true);
    try {
      await this.api.delete(ids);
      // The page comes from the shown answer, since the API may have given an earlier one than the
      // query names. With 51 challenges, page 3 holds one; once it is deleted, 50 remain, and
      // asking for page 3 gives page 2.
      const [{ filter }, page] = [this.query(), this.shown()?.meta.currentPage ?? 1];
      await showChange(this.answer, () => this.api.page(filter, page));
      void this.notices.success({ key: 'vorlslamChallenges.deleted' });
    } catch (error) {
      this.tell(error, 'vorlslamChallenges.notDeleted');
    } finally {
      this.deleting.set(false);
    }
  });
  private readonly deleting = signal(false);

  protected readonly downloadCsv = action(async () => {
    const rows = await this.api.all(this.query().filter);
    // Both lists come from the same object, so each header stays with its field.
    await this.csv.downloadCsv(rows, 'Vorlslam_Challenges.csv', Object.keys(csvColumns), Object.values(csvColumns));
    // A player in several challenges is noted once: the pairs 1 and 2, 1 and 3 give 1, 2, 3. This
    // follows the download, so a failed one isn't logged.
    const players = new Set(rows.flatMap(({ challengerId, challengeeId }) => [challengerId, challengeeId]));
    this.log.noteDownload(DownloadCategory.VorlslamHistory, [...players]);
  });

  protected readonly loading = computed(() => this.answer.isLoading() || this.deleting() || this.downloadCsv.busy());

  constructor() {
    inject(AppStore).fullHeight = false;
  }

  protected pageChanged(page: number): void {
    this.query.update(({ filter }) => ({ filter, page }));
  }

  protected rowTicked(row: VorlslamRow, ticked: boolean): void {
    // Rows are compared as objects, which works because the ticks never outlive the rows they came
    // from. A new array is needed for the signal to notice the change.
    this.selected.update((rows) => (ticked ? [...rows, row] : rows.filter((other) => other !== row)));
  }

  protected filter(): void {
    this.dialogs
      .open(ManageQlvoVorlslamsFilterDialogComponent, { data: this.query().filter, width: '440px' })
      .afterClosed()
      .subscribe((filter?: VorlslamFilter) => {
        // A dismissed dialog leaves the query alone. A submitted filter without restrictions is
        // still an object, so it passes and shows the whole list again.
        if (!filter) return;
        this.isFilterNew = true;
        this.query.set({ filter, page: 1 });
      });
  }

  /**
   * The key serves both as the label in the console and as the translated message.
   */
  private tell(error: unknown, key: string): void {
    console.warn(key, errorToText(error));
    void this.notices.failure(error, { title: { key: 'COMMON.error' }, message: { key } });
  }
}
