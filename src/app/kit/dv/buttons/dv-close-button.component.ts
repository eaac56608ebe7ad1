import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The round close button of the `dv` controls. Hosts listen to clicks on the element. */
@Component({
  selector: 'dv-close-button',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="{{ customClass() }}"
      [class.close-btn]="!forcedHover() && !customClass()"
      [class.hovered]="forcedHover()"
      [attr.aria-label]="ariaLabel() | translate"
    >
      <dv-icon fontIcon="close" [disableXl]="true" />
    </button>
  `,
  styles: `
    :host {
      display: inline-flex;
    }
    button {
      display: inline-flex;
      align-items: center;
      justify-content: center;
      inline-size: 32px;
      block-size: 32px;
      padding: 0;
      border: 0;
      border-radius: var(--radius-full);
      background: transparent;
      color: inherit;
      cursor: pointer;
    }
    :host(:hover) .close-btn,
    .hovered {
      background: color-mix(in srgb, currentcolor 18%, transparent);
    }
    button:focus-visible {
      outline-color: currentcolor;
    }
  `,
})
export class DvCloseButtonComponent {
  /** Translation key of the name that screen readers say. */
  readonly ariaLabel = input('COMMON.close');
  /** Shows the ground that the button has under the pointer all the time. */
  readonly forcedHover = input(false);
  /** Classes for the button, which then has no ground of its own under the pointer. */
  readonly customClass = input('');
}
