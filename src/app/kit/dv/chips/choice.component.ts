import { Component, ElementRef, inject, input } from '@angular/core';

/**
 * One of a few views, as a button or a link. It takes its colours from what it stands on; put several in a `.cluster`.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- it dresses the native elements
  selector: 'button[qlvChoice], a[qlvChoice]',
  template: '<ng-content />',
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      justify-content: center;
      gap: var(--space-2);
      min-block-size: var(--touch);
      padding: var(--space-1) var(--space-4);
      border: 2px solid var(--rule);
      border-radius: var(--radius-xl);
      background: none;
      color: inherit;
      font: 700 var(--text-sm) / 1.2 var(--font-text);
      text-decoration: none;
      cursor: pointer;
    }
    :host(:hover) {
      border-color: currentcolor;
    }
    :host(.chosen) {
      border-color: var(--mark);
      background: var(--mark);
      color: var(--on-mark);
    }
    :host-context(.a11y-theme).chosen {
      text-decoration: underline;
    }
    @media (width < 480px) {
      :host {
        padding-inline: 10px;
        font-size: var(--text-xs);
      }
    }
  `,
  host: {
    '[class.chosen]': 'qlvChoice()',
    '[attr.aria-pressed]': 'isLink ? null : qlvChoice()',
    '[attr.aria-current]': 'isLink && qlvChoice() ? "page" : null',
  },
})
export class ChoiceComponent {
  /** Whether it is the chosen one. */
  readonly qlvChoice = input.required<boolean>();

  protected readonly isLink = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.tagName === 'A';
}
