/*
 * Joins two inputs, battles and tournaments between schools, into one sorted list and hands it to
 * a slider. One slide template serves both kinds: it passes each item through asViru, and a
 * non-null answer gets the tile for tournaments between schools, anything else the battle tile. An
 * empty list renders nothing, and a single item turns off the arrows and the clickable pagination.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { DvSliderComponent } from '#app/kit/dv/dv-slider.component';
import { Play2TournamentBattleTileComponent } from './play2-tournament-battle-tile.component';
import { Play2TournamentViruTileComponent } from './play2-tournament-viru-tile.component';
import { isViru, sortTournaments, type TournamentItem } from './tournament-order';

/** The pupil's battles and tournaments, one at a time. */
@Component({
  selector: 'qlv-play2-tournament-list',
  imports: [DvSliderComponent, Play2TournamentBattleTileComponent, Play2TournamentViruTileComponent],
  template: `
    @if (items().length) {
      <dv-slider
        [items]="items()"
        [navigation]="items().length > 1 && !store.isMobileBuild && !store.isPhoneView"
        [paginationClickable]="items().length > 1"
        [outsideDots]="true"
      >
        <ng-template #slideTemplate let-item>
          @if (asViru(item); as event) {
            <qlv-play2-tournament-viru-tile [viru]="event" />
          } @else {
            <qlv-play2-tournament-battle-tile [battle]="item" />
          }
        </ng-template>
      </dv-slider>
    }
  `,
  styles: `
    :host {
      display: block;
      padding-inline: 40px;
    }
    @media (width < 600px) {
      :host {
        padding-inline: 0;
        /* The cookie badge lies at the end of their row. */
        --dots-inset: 44px;
      }
    }
  `,
})
export class Play2TournamentListComponent {
  protected readonly store = inject(AppStore);
  readonly battles = input<readonly Competition[]>([]);
  readonly botws = input<readonly ViruResults[]>([]);

  /**
   * Spreading both inputs into a new array leaves them as they were. The sort reads the server
   * clock itself, once for each run of this computation.
   */
  protected readonly items = computed(() => sortTournaments([...this.battles(), ...this.botws()]));

  /**
   * The template can't narrow a union through a type guard's boolean alone, so this hands it a
   * typed value or null. Items are told apart by the startTs key: whatever lacks it counts as a
   * tournament between schools.
   */
  protected asViru(item: TournamentItem): ViruResults | null {
    return isViru(item) ? item : null;
  }
}
