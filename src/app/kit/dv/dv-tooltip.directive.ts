/*
 * Puts a MatTooltip on the same element. The text reaches it directly as a renamed input; the
 * other settings pass through an effect.
 */
import { Directive, effect, inject, input } from '@angular/core';
import { MatTooltip, type TooltipPosition } from '@angular/material/tooltip';

/** The tooltip of the `dv` controls. Delays are milliseconds. */
@Directive({
  selector: '[dvTooltip]',
  hostDirectives: [{ directive: MatTooltip, inputs: ['matTooltip: dvTooltip'] }],
})
export class DvTooltipDirective {
  private readonly tooltip = inject(MatTooltip);

  readonly position = input<TooltipPosition>('above');
  readonly showDelay = input(200);
  readonly hideDelay = input(0);
  readonly disabled = input(false);
  readonly tooltipClass = input('');

  constructor() {
    // Runs again when one of the inputs changes and copies them all. Without an extra class, trim
    // leaves just 'dv-tooltip'.
    effect(() => {
      this.tooltip.position = this.position();
      this.tooltip.showDelay = this.showDelay();
      this.tooltip.hideDelay = this.hideDelay();
      this.tooltip.disabled = this.disabled();
      this.tooltip.tooltipClass = `dv-tooltip ${this.tooltipClass()}`.trim();
    });
  }
}
