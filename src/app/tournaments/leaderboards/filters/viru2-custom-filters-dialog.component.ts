/*
 * Lets the viewer try out filters on a draft before they count. The draft starts as the settings
 * handed in by the opener, is replaced by each change that the filter list tells, and goes back to
 * the opener only as the result of the button "Filter". After a cancel the draft is lost, and the
 * opener has to take a result without settings as no change.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import type { LeaderboardNameSettings } from '#app/core/net/endpoints/tournament/viru2-records';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { Viru2LeaderboardFilter } from '#app/tournaments/data/leaderboard-records';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';
import { Viru2LeaderboardCustomFiltersComponent } from './viru2-leaderboard-custom-filters.component';

/**
 * The opener reads these values once, when it opens the dialog. Later changes to its own inputs
 * don't reach an open dialog.
 */
export interface CustomFiltersDialogData {
  viru: ViruEvent;
  /**
   * Decides which filters survive a change, since settings that this kind doesn't have are
   * dropped.
   */
  activeLeaderboard: Viru2LeaderboardKind;
  settings: Viru2LeaderboardFilter;
  names: LeaderboardNameSettings;
  isUkSchool: boolean;
}

/** Shows the filters on a small screen. Closes with the chosen settings, or with nothing. */
@Component({
  selector: 'qlv-viru2-custom-filters-dialog',
  imports: [
    DialogComponent,
    DvIconComponent,
    MatButton,
    MatDialogClose,
    TranslatePipe,
    Viru2LeaderboardCustomFiltersComponent,
  ],
  template: `
    <qlv-dialog matIcon="sort" [title]="'viruBoards.customFilters' | translate">
      <qlv-viru2-leaderboard-custom-filters
        [viru]="data.viru"
        [activeLeaderboard]="data.activeLeaderboard"
        [leaderboardSettings]="settings()"
        [names]="data.names"
        [isUkSchool]="data.isUkSchool"
        (settingsChanged)="settings.set($event)"
      />
      <ng-container actions>
        <button matButton type="button" matDialogClose>{{ 'COMMON.cancel' | translate }}</button>
        <button matButton="filled" type="button" [matDialogClose]="settings()">
          <dv-icon matButtonIcon fontIcon="sort" />
          {{ 'viruBoards.filter' | translate }}
        </button>
      </ng-container>
    </qlv-dialog>
  `,
})
export class Viru2CustomFiltersDialogComponent {
  protected readonly data = inject<CustomFiltersDialogData>(MAT_DIALOG_DATA);
  /**
   * Has to stand below data, because fields are set up in the order of the class. Each change puts
   * a new object here, so the opener's own settings stay as they were.
   */
  protected readonly settings = signal(this.data.settings);
}
