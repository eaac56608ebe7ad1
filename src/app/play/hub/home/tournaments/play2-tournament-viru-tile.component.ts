import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import type { ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { Play2TournamentTileComponent } from './play2-tournament-tile.component';

/** A tournament between schools, in its own colours. */
@Component({
  selector: 'qlv-play2-tournament-viru-tile',
  imports: [DatePipe, Play2TournamentTileComponent, TranslatePipe],
  template: `
    <qlv-play2-tournament-tile
      link="/tournaments/topofthevorls"
      classes="tall"
      [img]="viru().safeBannerImgUrl"
      [hideImage]="store.settings.declutter"
      [queryParams]="{ filter: viru().status, open: viru().id }"
      [styles]="colours()"
    >
      @if (!viru()['isCustomViru']) {
        <div class="words">
          <strong>{{ viru().name }}</strong>
          @if (hasEnded()) {
            <span>{{ 'competition.viewResults' | translate }}</span>
          } @else {
            <span>{{ 'BATTLES.endsIn' | translate }} {{ viru().end | qlvDate: 'relativeDateOnly' }}</span>
          }
        </div>
      } @else {
        <span class="sr-only">{{ viru().name }}</span>
      }
    </qlv-play2-tournament-tile>
  `,
  styles: `
    :host {
      display: block;
      block-size: 100%;
    }
    .words {
      position: relative;
      display: grid;
      align-content: center;
      gap: var(--space-1);
      block-size: 100%;
      padding: var(--space-4);
      text-align: center;
    }
    strong {
      font-family: var(--font-display);
      font-size: var(--text-xl);
      white-space: pre-line;
    }
  `,
})
export class Play2TournamentViruTileComponent {
  protected readonly store = inject(AppStore);
  readonly viru = input.required<ViruResults>();

  protected readonly hasEnded = computed(() => Number(this.viru().end) * 1000 <= Date.now());
  /** An accessibility theme's own colours are the ones that the reader can read. */
  protected readonly colours = computed((): Record<string, string> => {
    const { bgColor, textColor } = this.viru().styles;
    return this.store.a11yTheme ? {} : { 'background-color': bgColor, color: textColor };
  });
}
