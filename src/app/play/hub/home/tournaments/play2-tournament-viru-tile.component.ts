/*
 * Fills the shared tile frame with one tournament between schools. The banner, the colours and the
 * query parameters that name its status and id go to the frame. The words on top depend on two
 * questions: whether texts are needed at all, and whether the end has passed on a ticking clock.
 * After the end, the template reads the frame's page() through the #tile reference: with a page it
 * invites to the results, without one it shows the time display instead. Where the banner speaks
 * for itself, the name remains for screen readers.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { tickingClock } from '#app/core/display/ticking-clock';
import type { ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { Play2BattleTimeDisplayComponent } from './play2-battle-time-display.component';
import { Play2TournamentTileComponent } from './play2-tournament-tile.component';
import { getTournamentTimes } from './tournament-order';

/** The tile of a tournament between schools, in its own colours. */
@Component({
  selector: 'qlv-play2-tournament-viru-tile',
  imports: [DatePipe, Play2BattleTimeDisplayComponent, Play2TournamentTileComponent, TranslatePipe],
  template: `
    <qlv-play2-tournament-tile
      #tile
      link="/tournaments/topofthevorls"
      classes="tall"
      [img]="viru().safeBannerImgUrl"
      [hideImage]="store.settings.declutter"
      [queryParams]="{ filter: viru().status, open: viru().id }"
      [styles]="colours()"
    >
      @if (isInWords()) {
        <div class="words">
          <strong>{{ viru().name }}</strong>
          @if (!hasEnded()) {
            <span
              >{{ 'BATTLES.endsIn' | translate }}
              {{ viru().end | qlvDate: 'relativeDateOnly' : null : null : now() }}</span
            >
          } @else if (tile.page()) {
            <span>{{ 'competition.viewResults' | translate }}</span>
          } @else {
            <qlv-play2-battle-time-display [timestamps]="times()" [responsive]="true" />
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
  /**
   * Its start and end count in seconds, unlike a battle's startTs and endTs.
   */
  readonly viru = input.required<ViruResults>();

  /** Whether texts name the tournament. A custom event's banner does that, as long as it can be seen. */
  protected readonly isInWords = computed(
    () => !this.viru().isCustomViru || !this.viru().safeBannerImgUrl || this.store.settings.declutter,
  );
  /**
   * A signal, so the words move from "ends in" to the finished form while the tile stays on
   * screen. The same value is the reference for the relative end date.
   */
  protected readonly now = tickingClock(15_000);
  /**
   * In milliseconds, to match the clock: an end of 1_800_000_000 becomes 1_800_000_000_000.
   */
  protected readonly times = computed(() => getTournamentTimes(this.viru()));
  /**
   * The very moment of the end counts as ended, the same boundary by which sortTournaments puts an
   * item among the completed ones.
   */
  protected readonly hasEnded = computed(() => this.times().endTs <= this.now());
  /** The tournament's colours, except in an accessibility theme, whose own are the ones that the reader can read. */
  protected readonly colours = computed((): Record<string, string> => {
    const { bgColor, textColor } = this.viru().styles;
    // An empty record sets no inline style, so the frame's --primary and --on-primary stay in
    // force.
    return this.store.a11yTheme ? {} : { 'background-color': bgColor, color: textColor };
  });
}
