/*
 * Shows one class as an expansion panel and fetches its pupils on demand. Opening the panel sets a
 * signal, the signal gives the resource its parameter, and the loaded pupils go to the scores
 * table. A press on a pupil's chart button comes back from that table as an event and opens a
 * dialog.
 */
import { Component, inject, input, resource, signal } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { type BaselinePupilRow, BaselineService } from '#app/game/stats/baseline.service';
import type { BaselineBand } from '#app/game/stats/game.api';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { KeepsPlaceDirective } from '#app/kit/presses/keeps-place.directive';
import { Loaded } from '#app/kit/state/loaded.component';
import { BaselineScoresTableComponent } from './baseline-scores-table.component';
import { BaselineUserChartDialogComponent } from './baseline-user-chart-dialog.component';

/** One class in the report of gigs. Its pupils are loaded when the panel first opens. */
@Component({
  selector: 'qlv-baseline-band-panel',
  imports: [BaselineScoresTableComponent, KeepsPlaceDirective, Loaded, MatExpansionModule],
  template: `
    <mat-expansion-panel (opened)="fetchUsers()">
      <mat-expansion-panel-header qlvKeepsPlace expandedHeight="48px">
        <mat-panel-title>{{ band().name }}</mat-panel-title>
      </mat-expansion-panel-header>
      <qlv-loaded>
        <ng-template let-students [of]="students">
          <qlv-baseline-scores-table
            [users]="students"
            [showDates]="showDates()"
            (viewUserChart)="viewUserChart($event)"
          />
        </ng-template>
      </qlv-loaded>
    </mat-expansion-panel>
  `,
  styles: `
    @media (width < 600px) {
      qlv-baseline-scores-table {
        display: block;
        margin-inline: calc(-1 * var(--space-4));
      }
    }
  `,
})
export class BaselineBandPanelComponent {
  private readonly baseline = inject(BaselineService);
  private readonly dialog = inject(DialogService);

  readonly band = input.required<BaselineBand>();
  readonly showDates = input(false);

  /**
   * Goes to true once and is not reset on closing, so opening the panel again reuses the pupils
   * already loaded.
   */
  private readonly everOpened = signal(false);
  protected readonly students = resource({
    // While params is undefined the resource stays idle and the loader doesn't run. After the
    // first opening, a band with another id triggers a new load.
    params: () => (this.everOpened() ? this.band().id : undefined),
    loader: ({ params }) => this.baseline.getBaselineStudentsInBand(params),
  });

  protected fetchUsers(): void {
    this.everOpened.set(true);
    // Setting the signal to true again changes nothing, so a failed load would stay failed.
    // Closing and opening the panel is therefore a way to retry.
    if (this.students.error()) this.students.reload();
  }

  protected viewUserChart(user: BaselinePupilRow): void {
    // The dialog reads the pupil from the user property of data, so the key must stay the same on
    // both sides.
    this.dialog.open(BaselineUserChartDialogComponent, { data: { user }, panelClass: 'custom-wide' });
  }
}
