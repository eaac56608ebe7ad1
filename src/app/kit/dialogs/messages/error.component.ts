import { Component, computed, effect, input, isDevMode } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** What a failure looks like on its way to a screen: an HTTP error reply, an exception, a record. */
interface Failure {
  error?: { general?: unknown } | null;
  message?: unknown;
}

/** Inline box for a failure that a screen can't put in better words. */
@Component({
  selector: 'qlv-error',
  imports: [TranslatePipe],
  template: `
    @if (error()) {
      <div class="box" role="alert">
        <h3>{{ 'errorBox.title' | translate }}</h3>
        <pre>{{ text() }}</pre>
      </div>
    }
  `,
  styles: `
    .box {
      padding: var(--space-4);
      border-inline-start: 4px solid var(--danger);
      border-radius: var(--radius-sm);
      background: var(--surface-soft);
      color: var(--on-surface);
    }
    pre {
      margin: var(--space-2) 0 0;
      font: inherit;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
  `,
})
export class ErrorComponent {
  readonly error = input<unknown>();

  protected readonly text = computed(() => {
    const failure = this.error() as Failure;
    return JSON.stringify(failure.error?.general || failure.message || 'An unknown error occurred', null, 2);
  });

  constructor() {
    effect(() => {
      if (isDevMode() && this.error()) console.error(this.error());
    });
  }
}
