/*
 * Shows a letter and an instruction that the opener passes in as dialog data. The copy button
 * hands over the rendered element rather than the markup text, which lets the formatting go along.
 * The letter is bound as inner HTML, so Angular sanitizes it first and may drop parts such as
 * scripts and inline styles.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { SessionService } from '#app/core/domain/session.service';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

export interface ResourcePreviewData {
  /** The letter as markup. */
  file: string;
  /** Tells the reader what to do with the letter. */
  preview: string;
  /**
   * A finished text, not a translation key.
   */
  title?: string;
}

/** Shows a letter that can be copied with its formatting. */
@Component({
  selector: 'qlv-viru2-resource-preview-dialog',
  imports: [DialogComponent, MatButton, TranslatePipe],
  template: `
    <qlv-dialog [title]="data.title" [actions]="false" [pink]="true">
      <div class="stack">
        <em>{{ data.preview }}</em>
        <button matButton="filled" type="button" (click)="session.copyElementToClipboard(letter)">
          {{ 'viruResources.copyText' | translate }}
        </button>
        <div #letter class="paper stack" [innerHTML]="data.file"></div>
      </div>
    </qlv-dialog>
  `,
  styles: `
    .stack {
      max-inline-size: 500px;
    }
    button {
      justify-self: end;
    }
  `,
})
export class Viru2ResourcePreviewDialogComponent {
  /**
   * The template reads its fields without a null check, so the dialog must be opened with data.
   */
  protected readonly data = inject<ResourcePreviewData>(MAT_DIALOG_DATA);
  protected readonly session = inject(SessionService);
}
