/*
 * Draws one button and reports each click on it to the parent. It keeps no filter state, so the
 * parent decides when the button is present and does the clearing itself. The translated hint is
 * both tooltip and accessible name, because the visible text alone doesn't say that a click clears
 * something.
 */
import { Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Says that the list is filtered, with a button that clears the filters. */
@Component({
  selector: 'qlv-filtered-chip',
  imports: [DvIconComponent, DvTooltipDirective, TranslatePipe],
  template: `
    @let hint = 'ADMIN_PURCHASES.clearAllFilters' | translate;
    <button type="button" [dvTooltip]="hint" [attr.aria-label]="hint" (click)="pressed.emit()">
      {{ 'ADMIN_PURCHASES.filtered' | translate }}
      <dv-icon fontIcon="close" [size]="16" />
    </button>
  `,
  styles: `
    button {
      display: inline-flex;
      align-items: center;
      gap: var(--space-1);
      min-block-size: 32px;
      padding: 0 var(--space-3);
      border: 0;
      border-radius: var(--radius-full);
      background: var(--mark);
      color: var(--on-mark);
      font-size: var(--text-sm);
      white-space: nowrap;
      cursor: pointer;
    }
  `,
})
export class FilteredChipComponent {
  /**
   * Carries no value: a click means that all filters should go.
   */
  readonly pressed = output<void>();
}
