/*
 * Puts the breakdown of one gig into a dialog whose title names the gig; the breakdown loads the
 * answers itself, by the gig's id.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import type { StatsUser } from '#app/stats/user/stats-user';
import { GigResultsBreakdownComponent } from './gig-results-breakdown.component';

export interface GigBreakdownData {
  /**
   * `name` only fills the title, while `gameId` decides which answers are loaded.
   */
  gig: { name: string; gameId: number };
  /** The pupil who played the gig. */
  user: StatsUser;
}

@Component({
  selector: 'qlv-gig-dialog-results-breakdown',
  imports: [DialogComponent, GigResultsBreakdownComponent, TranslatePipe],
  template: `
    <qlv-dialog
      [title]="'autoScheduleResultsBreakdown.resultsBreakdownTitle' | translate: { gig: data.gig.name }"
      [padding]="false"
      [contentPadding]="false"
      [actions]="false"
    >
      <qlv-gig-results-breakdown [gig]="data.gig" [user]="data.user" />
    </qlv-dialog>
  `,
})
export class GigDialogResultsBreakdownComponent {
  /**
   * The type is not checked against what is passed on opening, so callers should declare their
   * data as `GigBreakdownData`.
   */
  protected readonly data = inject<GigBreakdownData>(MAT_DIALOG_DATA);
}
