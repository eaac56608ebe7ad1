/*
 * Shows a trust's summary and a table of its schools, each with a link to its own summary. The
 * data comes through `orgSummary`, either from the page or by a request for the chosen period. The
 * table's columns are built from one list of keys and titles. A plain click on a school changes
 * the query parameters through the router and tells the parent, while other clicks follow the
 * link's address.
 */
import { Component, inject, input, output } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { ActivatedRoute, Router } from '@angular/router';
import type { OrgWellbeingSummary, TrustSchoolRow } from '#app/core/net/endpoints/staff/wellbeing-records';
import { TableComponent } from '#app/kit/tables/table.component';
import { counted } from '#app/staff/shown/counted';
import { LoadStatusComponent } from '#app/staff/wellbeing/pieces/load-status.component';
import { orgSummary } from '#app/staff/wellbeing/pieces/org-summary';
import { WindowToggleComponent } from '#app/staff/wellbeing/pieces/window-toggle.component';
import { SummaryFiguresComponent } from './summary-figures.component';

/** Shows how much the pupils of a trust play, and which of its schools play most. */
@Component({
  selector: 'qlv-admin-trust-wellbeing',
  imports: [LoadStatusComponent, MatTableModule, SummaryFiguresComponent, TableComponent, WindowToggleComponent],
  template: `
    @let summary = data();
    <div class="page-head">
      <h3>
        Trust summary
        @if (summary) {
          <small class="text-dim"
            >{{ summary.scope.name }} ({{ counted(summary.scope.schoolCount ?? 0, 'school') }},
            {{ counted(summary.scope.pupilCount, 'pupil') }})</small
          >
        }
      </h3>
      @if (summary && !embedded()) {
        <qlv-window-toggle [(windowDays)]="windowDays" />
      }
    </div>
    <qlv-load-status
      [waiting]="loading() && 'Loading trust wellbeing data…'"
      [error]="failed() && 'Failed to load trust wellbeing data (unknown org?)'"
      (retried)="load()"
    />
    @if (summary && !loading()) {
      <qlv-summary-figures [summary]="summary" />
      <qlv-table title="School league table" [margin]="false">
        <table mat-table [dataSource]="summary.schools ?? []" [trackBy]="byId" aria-label="School league table">
          <ng-container matColumnDef="name">
            <th *matHeaderCellDef mat-header-cell>School</th>
            <td *matCellDef="let school" mat-cell>
              <a class="dv-text-link" [href]="addressOf(school.orgId)" (click)="onSchoolClick($event, school.orgId)">{{
                school.name
              }}</a>
            </td>
          </ng-container>
          @for (column of figures; track column.key) {
            <ng-container [matColumnDef]="column.key">
              <th *matHeaderCellDef mat-header-cell class="numeric">{{ column.title }}</th>
              <td *matCellDef="let school" mat-cell class="numeric">{{ school[column.key] }}</td>
            </ng-container>
          }
          <tr *matHeaderRowDef="columns" mat-header-row></tr>
          <tr *matRowDef="let row; columns: columns" mat-row></tr>
        </table>
      </qlv-table>
    }
  `,
  host: { class: 'stack' },
})
export class AdminTrustWellbeingComponent {
  private readonly router = inject(Router);
  /**
   * Navigation is relative to this route, so the path stays as it is.
   */
  private readonly route = inject(ActivatedRoute);

  readonly orgId = input<number | null>();
  /**
   * A summary that the page around this one has loaded. Then nothing is loaded here, and the page chooses the period.
   */
  readonly initialData = input<OrgWellbeingSummary | null>();

  /** Id of a school whose link was pressed. The address names it as well, or will in a moment. */
  readonly schoolOpened = output<number>();

  /**
   * Comes after the inputs it takes, as fields are initialised in order. A summary of a school is
   * treated as no data here, because its kind isn't `trust`.
   */
  private readonly summary = orgSummary('trust', this.orgId, this.initialData);
  /**
   * Writable, for the toggle is bound to it in both directions. The toggle is hidden when the page
   * supplies the summary.
   */
  protected readonly windowDays = this.summary.windowDays;
  protected readonly embedded = this.summary.embedded;
  protected readonly data = this.summary.data;
  protected readonly loading = this.summary.loading;
  protected readonly failed = this.summary.failed;
  protected readonly load = this.summary.load;
  protected readonly counted = counted;

  /**
   * Each key serves twice: as the name of a column and as the property read from a school's row.
   * It must therefore match a field of the row exactly, or the cells stay empty.
   */
  protected readonly figures = [
    { key: 'pupils', title: 'Pupils' },
    { key: 'medianMinsPerWeek', title: 'Median mins/week' },
    { key: 'heavyUsagePupils', title: 'Heavy-usage pupils' },
  ];
  /**
   * Sets the order of the columns, the name first. Each entry needs a column definition in the
   * template, or the table throws an error; deriving the list from `figures` keeps the two in
   * step.
   */
  protected readonly columns = ['name', ...this.figures.map(({ key }) => key)];
  /**
   * Lets the table reuse the row of a school when a new summary arrives, instead of drawing it
   * again.
   */
  protected readonly byId = (_: number, { orgId }: TrustSchoolRow) => orgId;
  /**
   * The parameters `t` and `o` must be the same as those set in `onSchoolClick`, so that a new tab
   * and a plain click lead to the same school.
   */
  protected readonly addressOf = (orgId: number) => `/admin/tools?t=digital-wellbeing&o=${orgId}`;

  /**
   * Opens the school on this page. Clicks with another button or a key held are left to the browser, for example to
   * open a new tab.
   */
  protected onSchoolClick(event: MouseEvent, orgId: number): void {
    const { defaultPrevented, button, metaKey, ctrlKey, shiftKey, altKey } = event;
    // Button 0 is the main one. Leaving here before `preventDefault` keeps the browser's own
    // handling of the link, and then nothing is emitted either.
    if (defaultPrevented || button !== 0 || metaKey || ctrlKey || shiftKey || altKey) return;
    // Without this the browser would follow the link too and load the whole page anew.
    event.preventDefault();
    // An empty list of commands changes only the query. Merging keeps the other parameters: for
    // school 12, `o` becomes 12 and `t` is set, while the rest stay.
    void this.router.navigate([], {
      relativeTo: this.route,
      queryParams: { t: 'digital-wellbeing', o: orgId },
      queryParamsHandling: 'merge',
    });
    // Emitted without waiting for the navigation, so a listener should use the id it receives and
    // not read it from the address.
    this.schoolOpened.emit(orgId);
  }
}
