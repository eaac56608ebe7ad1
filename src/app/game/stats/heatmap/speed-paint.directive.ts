import { computed, Directive, inject, input } from '@angular/core';
import { SpeedcolorService } from '#app/kit/pipes/speedcolor.service';

/** The colour of the slowest speeds, the only one on which black can't be read. */
const slowest = '#cb291d';

/** Gives an element the colour of a speed as `--speed`, and a text colour that can be read on it as `--on-speed`. */
@Directive({
  selector: '[qlvSpeedPaint]',
  host: {
    // The colours carry the figures, so browsers must not leave them out when printing.
    style: 'print-color-adjust: exact',
    '[style.--speed]': 'ground()',
    '[style.--on-speed]': 'ink()',
  },
})
export class SpeedPaintDirective {
  private readonly speedcolor = inject(SpeedcolorService);

  /** Seconds for a question; a value above 100 is read as milliseconds. */
  readonly qlvSpeedPaint = input.required<number | null | undefined>();

  protected readonly ground = computed(() => this.speedcolor.transform(this.qlvSpeedPaint()));
  protected readonly ink = computed(() => (this.ground() === slowest ? 'white' : 'black'));
}
