import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

export interface AutoscheduleConfirmData {
  title: string;
  /** The question as markup. Line breaks in it are shown. */
  content: string;
  /** The text of the button that agrees, or its key. By default it is "Yes". */
  action?: string;
  /** The greatest width of the text, in pixels. */
  width: number;
}

/** Asks a question of any kind, not only about the automatic tables. Closes with true if the user agrees. */
@Component({
  selector: 'qlv-autoschedule-confirm',
  imports: [DialogComponent, MatButton, MatDialogClose, TranslatePipe],
  template: `
    <qlv-dialog [title]="data.title">
      <p [style.max-inline-size.px]="data.width" [innerHTML]="data.content"></p>
      <ng-container actions>
        <button matButton type="button" [matDialogClose]="false">{{ 'COMMON.cancel' | translate }}</button>
        <button matButton="filled" type="button" [matDialogClose]="true">
          {{ data.action || 'COMMON.yes' | translate }}
        </button>
      </ng-container>
    </qlv-dialog>
  `,
  styles: `
    p {
      white-space: pre-line;
    }
  `,
})
export class AutoscheduleConfirmComponent {
  protected readonly data = inject<AutoscheduleConfirmData>(MAT_DIALOG_DATA);
}
