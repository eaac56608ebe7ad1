import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';

/**
 * A small button that explains what stands beside it. The text shows under the pointer, with the keyboard's focus and
 * on a tap.
 */
@Component({
  selector: 'qlv-info-tip',
  imports: [DvIconComponent, ReasonDirective, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      matTooltipPosition="after"
      [qlvReason]="text()"
      [attr.aria-label]="'viruHome.moreInformation' | translate: { text: text() }"
    >
      <dv-icon fontIcon="info_outline" [size]="18" />
    </button>
  `,
  styles: `
    :host {
      display: inline-flex;
      flex: none;
    }
  `,
})
export class InfoTipComponent {
  readonly text = input.required<string>();
}
