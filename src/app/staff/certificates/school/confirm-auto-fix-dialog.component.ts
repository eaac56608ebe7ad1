/*
 * Puts a yes-or-no question before a batch repair, using two counts that the opener passes in as
 * dialog data. It repairs nothing itself: the buttons close the dialog with true or false, and the
 * opener acts on that. Angular Material gives undefined if a dialog is dismissed in another way,
 * so only true may be taken as consent.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/**
 * Both counts refer to the same ticked pupils, so the second can't sensibly exceed the first. If
 * they differ, the template adds a note: 5 chosen and 3 repairable shows it, 3 and 3 doesn't.
 */
export interface ConfirmAutoFixData {
  selectedCount: number;
  autoFixableCount: number;
}

/**
 * Asks whether to repair the chosen pupils. It closes with true if so. The steps stand here twice: in the question, and
 * below the number of pupils who can be repaired.
 */
@Component({
  selector: 'qlv-confirm-auto-fix-dialog',
  imports: [DialogComponent, DvIconComponent, MatButton, MatDialogClose, MatDialogTitle, TranslatePipe],
  template: `
    <qlv-dialog [diagToolbar]="false" [hideHoveringExit]="true">
      <div class="stack">
        <div class="head">
          <dv-icon class="warning" fontIcon="warning" [size]="48" />
          <h2 matDialogTitle>{{ 'ADMIN.recalcOrg.confirmTitle' | translate: { count: data.selectedCount } }}</h2>
        </div>
        <div>
          <p>{{ 'ADMIN.recalcOrg.confirmIntro' | translate }}</p>
          @for (step of steps; track step) {
            <p>• {{ step | translate }}</p>
          }
          <br />
          <p>{{ 'ADMIN.recalcOrg.confirmUndone' | translate }}</p>
        </div>
        <div class="box">
          <strong>{{ 'ADMIN.recalcOrg.confirmFixable' | translate: { count: data.autoFixableCount } }}</strong>
          <ul>
            @for (step of steps; track step) {
              <li>{{ step | translate }}</li>
            }
          </ul>
        </div>
        @if (data.selectedCount !== data.autoFixableCount) {
          <p>
            {{
              'ADMIN.recalcOrg.confirmNote'
                | translate: { selected: data.selectedCount, fixable: data.autoFixableCount }
            }}
          </p>
        }
      </div>
      <ng-container actions>
        <button matButton type="button" [matDialogClose]="false">{{ 'ADMIN.recalcOrg.cancel' | translate }}</button>
        <button matButton="filled" type="button" [matDialogClose]="true">
          {{ 'ADMIN.recalcOrg.proceed' | translate }}
        </button>
      </ng-container>
    </qlv-dialog>
  `,
  styleUrl: './auto-fix-dialog.scss',
})
export class ConfirmAutoFixDialogComponent {
  /**
   * Read once on creation, so ticks that change behind the open dialog don't alter the numbers.
   */
  protected readonly data = inject<ConfirmAutoFixData>(MAT_DIALOG_DATA);
  /**
   * Translation keys, not texts. The template also tracks the entries by these keys, so each must
   * be listed once.
   */
  protected readonly steps = [
    'ADMIN.recalcOrg.fixDuplicates',
    'ADMIN.recalcOrg.fixMissing',
    'ADMIN.recalcOrg.fixThresholds',
  ];
}
