/*
 * Draws one of three elements: a link with the classes of a button, a link within text, or a
 * native button where an inline link has no address. Both inline forms take their content from one
 * template, so that projected content needs a single slot; the first form shows `text` alone.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';

/** A link that looks like a main button, or one that runs with the text; without an address, the latter is a button. */
@Component({
  selector: 'dv-link',
  imports: [NgTemplateOutlet],
  template: `
    @if (display() !== 'inline') {
      <a
        class="dv-button {{ variant() }}"
        [attr.href]="href()"
        [attr.target]="target()"
        [attr.rel]="rel()"
        [attr.aria-label]="ariaLabel() || text()"
      >
        <span class="label">{{ text() }}</span>
      </a>
    } @else if (href()) {
      <a
        class="dv-text-link"
        [attr.href]="href()"
        [attr.target]="target()"
        [attr.rel]="rel()"
        [attr.aria-label]="ariaLabel() || text()"
      >
        <ng-container [ngTemplateOutlet]="content" />
      </a>
    } @else {
      <button
        type="button"
        class="dv-text-link"
        [attr.aria-label]="ariaLabel() || text()"
        (click)="onClick.emit($event)"
      >
        <ng-container [ngTemplateOutlet]="content" />
      </button>
    }
    <ng-template #content>{{ text() }}<ng-content /></ng-template>
  `,
})
export class DvLinkComponent {
  readonly variant = input('primary');
  readonly display = input<'button' | 'inline'>('button');
  readonly text = input<string>();
  readonly href = input<string>();
  readonly target = input('_blank');
  readonly ariaLabel = input<string>();

  /**
   * Emitted only by the inline form without `href`; the two links leave the click to the browser.
   */
  readonly onClick = output<MouseEvent>();

  /**
   * For a target other than "_blank", null takes the attribute off the link.
   */
  protected readonly rel = computed(() => (this.target() === '_blank' ? 'noopener noreferrer' : null));
}
