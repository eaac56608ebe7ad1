/*
 * Shows a school's summary, its controls and, on request, a table of its pupils. `orgSummary`
 * decides whether the data comes from the page or from a request, and the fields below merely hand
 * its signals to the template. Choosing a flag or asking for all pupils sets two signals, from
 * which the list is computed. Until one of them is set, no table is drawn.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
} from '@angular/core';
import type { OrgWellbeingSummary } from '#app/core/net/endpoints/staff/wellbeing-records';
import { counted } from '#app/staff/shown/counted';
import { LoadStatusComponent } from '#app/staff/wellbeing/pieces/load-status.component';
import { orgSummary } from '#app/staff/wellbeing/pieces/org-summary';
import { WindowToggleComponent } from '#app/staff/wellbeing/pieces/window-toggle.component';
import { AdminOrgControlsComponent } from './admin-org-controls.component';
import { flagColumns, type PupilFlagFilter } from './pupil-flags';
import { PupilUsageTableComponent } from './pupil-usage-table.component';
import { SummaryFiguresComponent } from './summary-figures.component';

/** Shows how much the pupils of a school play, and who plays strikingly much. */
@Component({
  selector: 'qlv-admin-org-wellbeing',
  imports: [
    AdminOrgControlsComponent,
    LoadStatusComponent,
    PupilUsageTableComponent,
    SummaryFiguresComponent,
    WindowToggleComponent,
  ],
  template: `
    @let summary = data();
    <div class="page-head">
      <h3>
        School summary
        @if (summary) {
          <small class="text-dim">{{ summary.scope.name }} ({{ counted(summary.scope.pupilCount, 'pupil') }})</small>
        }
      </h3>
      @if (summary && !embedded()) {
        <qlv-window-toggle [(windowDays)]="windowDays" />
      }
    </div>
    <qlv-admin-org-controls [orgId]="orgId()" />
    <qlv-load-status
      [waiting]="loading() && 'Loading school wellbeing data…'"
      [error]="failed() && 'Failed to load school wellbeing data (unknown org?)'"
      (retried)="load()"
    />
    @if (summary && !loading()) {
      <qlv-summary-figures [summary]="summary" [activeFlag]="activeFlag()" (flagged)="setActiveFlag($event)" />
      <div #table class="pupils" aria-live="polite">
        @if (summary.perPupil && (activeFlag() || showAll())) {
          <qlv-pupil-usage-table [pupils]="sortedFilteredPupils()" [all]="showAll()" (allWanted)="showAllPupils()" />
        }
      </div>
    }
  `,
  styles: `
    .pupils {
      scroll-margin-block-start: calc(var(--toolbar-height) + var(--space-4));
    }
  `,
  host: { class: 'stack' },
})
export class AdminOrgWellbeingComponent {
  /**
   * `afterNextRender` is called in event handlers, outside an injection context, and so needs the
   * injector passed to it.
   */
  private readonly injector = inject(Injector);

  readonly orgId = input<number | null>();
  /**
   * A summary that the page around this one has loaded. Then nothing is loaded here, and the page chooses the period.
   */
  readonly initialData = input<OrgWellbeingSummary | null>();

  /**
   * Must stand below the two inputs, because fields are initialised in order and this one takes
   * both. It also has to run during construction, since `orgSummary` calls `inject`.
   */
  private readonly summary = orgSummary('school', this.orgId, this.initialData);
  /**
   * The toggle writes to this signal. If no summary was passed in, the new period leads to a new
   * request.
   */
  protected readonly windowDays = this.summary.windowDays;
  protected readonly embedded = this.summary.embedded;
  protected readonly data = this.summary.data;
  protected readonly loading = this.summary.loading;
  protected readonly failed = this.summary.failed;
  protected readonly load = this.summary.load;
  protected readonly counted = counted;

  /**
   * This and `showAll` outlast a change of period, so the same choice is applied to the new
   * summary.
   */
  protected readonly activeFlag = signal<PupilFlagFilter | null>(null);
  protected readonly showAll = signal(false);
  /** The pupils to list, the highest figure first: either all, or those to whom the chosen flag applies. */
  protected readonly sortedFilteredPupils = computed(() => {
    // With no flag chosen, the pupils are ordered by the column for `heavyTotal`. With all pupils
    // shown, a flag chosen earlier still sets the order.
    const column = flagColumns[this.activeFlag() ?? 'heavyTotal'];
    // A figure that is missing counts as 0, so it fails the filter and is sorted to the end.
    const figure = (pupil: object) => Number(Reflect.get(pupil, column) ?? 0);
    // `filter` returns a new array, so the sorting leaves the loaded summary untouched. Figures of
    // 0, 5 and 2 give 5, 2 under a flag and 5, 2, 0 when all are shown.
    return (this.data()?.perPupil ?? [])
      .filter((pupil) => this.showAll() || (this.activeFlag() && figure(pupil) > 0))
      .sort((one, other) => figure(other) - figure(one));
  });
  /**
   * Undefined while the summary is absent or loading, because the element is inside that
   * condition.
   */
  private readonly table = viewChild<ElementRef<HTMLElement>>('table');

  /**
   * `showAll` has to be cleared, or the filter would go on letting all pupils through.
   */
  protected setActiveFlag(flag: PupilFlagFilter): void {
    this.activeFlag.set(flag);
    this.showAll.set(false);
    this.scrollToTable();
  }

  /**
   * Leaves the flag as it is, so that the longer list keeps its order.
   */
  protected showAllPupils(): void {
    this.showAll.set(true);
    this.scrollToTable();
  }

  /**
   * Waits for the next rendering, because the signals have only just been set and the table may
   * not be in the page yet.
   */
  private scrollToTable(): void {
    afterNextRender(() => this.table()?.nativeElement.scrollIntoView({ behavior: 'smooth' }), {
      injector: this.injector,
    });
  }
}
