import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type Competition, CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { pngBattleIcon, svgBattleIcon } from '#app/kit/dv/icons/battle-icon';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { Play2BattleTimeDisplayComponent } from './play2-battle-time-display.component';
import { Play2TournamentTileComponent } from './play2-tournament-tile.component';

/** A battle of the pupil's school. */
@Component({
  selector: 'qlv-play2-tournament-battle-tile',
  imports: [DvIconComponent, Play2BattleTimeDisplayComponent, Play2TournamentTileComponent, TranslatePipe],
  template: `
    <qlv-play2-tournament-tile
      link="/tournaments/battles"
      [queryParams]="{ filter: getBattleStatus(), open: battle().id, openStartTs: battle().startTs }"
    >
      <div class="row">
        <dv-icon clutter [svgIcon]="svgIcon()" [imageIcon]="pngIcon()" [imageAlt]="' '" [size]="size" />
        <div class="words">
          <strong>{{ battle().name }}</strong>
          @if (battle().endTs >= now) {
            <qlv-play2-battle-time-display [timestamps]="battle()" [responsive]="true" />
          } @else {
            <span>{{ 'competition.viewResults' | translate }}</span>
          }
        </div>
      </div>
    </qlv-play2-tournament-tile>
  `,
  styles: `
    :host {
      display: block;
      block-size: 100%;
    }
    .row {
      display: flex;
      align-items: center;
      gap: var(--space-4);
      min-block-size: 7rem;
      padding: var(--space-3) var(--space-4);
    }
    .words {
      display: grid;
      gap: var(--space-1);
      min-inline-size: 0;
    }
    strong {
      font-family: var(--font-display);
      font-size: var(--text-lg);
      overflow-wrap: anywhere;
    }
  `,
})
export class Play2TournamentBattleTileComponent {
  readonly battle = input.required<Competition>();

  protected readonly now = Date.now();
  /** Pixels. */
  protected readonly size = inject(AppStore).isPhoneView ? 76 : 90;
  protected readonly svgIcon = computed(() => svgBattleIcon(this.battle().settings.iconName));
  protected readonly pngIcon = computed(() => pngBattleIcon(this.battle().settings.iconName));

  /** The list of the battles' page in which it stands. */
  protected getBattleStatus(): CompetitionStatus {
    const { startTs, endTs } = this.battle();
    if (endTs <= this.now) return CompetitionStatus.Past;
    return startTs <= this.now ? CompetitionStatus.Active : CompetitionStatus.Upcoming;
  }
}
