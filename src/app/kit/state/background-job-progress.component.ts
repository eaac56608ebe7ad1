/*
 * Shows a progress bar with an optional text beneath it. It has writable signals in place of
 * inputs, because the snack bar component that opens it sets them on the finished instance.
 */
import { Component, signal } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';

/** How far a long job is. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'background-job-progress',
  imports: [MatProgressBar, TranslatePipe],
  template: `
    <mat-progress-bar [mode]="mode()" [value]="value()" [attr.aria-label]="text() || ('COMMON.progress' | translate)" />
    @if (text()) {
      <p>{{ text() }}</p>
    }
  `,
  styles: `
    mat-progress-bar {
      --mat-progress-bar-track-height: 16px;
      --mat-progress-bar-active-indicator-height: 16px;
      --mat-progress-bar-active-indicator-color: var(--highlight);
    }
    p {
      margin-block-start: 8px;
      text-align: center;
    }
  `,
})
export class BackgroundJobProgressComponent {
  /**
   * The value matters only in the determinate mode; the other one shows movement without a figure.
   */
  readonly mode = signal<'determinate' | 'indeterminate'>('determinate');
  /** Per cent. */
  readonly value = signal(0);
  /**
   * Also names the bar for screen readers. Without a text the paragraph is left out and a
   * translated general label takes over.
   */
  readonly text = signal('');
}
