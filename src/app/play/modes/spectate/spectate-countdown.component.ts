import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { latest } from '#app/core/state/latest';

/** The last seconds before a watched game, over the whole screen: the numbers grow and brighten as they fall. */
@Component({
  selector: 'qlv-spectate-countdown',
  imports: [TranslatePipe],
  template: `
    @if (!value()) {
      <p>{{ 'spectate.startingSoon' | translate }}</p>
    } @else if (nearness() > 1) {
      <p class="number" [style.opacity]="nearness() / maxCount()" [style.font-size.vh]="nearness() * scale()">
        {{ value() }}
      </p>
    } @else {
      <p>
        {{ 'spectate.startingIn' | translate }}<b>{{ value() }}s</b>
      </p>
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: 2;
      display: grid;
      place-items: center;
      font: 500 var(--text-3xl) / 1 var(--font-display);
      text-align: center;
    }
    :host(.dark) {
      background: rgb(0 0 0 / 75%);
      color: #fff;
    }
    .number {
      margin: 0;
      font-weight: 900;
    }
  `,
  host: { role: 'timer', '[class.dark]': 'bgOverlay()' },
})
export class SpectateCountdownComponent {
  readonly countdown$ = input<Observable<number>>();
  /** Below this number the seconds grow on the screen. Before that, a sentence tells them. */
  readonly maxCount = input(5);
  /** How much the number grows each second, in hundredths of the window's height. */
  readonly scale = input(10);
  readonly bgOverlay = input(false);

  protected readonly value = latest(() => this.countdown$());
  protected readonly nearness = computed(() => this.maxCount() + 1 - (this.value() ?? 0));
}
