import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';

/**
 * Says that something is loading, or that it has failed and can be tried again. Screen readers hear it too. Unlike
 * `qlv-loaded` it stands beside what was loaded, and its texts say what that is.
 */
@Component({
  selector: 'qlv-load-status',
  imports: [MatButton],
  template: `
    @if (waiting(); as text) {
      <p class="text-dim">{{ text }}</p>
    } @else if (error(); as text) {
      <div class="failed">
        <p>{{ text }}</p>
        @if (canRetry()) {
          <button matButton="outlined" type="button" (click)="retried.emit()">Try again</button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      outline: none;
    }
    /* While it says nothing it leaves no gap. */
    :host(:not(:has(*))) {
      position: absolute;
    }
    p {
      margin: 0;
    }
    .failed {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2) var(--space-4);
      padding: var(--space-2) var(--space-4);
      border: 1px solid var(--danger);
      border-radius: var(--radius-md);
      background: color-mix(in srgb, var(--danger) 8%, var(--surface));
      color: var(--on-surface);
    }
  `,
  host: { 'aria-live': 'polite' },
})
export class LoadStatusComponent {
  readonly waiting = input<string | false | null>();
  readonly error = input<string | false | null>();

  readonly canRetry = input(true);

  readonly retried = output<void>();
}
