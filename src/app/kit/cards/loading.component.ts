import { Component, input, linkedSignal } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';

/** What a screen shows while it waits: a spinner, with a line of text where one is projected. */
@Component({
  selector: 'qlv-loading',
  imports: [MatProgressSpinner, TranslatePipe],
  templateUrl: './loading.component.html',
  styleUrl: './loading.component.scss',
})
export class LoadingComponent {
  readonly color = input('accent');
  /** Per cent that is done; with it the spinner shows progress. */
  readonly value = input<number>();
  readonly strokeWidth = input<number>();
  /** Pixels. */
  readonly diameter = input<string | number>('100');
  /** A smaller spinner, with no room kept free around it; `mini` is smaller still. */
  readonly sm = input(false);
  readonly mini = input(false);
  /** A CSS length with its unit. */
  readonly height = input<string>();

  /** Names the spinner for screen readers. */
  protected readonly spinnerLabel: string | null = 'COMMON.loading';

  /** A spinner that has once shown progress goes on to do so, also at 0. */
  protected readonly determinate = linkedSignal<number | undefined, boolean>({
    source: this.value,
    computation: (value, previous) => !!value || !!previous?.value,
  });
  protected readonly size = linkedSignal<{ sm: boolean; mini: boolean; diameter: string | number }, number>({
    source: () => ({ sm: this.sm(), mini: this.mini(), diameter: this.diameter() }),
    computation: ({ sm, mini, diameter }, previous) => {
      // A spinner that has become small stays small, so that it doesn't grow while somebody waits. A diameter that the
      // screen chooses always holds.
      const current = previous && previous.source.diameter === diameter ? previous.value : Number(diameter);
      if (diameter !== '100' || current !== 100) return current;
      return sm ? 40 : mini ? 20 : 100;
    },
  });
}

/** The same spinner, whose size and progress always follow its inputs. No screen uses it yet. */
@Component({
  selector: 'dv-loading',
  imports: [MatProgressSpinner, TranslatePipe],
  templateUrl: './loading.component.html',
  styleUrl: './loading.component.scss',
})
export class DvLoadingComponent extends LoadingComponent {
  protected override readonly spinnerLabel = null;
  protected override readonly determinate = linkedSignal(() => this.value() != null);
  protected override readonly size = linkedSignal(() => {
    const diameter = parseInt(String(this.diameter()), 10);
    if (diameter !== 100) return diameter;
    return this.mini() ? 20 : this.sm() ? 40 : 100;
  });
}
