/*
 * Lays out the logo, one button for each filter in the play configuration, the list of battles and
 * the cookie notice. Play2Service supplies the filters, the battles and the botws, and the page
 * hands them down as inputs without changing them. Two settings shape the page: hugeFont takes
 * away the minimum height that centres the content, and disableTournamentsTiles leaves out the
 * list.
 */
import { Component, computed, inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { Play2Service } from '#app/play/hub/data/play2.service';
import { HubCookieNoticeComponent } from '#app/play/hub/hub-cookie-notice.component';
import { LogoComponent } from './logo.component';
import { Play2HomeNavBtnComponent } from './play2-home-nav-btn.component';
import { Play2TournamentListComponent } from './tournaments/play2-tournament-list.component';

/** The first page of the play hub: one player or several, and the battles and tournaments that are on. */
@Component({
  imports: [HubCookieNoticeComponent, LogoComponent, Play2HomeNavBtnComponent, Play2TournamentListComponent],
  template: `
    <div class="page" [class.tall]="!store.settings.hugeFont">
      <h1><qlv-logo /></h1>
      <nav>
        @for (filter of filters(); track filter.type) {
          <qlv-play2-home-nav-btn [filter]="filter" />
        }
      </nav>
      @if (!store.settings.disableTournamentsTiles) {
        <qlv-play2-tournament-list [battles]="play2Service.battles()" [botws]="play2Service.botws()" />
      }
    </div>
    <qlv-hub-cookie-notice />
  `,
  styles: `
    .page {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: var(--space-5);
      padding: var(--space-5) var(--space-4) var(--space-7);
    }
    /* The window below the bar, so that the buttons stand in its middle. In the huge font they stand at its top. */
    .tall {
      min-block-size: calc(100dvh - 100px);
    }
    h1 {
      line-height: 0;
    }
    nav {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--space-4) var(--space-5);
      inline-size: min(58rem, 100%);
    }
    qlv-play2-home-nav-btn {
      flex: 0 1 28rem;
    }
    qlv-play2-tournament-list {
      inline-size: min(40rem, 100%);
    }
    /* A classroom board is read from the back row. */
    @media (width >= 1600px) and (height >= 900px) {
      .page {
        gap: var(--space-7);
      }
      nav {
        inline-size: min(78rem, 100%);
      }
      qlv-play2-home-nav-btn {
        flex-basis: 38rem;
      }
      qlv-play2-tournament-list {
        inline-size: 54rem;
      }
    }
    /* A phone held sideways shows both buttons at once. */
    @media (height < 500px) {
      qlv-play2-home-nav-btn {
        flex-basis: 18rem;
      }
    }
    @media (width < 600px) {
      .page {
        gap: var(--space-4);
        padding-block-start: var(--space-4);
      }
      nav {
        gap: var(--space-3);
      }
    }
  `,
})
export class Play2HomePage {
  protected readonly store = inject(AppStore);
  /**
   * The template calls battles() and botws() inside the check of disableTournamentsTiles, so with
   * the tiles disabled this page doesn't ask for them.
   */
  protected readonly play2Service = inject(Play2Service);
  /**
   * The template tracks these by type, so each type should occur once. A new filter object with a
   * known type then keeps its button and only renews the button's input.
   */
  protected readonly filters = computed(() => this.play2Service.config().filters);

  constructor() {
    // Sent once for each page that is built, before its template is first drawn. The store is
    // needed only here, so it isn't kept in a field; inject still works because a constructor runs
    // in an injection context.
    inject(Play2Store).bg.next(true);
  }
}
