/*
 * Shows a title and up to two paragraphs of markup from the dialog's data. An error heading stands
 * in for the first paragraph only when that one is empty.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogTitle } from '@angular/material/dialog';
import { DialogTextDirective } from '#app/kit/dialogs/frame/dialog-text.directive';
import { DialogToolbarComponent } from '#app/kit/dialogs/frame/dialog-toolbar.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import type { InfoDialogData } from './message-data';

/**
 * The second paragraph has no condition, so its element and the line break before it stay even
 * without a text. The template has no button of its own.
 */
@Component({
  selector: 'qlv-info-dialog',
  imports: [DialogTextDirective, DialogToolbarComponent, MatDialogTitle, ScrollAreaDirective],
  template: `
    <qlv-dialog-toolbar>
      <h2 class="title" matDialogTitle>{{ data.title }}</h2>
    </qlv-dialog-toolbar>
    <div class="body" qlvScrollArea qlvDialogText>
      @if (data.message1) {
        <p [innerHTML]="data.message1"></p>
      } @else if (data.error) {
        <h3>{{ data.error }}</h3>
      }
      <br />
      <p [innerHTML]="data.message2"></p>
    </div>
  `,
  styleUrl: './message.scss',
  styles: `
    :host {
      max-inline-size: 650px;
    }
  `,
})
export class InfoDialogComponent {
  protected readonly data = inject<InfoDialogData>(MAT_DIALOG_DATA);
}
