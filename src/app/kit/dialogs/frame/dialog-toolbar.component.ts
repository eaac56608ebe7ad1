/*
 * Draws the bar at the top of a dialog: projected content first, then a stretching gap that pushes
 * content marked `actions`, the CSV button and the close mark to the far end. The inputs feed the
 * template directly, and the bar keeps no state of its own. Closing goes through `matDialogClose`,
 * so the dialog around the bar closes without the parent taking part. A press on the CSV button is
 * merely reported, and the parent has to produce the file.
 */
import { Component, input, output } from '@angular/core';
import { MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CsvButtonComponent } from './csv-button.component';
import type { CsvDownloadSettings } from './csv-download-settings';

/** Title bar of a dialog. */
@Component({
  selector: 'qlv-dialog-toolbar',
  imports: [CsvButtonComponent, DvIconComponent, MatDialogClose, TranslatePipe],
  template: `
    <div class="bar {{ toolbarClass() || 'bg-9' }}" [class.margins]="margins()" [style.--height.px]="toolbarHeight()">
      <ng-content />
      <span class="gap"></span>
      <ng-content select="[actions]" />
      @if (downloadCsv()) {
        <qlv-csv-button (pressed)="downloadCsvClicked.emit()" />
      }
      @if (!removeClose()) {
        <button
          type="button"
          class="icon-button close {{ closeBtnClass() }}"
          matDialogClose=""
          [aria-label]="'COMMON.closeDialog' | translate"
        >
          <dv-icon svgIcon="close" [size]="20" />
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      z-index: 1;
    }
    .bar {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-block-size: var(--height);
      padding: var(--space-1) var(--space-3) var(--space-1) var(--space-5);
      box-shadow: var(--shadow-1);
      font: 700 var(--text-lg) / 1.2 var(--font-display);
    }
    .margins {
      margin: -24px -24px 24px;
    }
    .gap {
      flex: 1;
    }
    .close {
      inline-size: 32px;
      block-size: 32px;
    }
    :host-context([dir='rtl']) .bar {
      padding: var(--space-1) var(--space-5) var(--space-1) var(--space-3);
    }
    @media (height <= 600px) {
      .bar {
        min-block-size: 50px;
        font-size: 1rem;
      }
    }
  `,
})
export class DialogToolbarComponent {
  /** Pixels; in a low window the bar has 50. */
  readonly toolbarHeight = input(64);
  /**
   * Background class; undefined or an empty string falls back to `bg-9`.
   */
  readonly toolbarClass = input<string>();
  /**
   * Added to the close mark's fixed classes, so it can't replace `icon-button` or `close`.
   */
  readonly closeBtnClass = input('bg-1');
  /** Stretches the bar over the padding of the dialog around it. */
  readonly margins = input(false);
  /**
   * Takes the close mark out of the DOM. With the mark, the dialog closes with an empty string as
   * its result.
   */
  readonly removeClose = input(false);
  /**
   * The bar tests only whether settings are given, to show the button; it doesn't read what they
   * hold.
   */
  readonly downloadCsv = input<CsvDownloadSettings>();

  // Dialogs pass these too; the bar looks the same.
  readonly center = input(false);
  readonly redToolbar = input(false);

  /**
   * Carries no settings, so a listener must use those it passed in itself.
   */
  readonly downloadCsvClicked = output<void>();
}
