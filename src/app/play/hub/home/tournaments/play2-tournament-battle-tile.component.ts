/*
 * Shows one battle as a tile with its icon, its name and either its time or an invitation to view
 * the results. The invitation needs both an end that has passed and a truthy page() on the inner
 * tile; otherwise the time stays, even for a finished battle. The link carries the battle's id,
 * start and status to the battles' page. The icon's size follows the window and also sets the
 * least height of the row.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tickingClock } from '#app/core/display/ticking-clock';
import { type Competition, CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { pngBattleIcon, svgBattleIcon } from '#app/kit/dv/icons/battle-icon';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { Play2BattleTimeDisplayComponent } from './play2-battle-time-display.component';
import { Play2TournamentTileComponent } from './play2-tournament-tile.component';

/** Pixels, by the width of the window. */
function iconSize(): number {
  // Each bound belongs to the wider step: 639 gives 76, 640 gives 90, 768 gives 105 and 1024 gives
  // 120.
  const { innerWidth: width } = window;
  if (width < 640) return 76;
  if (width < 768) return 90;
  return width < 1024 ? 105 : 120;
}

/** The tile of a battle within the pupil's school. */
@Component({
  selector: 'qlv-play2-tournament-battle-tile',
  imports: [DvIconComponent, Play2BattleTimeDisplayComponent, Play2TournamentTileComponent, TranslatePipe],
  template: `
    <qlv-play2-tournament-tile
      #tile
      link="/tournaments/battles"
      [queryParams]="{ filter: getBattleStatus(), open: battle().id, openStartTs: battle().startTs }"
    >
      <div class="row" [style.min-block-size.px]="size() + (store.isMobileBuild ? 20 : 40)">
        <dv-icon clutter [svgIcon]="svgIcon()" [imageIcon]="pngIcon()" imageAlt="" [size]="size()" />
        <div class="words">
          <strong>{{ battle().name }}</strong>
          @if (battle().endTs >= now() || !tile.page()) {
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
      padding: var(--space-2) var(--space-5);
    }
    .words {
      display: grid;
      gap: var(--space-1);
      min-inline-size: 0;
    }
    strong {
      font-family: var(--font-display);
      font-size: clamp(var(--text-lg), 0.8rem + 1vw, var(--text-xl));
      overflow-wrap: anywhere;
    }
  `,
  host: { '(window:resize)': 'resized()' },
})
export class Play2TournamentBattleTileComponent {
  protected readonly store = inject(AppStore);
  readonly battle = input.required<Competition>();

  /**
   * Shared by the template and getBattleStatus, so the link's filter moves on with the clock
   * without new data.
   */
  protected readonly now = tickingClock(15_000);
  /**
   * A signal, because the width of the window isn't one; resized() has to renew it. At a width of
   * 800 the icon takes 105 pixels and the row at least 145, or 125 in the mobile build.
   */
  protected readonly size = signal(iconSize());
  protected readonly svgIcon = computed(() => svgBattleIcon(this.battle().settings.iconName));
  protected readonly pngIcon = computed(() => pngBattleIcon(this.battle().settings.iconName));

  protected resized(): void {
    // Setting the same number again notifies nothing, so only a resize that crosses a bound
    // changes the size.
    this.size.set(iconSize());
  }

  /** The list on the battles' page in which this one stands. */
  protected getBattleStatus(): CompetitionStatus {
    const { startTs, endTs } = this.battle();
    // The end is checked first, so the next line needs to look only at the start. With a start of
    // 1000 and an end of 5000, 999 is Upcoming, 1000 and 4999 are Active, and 5000 is Past.
    if (endTs <= this.now()) return CompetitionStatus.Past;
    return startTs <= this.now() ? CompetitionStatus.Active : CompetitionStatus.Upcoming;
  }
}
