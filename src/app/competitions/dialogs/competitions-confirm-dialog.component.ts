/*
 * Shows a question with two buttons, built from translation keys that the opener hands over as
 * dialog data. Only the yes button closes with a value, which is true. The no button and the close
 * button of the frame both close without a result, so an opener can't tell them apart and has to
 * treat undefined as no.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { CompetitionsDialogComponent } from './competitions-dialog.component';

export interface CompetitionQuestion {
  titleKey: string;
  messageKey: string;
  /**
   * Fills the placeholders of the message only. The message is bound as HTML, so its translation
   * may hold markup; the title and the button texts are bound as plain text.
   */
  messageParams?: Record<string, unknown>;
  yesTextKey: string;
  noTextKey: string;
}

/** Asks a question. Closes with true for yes, and with nothing otherwise. */
@Component({
  selector: 'qlv-competitions-confirm-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-competitions-dialog [title]="data.titleKey | translate" [actions]="true">
      <p [innerHTML]="data.messageKey | translateHtml: data.messageParams"></p>
      <dv-button actions variant="secondary" [text]="data.noTextKey | translate" (onClick)="dialog.close()" />
      <dv-button actions [text]="data.yesTextKey | translate" (onClick)="dialog.close(true)" />
    </qlv-competitions-dialog>
  `,
})
export class CompetitionsConfirmDialogComponent {
  protected readonly data = inject<CompetitionQuestion>(MAT_DIALOG_DATA);
  /**
   * The result type is the literal true, so the compiler rejects closing with false.
   */
  protected readonly dialog = inject<MatDialogRef<CompetitionsConfirmDialogComponent, true>>(MatDialogRef);
}
