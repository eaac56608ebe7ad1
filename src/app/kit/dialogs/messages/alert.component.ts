/*
 * Shows a title, one text and a single closing button in a Material dialog. The opener hands the
 * texts over as the dialog's data, and the template reads them straight from there. A message wins
 * over an error: with both set, only the message shows.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTextDirective } from '#app/kit/dialogs/frame/dialog-text.directive';
import { DialogToolbarComponent } from '#app/kit/dialogs/frame/dialog-toolbar.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import type { AlertDialogData } from './message-data';

@Component({
  selector: 'qlv-alert',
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
    <qlv-dialog-toolbar>
      <h2 class="title" matDialogTitle>{{ data.title }}</h2>
    </qlv-dialog-toolbar>
    <div class="body dialog-sm" qlvScrollArea qlvDialogText>
      @if (data.message) {
        <p [innerHTML]="data.message"></p>
      } @else if (data.error) {
        <h3>{{ data.error }}</h3>
      }
    </div>
    <div class="actions">
      <button matButton="filled" type="button" matDialogClose="">
        {{ data.action || ('COMMON.close' | translate) }}
      </button>
    </div>
  `,
  styleUrl: './message.scss',
})
export class AlertComponent {
  /**
   * The type is not checked at runtime. Material injects null when the opener passes no data, and
   * the template would then fail on `data.title`.
   */
  protected readonly data = inject<AlertDialogData>(MAT_DIALOG_DATA);
}
