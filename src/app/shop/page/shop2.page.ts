import { Component, computed, DestroyRef, inject, resource, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, NavigationEnd, NavigationSkipped, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, debounceTime, filter, fromEvent, interval, merge, skip, timer } from 'rxjs';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { isTopmostBar } from '#app/play/hub/phone-bars';
import { Shop2Service } from '#app/shop/data/shop2.service';
import { Shop2Store } from '#app/shop/data/shop2.store';
import { Shop2DashboardComponent } from './shop2-dashboard.component';
import { Shop2HomeToolbarComponent } from './shop2-home-toolbar.component';
import { Shop2LockedComponent } from './shop2-locked.component';
import { afterScroll, type Zoom, type ZoomState } from './zoom';

/**
 * Milliseconds: for how long the avatar is shown large when the page opens, how often the page asks whether the shop is
 * locked, and the pause after which no further game is being sent.
 */
const closeUp = 1000;
const lockPoll = 30_000;
const sentTogether = 500;

/** The page of the avatar shop. */
@Component({
  selector: 'qlv-shop2-page',
  imports: [
    LoadExternallyPipe,
    Loaded,
    MatButton,
    Shop2DashboardComponent,
    Shop2HomeToolbarComponent,
    Shop2LockedComponent,
    TranslatePipe,
  ],
  templateUrl: './shop2.page.html',
  styleUrl: './shop2.page.scss',
  host: { '[class.at-top]': 'isAtTop()', '[class.family]': 'store.isFamily', '[style.--coins]': 'coinsPicture' },
})
export class Shop2Page {
  protected readonly store = inject(AppStore);
  private readonly destroyRef = inject(DestroyRef);
  private readonly router = inject(Router);
  private readonly service = inject(Shop2Service);
  private readonly shop = inject(Shop2Store);

  /** The tiles show it beside their prices. */
  protected readonly coinsPicture = `url("${inject(AssetUrlService).of('/assets/icons/coins.svg')}")`;
  protected readonly state = toSignal(
    combineLatest({
      info: this.shop.shopInfo$,
      avatar: this.shop.avatar$,
      saleItems: this.shop.saleItems$,
      ownedItems: this.shop.ownedItems$,
      collections: this.shop.collections$,
      outdated: this.shop.outdated$,
    }),
    { requireSync: true },
  );
  protected readonly firstLoad = resource({
    loader: async () => {
      await this.service.initData();
      if (!this.destroyRef.destroyed) this.begin();
      return true;
    },
  });
  protected readonly update = action(() => this.service.initData());

  private zoomState: ZoomState = { zoom: 1, stopAutoZoom: false, y: 0 };
  protected readonly zoom = signal<Zoom>(1);
  protected readonly isAtTop = computed(() => isTopmostBar(this.store));

  constructor() {
    this.store.customToolbar = true;
    this.shop.pendingTab$.next(inject(ActivatedRoute).snapshot.queryParamMap.get('tab'));
    // The last game may reach the service only now, and its coins with it. Games that had waited are sent one by one.
    toObservable(computed(() => this.store.savingPendingGames))
      .pipe(
        skip(1),
        debounceTime(sentTogether),
        filter((saving) => !saving),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.service.renewUser().catch(() => undefined));
    this.destroyRef.onDestroy(() => {
      this.store.customToolbar = false;
      this.shop.clear();
    });
  }

  protected zoomByHand(zoom: Zoom): void {
    this.take({ ...this.zoomState, zoom, stopAutoZoom: true });
  }

  private begin(): void {
    const untilLeft = takeUntilDestroyed<unknown>(this.destroyRef);
    // Not to the very top: the scroll event from there would end the close-up at once.
    scrollTo({ top: 1, behavior: 'instant' });
    timer(closeUp)
      .pipe(untilLeft)
      .subscribe(() => {
        // The pupil may have scrolled or changed the size by now, and that must stay.
        if (this.zoom() === 1 && !this.zoomState.stopAutoZoom) this.take({ ...this.zoomState, zoom: 2 });
      });
    fromEvent(window, 'scroll', { passive: true })
      .pipe(untilLeft)
      .subscribe(() => {
        // While a dialog is open, the page can't be scrolled and pretends to be at the top.
        if (document.documentElement.classList.contains('cdk-global-scrollblock')) return;
        this.take(afterScroll(this.zoomState, this.service.scrollYPos()));
      });
    // Whoever presses "Shop" here has heard that it is open again, and doesn't wait for the next look.
    const pressedAgain = this.router.events.pipe(
      filter((event) => event instanceof NavigationSkipped || event instanceof NavigationEnd),
    );
    merge(interval(lockPoll), pressedAgain)
      .pipe(untilLeft)
      .subscribe(() => void this.service.refreshLockStatus().catch(() => undefined));
  }

  private take(state: ZoomState): void {
    this.zoomState = state;
    this.zoom.set(state.zoom);
  }
}
