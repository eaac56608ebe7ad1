/*
 * Shows a notice whose title bar, texts and styles are all set by the dialog's data. The texts can
 * be one message with markup, a list of plain paragraphs, or both in that order. One of two close
 * buttons is there, depending on whether the data has a label for it.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTextDirective } from '#app/kit/dialogs/frame/dialog-text.directive';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { NotificationData } from './message-data';

/**
 * With `closeBtnText` set to "OK", the cross in the bar goes and a button "OK" stands under the
 * texts; without it, only the cross shows. Keep the two conditions opposite, since with
 * `disableClose` neither Escape nor the backdrop offers another way out.
 */
@Component({
  selector: 'qlv-notification',
  imports: [DialogTextDirective, DvIconComponent, MatButton, MatDialogClose, MatDialogTitle, TranslatePipe],
  template: `
    <div class="bar" [class.bg-accent-5]="!data.titleToolbarStyling" [style]="data.titleToolbarStyling">
      @if (data.titleIcon) {
        <dv-icon [svgIcon]="data.titleIcon" [style]="data.titleIconStyling" />
      }
      <h2 class="title" matDialogTitle>{{ data.title }}</h2>
      <span class="gap"></span>
      @if (!data.closeBtnText) {
        <button
          type="button"
          class="icon-button"
          [matDialogClose]="undefined"
          [aria-label]="'COMMON.closeDialog' | translate"
        >
          <dv-icon svgIcon="close_circle" />
        </button>
      }
    </div>
    <div class="body" qlvDialogText>
      @if (data.message) {
        <div [style]="data.styling">
          <p [class]="data.messageClass" [style]="data.messageStyling" [innerHTML]="data.message"></p>
        </div>
      }
      @if (data.messages) {
        <div [style]="data.styling">
          @for (message of data.messages; track $index) {
            <p [style]="data.messageStyling">{{ message }}</p>
          }
        </div>
      }
      @if (data.closeBtnText) {
        <button matButton="filled" type="button" class="done bg-warn-5" matDialogClose="">
          {{ data.closeBtnText }}
        </button>
      }
    </div>
  `,
  styleUrl: './message.scss',
  styles: `
    .bar {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-block-size: 56px;
      padding-inline: var(--space-5) var(--space-3);
      font: 700 var(--text-lg) / 1.2 var(--font-display);
    }
    .gap {
      flex: 1;
    }
    .body > div + div {
      margin-block-start: var(--space-3);
    }
    .done {
      display: block;
      margin: var(--space-5) auto 0;
    }
  `,
})
export class NotificationComponent {
  /**
   * `titleToolbarStyling` replaces the bar's standard background class instead of adding to it.
   * `styling` applies to both boxes of text and `messageStyling` to each paragraph, but
   * `messageClass` only to `message`. `hasBackDrop`, `panelClass` and `disableClose` are not read
   * here; they concern how the dialog is opened.
   */
  protected readonly data = inject<NotificationData>(MAT_DIALOG_DATA);
}
