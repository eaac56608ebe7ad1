/*
 * Draws a header with the icon beside title and subtitle, then whatever content the step places
 * inside the element. The icon spans both rows of the header's grid and is hidden from screen
 * readers, so the title has to carry the meaning.
 */
import { Component, input } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The card around each step of a seat purchase, with icon and title. */
@Component({
  selector: 'qlv-step-card',
  imports: [DvIconComponent],
  template: `
    <header>
      <dv-icon [fontIcon]="icon()" aria-hidden="true" />
      <h2>{{ cardTitle() }}</h2>
      <p class="text-dim">{{ subtitle() }}</p>
    </header>
    <ng-content />
  `,
  styles: `
    :host {
      gap: var(--space-5);
    }
    header {
      display: grid;
      grid-template-columns: auto minmax(0, 1fr);
      column-gap: var(--space-3);
      align-items: center;
    }
    dv-icon {
      grid-row: span 2;
      padding: var(--space-3);
      border-radius: var(--radius-full);
      background: var(--surface-strong);
      color: var(--on-surface-strong);
    }
    h2,
    p {
      margin: 0;
    }
  `,
  host: { class: 'paper stack' },
})
export class StepCardComponent {
  /** Name of a symbol of the icon font. */
  readonly icon = input.required<string>();
  /**
   * Shown as it comes, without translation here, so the caller passes finished text.
   */
  readonly cardTitle = input.required<string>();
  readonly subtitle = input.required<string>();
}
