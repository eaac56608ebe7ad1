/*
 * Renders an alert for a failure and a success box with the output for an outcome, or nothing
 * while both are null. The two inputs are independent, so the form that uses it must clear the old
 * outcome before a new run.
 */
import { Component, computed, input } from '@angular/core';
import { hasOpenOutcome } from '#app/core/net/clients/answer-of';
import { failureText } from '#app/core/net/clients/server-text';
import type { ActionFailure } from '#app/kit/state/action';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';

export interface CommandOutcome {
  success: string;
  output: string;
}

/** Shows whether a command of the service succeeded, and what it wrote. */
@Component({
  selector: 'qlv-command-outcome',
  imports: [ScrollAreaDirective],
  template: `
    @if (error()) {
      <p class="box failed" role="alert">{{ error() }}</p>
    }
    @if (outcome(); as done) {
      <p class="box done" role="status">✓ {{ done.success }}</p>
      <h3>Command Output:</h3>
      <pre qlvScrollArea>{{ done.output }}</pre>
    }
  `,
  styleUrl: './command-outcome.component.scss',
  host: { class: 'stack' },
})
export class CommandOutcomeComponent {
  readonly outcome = input.required<CommandOutcome | null>();
  readonly failure = input.required<ActionFailure | null>();
  /** Text for a failure that has no message of its own. */
  readonly failed = input.required<string>();

  /**
   * An open outcome takes the action's own text. Otherwise the text found in the error comes
   * first, then the parent's fallback, as for an empty error object. Without a failure this is
   * null.
   */
  protected readonly error = computed(() => {
    const failure = this.failure();
    if (failure && hasOpenOutcome(failure.error)) return failure.text;
    return failure && (failureText(failure.error) ?? this.failed());
  });
}
