/*
 * Shows one list of tournaments per tab and keeps the chosen tab in the address as the `tab` query
 * parameter. An index into `tabs` links the parts: the tab group, the signal and the address
 * lookup all count by it. The address is read until it first names a tab; from the user's first
 * choice on, it is only written.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatTabsModule } from '@angular/material/tabs';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map, take } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { openOnlinePage } from '#app/play/hub/open-online-page';
import { BandOfTheWeekPreviewComponent } from './band-of-the-week-preview.component';

/**
 * The order sets both the tabs on screen and their indexes, so 'future' is 2. `as const` keeps
 * each view a literal type, which the list's `filter` input needs.
 */
const tabs = [
  { view: 'completed', label: 'COMMON.completed', empty: 'bandOfTheWeek.noCompleted' },
  { view: 'active', label: 'COMMON.active', empty: 'bandOfTheWeek.noActive' },
  { view: 'future', label: 'COMMON.future', empty: 'bandOfTheWeek.noFuture' },
] as const;

/** The page of the school's tournaments, with tabs for those that are over, in play and to come. */
@Component({
  selector: 'qlv-viru-page',
  imports: [BandOfTheWeekPreviewComponent, MatTabsModule, MobileToolbarComponent, TranslatePipe],
  template: `
    @if (store.isMobileBuild) {
      <qlv-mobile-toolbar>{{ 'COMMON.totvTitle' | translate }}</qlv-mobile-toolbar>
    }
    <div class="work-page">
      <h1 [class.sr-only]="store.isMobileBuild">{{ 'COMMON.totvTitle' | translate }}</h1>
      @if (online) {
        <mat-tab-group
          animationDuration="0ms"
          [mat-stretch-tabs]="store.isMobileBuild"
          [selectedIndex]="selectedTab()"
          (selectedIndexChange)="chooseTab($event)"
        >
          @for (tab of tabs; track tab.view) {
            <mat-tab [label]="tab.label | translate">
              <!-- Made when the tab is opened: a tournament may have ended meanwhile. -->
              <ng-template matTabContent>
                <qlv-band-of-the-week-preview [filter]="tab.view" [spacing]="15">
                  {{ tab.empty | translate }}
                </qlv-band-of-the-week-preview>
              </ng-template>
            </mat-tab>
          }
        </mat-tab-group>
      }
    </div>
  `,
  styles: `
    .work-page {
      --page-width: 820px;
    }
    qlv-band-of-the-week-preview {
      padding-inline: var(--space-2);
    }
  `,
})
export class ViruPageComponent {
  protected readonly store = inject(AppStore);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  protected readonly online = openOnlinePage();

  protected readonly tabs = tabs;
  /**
   * Starts at 1, the index of 'active'. It must stand above `following`, whose subscription can
   * fire while the fields are still being set up.
   */
  protected readonly selectedTab = signal(tabs.findIndex(({ view }) => view === 'active'));

  /** The address chooses the tab only until a tab has been chosen, by the address or by the user. */
  private readonly following = this.route.queryParamMap
    .pipe(
      map((query) => query.get('tab')?.toLowerCase()),
      filter(Boolean),
      take(1),
      takeUntilDestroyed(),
    )
    .subscribe((asked) => {
      // The address was lower-cased, so `?tab=Future` gives 2. An unknown name gives -1: the tab
      // stays as it is, and later addresses are not read either.
      const index = tabs.findIndex(({ view }) => view === asked);
      if (index >= 0) this.selectedTab.set(index);
    });

  protected chooseTab(index: number): void {
    // Without this, a subscription still waiting for its first tab would react to the navigation
    // below. Once it has completed, the call does nothing.
    this.following.unsubscribe();
    this.selectedTab.set(index);
    // Empty commands with `relativeTo` stay on this route and change just the query. `replaceUrl`
    // adds no history entry, so Back leaves the page instead of stepping through tabs.
    void this.router.navigate([], { relativeTo: this.route, queryParams: { tab: tabs[index].view }, replaceUrl: true });
  }
}
