/*
 * Shows a longer text with markup under a bar that holds the title and a close button. Title,
 * content and greatest width all come from the dialog's data, and closing gives the opener
 * undefined.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import type { AutoscheduleInfoData } from './message-data';

/** A longer explanation with markup, of whatever a screen wants to explain. */
@Component({
  selector: 'qlv-autoschedule-info',
  imports: [DvIconComponent, MatDialogClose, MatDialogTitle, ScrollAreaDirective, TranslatePipe],
  template: `
    <div class="bar bg-9">
      <h2 class="title" matDialogTitle>{{ data.title }}</h2>
      <span class="gap"></span>
      <button
        type="button"
        class="icon-button hovering-exit"
        [matDialogClose]="undefined"
        [aria-label]="'COMMON.closeDialog' | translate"
      >
        <dv-icon svgIcon="close" [size]="20" />
      </button>
    </div>
    <div class="body" qlvScrollArea [style.max-inline-size.px]="data.width" [innerHTML]="data.content"></div>
  `,
  styleUrl: './message.scss',
  styles: `
    .bar {
      display: flex;
      align-items: center;
      min-block-size: 64px;
      padding-inline: var(--space-5) var(--space-3);
      font: 700 var(--text-lg) / 1.2 var(--font-display);
    }
    .gap {
      flex: 1;
    }
    .body {
      max-block-size: 80vh;
      white-space: pre-line;
    }
  `,
})
export class AutoscheduleInfoComponent {
  /**
   * `width` becomes a pixel limit: 600 gives a `max-inline-size` of 600px, and the text may still
   * be narrower. Angular's sanitiser drops `style` attributes from `content`, so markup can't
   * bring inline styles. A line break between two words shows as one, because of `pre-line`.
   */
  protected readonly data = inject<AutoscheduleInfoData>(MAT_DIALOG_DATA);
}
