/*
 * Asks a question, with an optional picture above it, and closes with the answer. The dialog's
 * data sets the texts and also the look: the colour of the title bar, the warning style of the
 * confirming button and whether there is a cancel button. Nothing is computed in the class; the
 * template does all the choosing.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTextDirective } from '#app/kit/dialogs/frame/dialog-text.directive';
import { DialogToolbarComponent } from '#app/kit/dialogs/frame/dialog-toolbar.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import type { ConfirmDialogData } from './message-data';

/** Closes with true or false. Any other way out gives neither, and callers take that for "no". */
@Component({
  selector: 'qlv-confirm',
  imports: [
    DialogTextDirective,
    DialogToolbarComponent,
    MatButton,
    MatDialogClose,
    MatDialogTitle,
    ScrollAreaDirective,
    TranslatePipe,
  ],
  template: `
    <qlv-dialog-toolbar [redToolbar]="!!data.redToolbar">
      <h2 class="title" matDialogTitle>{{ data.title }}</h2>
    </qlv-dialog-toolbar>
    @if (data.imageUrl) {
      <img class="picture" [src]="data.imageUrl" alt="" />
    }
    <div class="body dialog-sm" qlvScrollArea qlvDialogText>
      @if (data.message) {
        <p class="question" [innerHTML]="data.message"></p>
      }
    </div>
    <div class="actions">
      @if (!data.hideCancel) {
        <button matButton type="button" [matDialogClose]="false">{{ 'COMMON.cancel' | translate }}</button>
      }
      <button
        matButton="filled"
        type="button"
        [class.warn-button]="data.warnAction"
        [attr.data-intercom-target]="data.confirmIntercomAtt || null"
        [matDialogClose]="true"
      >
        {{ data.action || ('COMMON.yes' | translate) }}
      </button>
    </div>
  `,
  styleUrl: './message.scss',
  styles: `
    .picture {
      display: block;
      inline-size: 100%;
    }
    .question {
      white-space: pre-wrap;
    }
  `,
})
export class ConfirmComponent {
  /**
   * With `hideCancel` the row of buttons holds only the confirming one, so false can't come from
   * there. `panelClass` is not read here, as it concerns the dialog's container, which the opener
   * sets up. A null for the `data-intercom-target` attribute makes Angular leave it out.
   * `pre-wrap` keeps spaces as well as line breaks, so indentation inside `message` shows.
   */
  protected readonly data = inject<ConfirmDialogData>(MAT_DIALOG_DATA);
}
