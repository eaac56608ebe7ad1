/*
 * Loads a user's band battles page by page for one filter at a time. The filter comes from the
 * `tab` input with `dashboard`, otherwise from the address. A new filter puts the page back to 1
 * and brings an empty cache; filter, page and cache together are what the resource loads by, so a
 * change to one of them runs its loader, which asks the service only for pages the cache lacks.
 * Offline, nothing loads and the user is sent to `/play`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, model, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatTabsModule } from '@angular/material/tabs';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsComponent } from '#app/competitions/list/competitions.component';
import { DatePipe } from '#app/core/display/date.pipe';
import { CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { MessageService } from '#app/kit/dialogs/message.service';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { asCompetition, type BandBattle, type BattleStatus } from './band-battle';
import { BattlesService } from './battles.service';

/** The rows of each page that was fetched so far, by the page's number. */
export class PagedList<T = unknown> {
  /**
   * Pages count from 1, and a missing key means that the page was not fetched yet.
   */
  pages: Record<number, T[]> = {};
  total = 0;
}

/**
 * The order matters: a tab's place here is the number that stands in the address.
 */
const tabs = [
  { filter: 'past', label: 'BATTLES.previous' },
  { filter: 'present', label: 'BATTLES.current' },
  { filter: 'future', label: 'BATTLES.upcoming' },
] as const;
const statuses = {
  past: CompetitionStatus.Past,
  present: CompetitionStatus.Active,
  future: CompetitionStatus.Upcoming,
};
const pageSize = 15;

/**
 * The band battles of the signed-in user. It is a page with three tabs or, with `dashboard`, one list within another
 * screen. Neither is shown anywhere yet.
 */
@Component({
  selector: 'qlv-student-battles',
  imports: [
    CompetitionsComponent,
    DatePipe,
    DvCheckboxComponent,
    Loaded,
    MatTabsModule,
    MobileToolbarComponent,
    NgTemplateOutlet,
    PageComponent,
    PaginatorComponent,
    TranslatePipe,
  ],
  templateUrl: './student-battles.component.html',
})
export class StudentBattlesComponent {
  private readonly battlesService = inject(BattlesService);
  private readonly router = inject(Router);
  private readonly params = toSignal(inject(ActivatedRoute).paramMap);
  protected readonly store = inject(AppStore);

  /** Shows only one list, without the page around it. */
  readonly dashboard = input(false);
  /** Adds a box to each battle, to choose battles with. */
  readonly editMode = input(false);
  /** Says which battles to show with `dashboard`. The page takes that from its address. */
  readonly tab = input<BattleStatus>('present');
  readonly selected = model<readonly BandBattle[]>([]);

  protected readonly tabs = tabs;
  protected readonly pageSize = pageSize;
  /**
   * The address is text: '2' gives 2, so 'future'. A missing or unknown value gives -1 from
   * `indexOf`, which becomes 0, so 'past'.
   */
  protected readonly tabIndex = computed(() => Math.max(0, ['0', '1', '2'].indexOf(this.params()?.get('tab') ?? '')));
  private readonly filter = computed(() => (this.dashboard() ? this.tab() : tabs[this.tabIndex()].filter));
  protected readonly listFilter = computed(() => ({ status: statuses[this.filter()] }));
  protected readonly page = linkedSignal({ source: this.filter, computation: () => 1 });
  private readonly cache = linkedSignal({ source: this.filter, computation: () => new PagedList<BandBattle>() });

  /**
   * Read once, at creation: a connection that changes later neither starts nor stops the loading.
   */
  private readonly offline = this.store.offline;
  protected readonly shown = resource({
    params: () => (this.offline ? undefined : { filter: this.filter(), page: this.page(), cache: this.cache() }),
    loader: async ({ params: { filter, page, cache } }) => {
      // The cache comes with the request, so an answer that arrives after a change of filter lands
      // in the old cache, not among the new filter's pages. Filling it changes no signal and so
      // starts no further load.
      if (!cache.pages[page]) {
        const answer = await this.battlesService.getPaginatedBotbs(filter, pageSize, page);
        // An empty answer or a bare array counts as a failure, and nothing is cached for that
        // page.
        if (!answer || Array.isArray(answer)) throw new Error('The band battles could not be loaded');
        cache.pages[page] = answer.botbs;
        cache.total = answer.length;
      }
      return { battles: cache.pages[page], competitions: cache.pages[page].map(asCompetition), total: cache.total };
    },
  });

  /**
   * Reading `value()` of a failed resource throws, so `hasValue()` is asked first; without a value
   * the list is empty.
   */
  readonly battles = computed(() => (this.shown.hasValue() ? this.shown.value().battles : []));

  constructor() {
    if (this.offline) {
      inject(MessageService).offlineMessage({ id: 'Battles Page' });
      void this.router.navigateByUrl('/play');
    } else {
      this.store.fullHeight = false;
    }
  }

  reload(): void {
    // Page 1 may be set already; it is the new cache object that makes the resource load again.
    this.page.set(1);
    this.cache.set(new PagedList());
  }

  protected changeTab(index: number): void {
    // Only the address changes here; `tabIndex` follows from it.
    void this.router.navigate(['/tournaments', index]);
  }

  protected tick(battle: BandBattle, ticked: boolean): void {
    // Battles are compared as objects. Paging back finds the same objects in the cache, so
    // unticking still works there.
    this.selected.update((battles) => (ticked ? [...battles, battle] : battles.filter((other) => other !== battle)));
  }
}
