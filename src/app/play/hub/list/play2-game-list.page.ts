import { Component, computed, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { WellbeingBlockedPanelComponent } from '#app/kit/wellbeing/wellbeing-blocked-panel.component';
import { Play2Service } from '#app/play/hub/data/play2.service';
import { HubCookieNoticeComponent } from '#app/play/hub/hub-cookie-notice.component';
import { hubHome } from '#app/play/hub/hub-home';
import { Play2GameListIncompleteSessionsComponent } from './play2-game-list-incomplete-sessions.component';
import { Play2GameListNavBtnComponent } from './play2-game-list-nav-btn.component';
import { Play2PageToolbarComponent } from './play2-page-toolbar.component';

/** Lists the games for one player, or those for several. */
@Component({
  imports: [
    HubCookieNoticeComponent,
    Play2GameListIncompleteSessionsComponent,
    Play2GameListNavBtnComponent,
    Play2PageToolbarComponent,
    TranslatePipe,
    WellbeingBlockedPanelComponent,
  ],
  templateUrl: './play2-game-list.page.html',
  styleUrl: './play2-game-list.page.scss',
})
export class Play2GameListPage {
  protected readonly store = inject(AppStore);
  private readonly play2Service = inject(Play2Service);
  private readonly dailyPlay = inject(DailyPlayService);

  /** The type of the games to list, which the address names. */
  protected readonly filter = toSignal(
    inject(ActivatedRoute).paramMap.pipe(map((parameters) => parameters.get('filter'))),
  );

  protected readonly chosen = computed(() =>
    this.play2Service.config().filters.find(({ type }) => type === this.filter()),
  );
  protected readonly games = computed(() =>
    this.play2Service.config().games.filter(({ type }) => type === this.filter()),
  );
  protected readonly allClosed = computed(() => !this.games().some(({ open }) => open));
  /** Whether the day's time is up and this list has to say so. The games for one player say it in their previews. */
  protected readonly blocked = computed(
    () => this.filter() === 'multi' && this.games().every(({ id }) => this.dailyPlay.blocks(id)),
  );

  /** On phones and tablets the games stand one below the other. */
  protected readonly inRows = computed(() => this.store.isMobileBuild || this.store.isPhoneView);

  constructor() {
    const router = inject(Router);
    inject(Play2Store).bg.next(true);
    void this.dailyPlay.refresh();
    effect(() => {
      if (!this.chosen()) void router.navigateByUrl(hubHome(this.store), { replaceUrl: true });
    });
  }
}
