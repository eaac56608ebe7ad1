/*
 * Turns a failure of unknown shape into a text and shows it in a box, or shows nothing while there
 * is no failure. The text is derived from the `error` input; in development, an effect also logs
 * the raw value.
 */
import { Component, computed, effect, inject, input, isDevMode } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { hasOpenOutcome, isUnreachable } from '#app/core/net/clients/answer-of';
import { failureText } from '#app/core/net/clients/server-text';

/** What a failure looks like on its way to a screen: an HTTP error reply, an exception, a record. */
interface Failure {
  error?: { general?: unknown } | null;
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

  private readonly translate = inject(TranslateService);

  /**
   * Runs only when the template reads it, inside the check for a failure. Read with null or
   * undefined, the destructuring below would throw.
   */
  protected readonly text = computed((): string => {
    if (hasOpenOutcome(this.error())) return this.translate.instant('failure.notKnown');
    const { error } = this.error() as Failure;
    // The reply's own `general` comes first; `failureText` is asked only when that is empty or
    // absent.
    const text = error?.general || failureText(this.error());
    if (typeof text === 'string') return text;
    // An object such as { code: 3 } is printed as indented JSON, and the `pre` element keeps its
    // lines. Without any text, a general sentence is used.
    return text ? JSON.stringify(text, null, 2) : this.translate.instant(this.generalKey());
  });

  private generalKey(): string {
    return isUnreachable(this.error()) ? 'errorBox.unreachable' : 'errorBox.unknown';
  }

  constructor() {
    // Set up in the constructor because `effect` needs an injection context. It logs again when
    // the input changes to another failure.
    effect(() => {
      if (isDevMode() && this.error()) console.error(this.error());
    });
  }
}
