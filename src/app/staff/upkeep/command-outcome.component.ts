import { Component, input } from '@angular/core';
import { ScrollAreaDirective } from '#app/kit/widgets/scroll-area.directive';

export interface CommandOutcome {
  success: string;
  output: string;
}

/** How a command of the service ended, with what it wrote. */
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
  readonly error = input<string | null>();
  readonly outcome = input<CommandOutcome | null>();
}
