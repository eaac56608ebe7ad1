/*
 * Shows an account page whose tabs depend on the role, the connection and the class. Anyone but a
 * student gets the leaderboard at once, and the gallery joins it when `first` has loaded a class.
 * A student gets the gallery alone, and no tabs until there is a class. `band` holds the whole
 * state of the request, from which the template tells a finished answer without a class, whereas
 * `shown` turns loading, failure and a missing class alike into null. Offline, a message takes the
 * place of the tabs.
 */
import { ViewportScroller } from '@angular/common';
import { Component, computed, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTabsModule } from '@angular/material/tabs';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';
import { routePaths } from '#app/shell/routes/route-paths';
import { ChartsTableComponent } from '#app/stats/charts/charts-table.component';
import { GalleryComponent } from './gallery.component';
import { OwnBandService } from './own-band.service';

/**
 * The page "Bands" of the user's account, with the leaderboard of the school or family and the gallery of its first
 * class.
 */
@Component({
  selector: 'qlv-user-bands',
  imports: [
    ChartsTableComponent,
    GalleryComponent,
    Loaded,
    MatButton,
    MatTabsModule,
    MobileToolbarComponent,
    NotLoadedComponent,
    TabToUrlDirective,
    TranslatePipe,
  ],
  template: `
    <qlv-mobile-toolbar>
      <div class="bar">
        <span>{{ store.user?.vorlname }}</span>
        <button matButton="outlined" type="button" (click)="leave()">
          {{ (store.isFamily ? 'COMMON.switchUser' : 'COMMON.logout') | translate }}
        </button>
      </div>
    </qlv-mobile-toolbar>
    <div class="work-page">
      <h1 [class.sr-only]="store.isMobileBuild || store.isMobileView">
        {{ store.user?.vorlname || ('bandPage.title' | translate) }}
      </h1>
      @if (store.offline) {
        <p>{{ 'failure.notLoadedOffline' | translate }}</p>
      }
      @if (!store.offline && (shown() || !store.isStudent)) {
        <mat-tab-group tabToUrl preserveContent [mat-stretch-tabs]="store.isMobileBuild">
          @if (!store.isStudent) {
            <mat-tab [label]="(store.isFamily ? 'COMMON.chart' : 'COMMON.charts') | translate">
              <ng-template matTabContent>
                <div class="tab">
                  @defer {
                    <qlv-charts-table />
                  } @error {
                    <qlv-not-loaded />
                  }
                </div>
              </ng-template>
            </mat-tab>
          }
          @if (shown(); as band) {
            <mat-tab [label]="'bandPage.gallery' | translate">
              <ng-template matTabContent><qlv-gallery class="tab" [band]="band" /></ng-template>
            </mat-tab>
          }
        </mat-tab-group>
      }
      <qlv-loaded>
        <ng-template [of]="band" let-band>
          @if (!band && store.isStudent) {
            <p>{{ 'bandPage.noClass' | translate }}</p>
          }
        </ng-template>
      </qlv-loaded>
    </div>
  `,
  styleUrl: './band-page.scss',
})
export class UserBandsComponent {
  protected readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);
  private readonly bands = inject(OwnBandService);
  private readonly router = inject(Router);

  protected readonly band = resource({
    // Offline this has to be undefined rather than false, because a resource stays idle for
    // undefined alone. With false the loader would run.
    params: () => !this.store.offline || undefined,
    // Null if there is no class or the store has no org. A student then reads that there is no
    // class, while other users just have no gallery tab.
    loader: () => this.bands.first(),
  });

  /** The class for the gallery. The leaderboard appears without waiting for it. */
  protected readonly shown = computed(() => (this.band.hasValue() ? this.band.value() : null));

  /** In a family's account the next member is chosen now (code 100). Anybody else signs out for good (code 20). */
  protected readonly leave = action(async () => {
    // Outside a family this handler doesn't navigate by itself after the call to logout.
    if (!this.store.isFamily) return this.auth.logout(20);
    // The sign-out is awaited so that the family page opens only when it has finished. If logout
    // rejects, the navigation below is skipped.
    await this.auth.logout(100, 'switch_family2');
    return this.router.navigateByUrl(`/${routePaths.family.root}`);
  });

  constructor() {
    // A change of route within the app doesn't reload the document, so the window may still be
    // scrolled from the page before.
    inject(ViewportScroller).scrollToPosition([0, 0]);
    // The store is shared between pages, so a value set by an earlier one would still hold here.
    // This class doesn't set it back when the user leaves.
    this.store.fullHeight = false;
  }
}
