import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The key figures of a game: what it asks, with whom it is played, and what an answer earns. */
@Component({
  selector: 'qlv-play2-summary',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <section>
      <dv-icon svgIcon="abacus" [size]="36" />
      <div>
        <h2>{{ 'COMMON.tables' | translate }}</h2>
        @for (line of tables(); track $index) {
          <p>{{ line }}</p>
        }
      </div>
    </section>
    <section>
      <dv-icon [svgIcon]="modeIcon()" [size]="36" />
      <div>
        <h2>{{ 'COMMON.mode' | translate }}</h2>
        @for (line of mode(); track $index) {
          <p>{{ line }}</p>
        }
      </div>
    </section>
    <section>
      <span class="coins">
        @for (coin of coinIcons(); track $index) {
          <dv-icon svgIcon="coin" [size]="36" />
        }
      </span>
      <div>
        <h2>{{ 'COMMON.coins' | translate }}</h2>
        <p>{{ 'PLAY.preview.coinPerAnswer' | translate: { value: coins() } }}</p>
      </div>
    </section>
  `,
  styleUrl: './play2-summary.component.scss',
})
export class Play2SummaryComponent {
  private readonly store = inject(AppStore);

  /** What the game asks: its tables, or how many questions. Each text has a line of its own. */
  readonly tables = input.required<readonly string[]>();
  readonly mode = input.required<readonly string[]>();
  /** Coins for a correct answer. */
  readonly coins = input.required<number>();
  readonly withOthers = input(false);
  /** Whether the game pays for both multiplication and division. */
  readonly twoCoins = input(false);

  protected readonly modeIcon = computed(() => this.store.appInfo.icons[this.withOthers() ? 'playGroupmates' : 'solo']);
  protected readonly coinIcons = computed(() => Array(this.twoCoins() ? 2 : 1));
}
