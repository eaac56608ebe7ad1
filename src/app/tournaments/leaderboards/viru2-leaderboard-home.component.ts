import { Component, computed, DestroyRef, inject, input, resource, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import type { LeaderboardNameSettings } from '#app/core/net/endpoints/tournament/viru2-records';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { action } from '#app/kit/state/action';
import { keepFresh } from '#app/kit/state/keep-fresh';
import { Loaded } from '#app/kit/state/loaded.component';
import { FullscreenService } from '#app/kit/frames/fullscreen.service';
import { hasNavbarBelow } from '#app/play/hub/phone-bars';
import { openCertificatesDialog } from '#app/tournaments/certificates/open-certificates-dialog';
import type { RankedPage, Viru2LeaderboardFilter } from '#app/tournaments/data/leaderboard-records';
import { schoolFiltersOf, Viru2Service } from '#app/tournaments/data/viru2.service';
import { SideNavLayoutComponent } from '#app/tournaments/layout/side-nav-layout.component';
import { SidebarCardComponent } from '#app/tournaments/layout/sidebar-card.component';
import { TrafficNoticeComponent } from '#app/tournaments/layout/traffic-notice.component';
import { settingsAfter } from './filters/filter-rules';
import { Viru2LeaderboardCustomFiltersComponent } from './filters/viru2-leaderboard-custom-filters.component';
import { Viru2LeaderboardRankbySelectorComponent } from './filters/viru2-leaderboard-rankby-selector.component';
import { Viru2LeaderboardHeaderComponent } from './header/viru2-leaderboard-header.component';
import { buildLeaderboards, type Viru2LeaderboardKind } from './leaderboard-kinds';
import { Viru2LeaderboardComponent } from './table/viru2-leaderboard.component';
import { Viru2LeaderboardSelectorComponent } from './viru2-leaderboard-selector.component';

/** Everything that decides which rows are loaded. */
interface View {
  readonly viru: ViruEvent;
  readonly kind: Viru2LeaderboardKind;
  readonly settings: Viru2LeaderboardFilter;
  /** The rows of an event that is over say who has earned a certificate. */
  readonly isOver: boolean;
}

/** The tab "Leaderboards" of an event's page. It has the chosen kind and settings, loads the rows and renews them. */
@Component({
  selector: 'qlv-viru2-leaderboard-home',
  imports: [
    DvProcessingPauseAlertComponent,
    Loaded,
    SideNavLayoutComponent,
    SidebarCardComponent,
    TrafficNoticeComponent,
    TranslatePipe,
    Viru2LeaderboardComponent,
    Viru2LeaderboardCustomFiltersComponent,
    Viru2LeaderboardHeaderComponent,
    Viru2LeaderboardRankbySelectorComponent,
    Viru2LeaderboardSelectorComponent,
  ],
  templateUrl: './viru2-leaderboard-home.component.html',
  styleUrl: './viru2-leaderboard-home.component.scss',
})
export class Viru2LeaderboardHomeComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);
  private readonly fullscreen = inject(FullscreenService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);
  private readonly viru2Service = inject(Viru2Service);

  readonly viru = input.required<ViruEvent>();
  readonly adminOverride = input(false);
  readonly isTeacher = input(false);
  /** Set when the page has a side navigation that takes some of its width. */
  readonly hasSidebar = input(false);

  protected readonly highlightMySchool = toSignal(this.viru2Service.highlightOnlyMySchool$, { requireSync: true });
  /** Whether a phone's navigation bar lies below the page, so that the bar with the choices stands above it. */
  protected readonly isMobileBuild = computed(() => this.store.isMobileBuild || hasNavbarBelow(this.store));
  protected readonly isUkSchool = computed(() => this.store.org?.country === 'United Kingdom');
  protected readonly leaderboards = computed(() => buildLeaderboards(this.viru().leaderboards, this.isUkSchool()));
  protected readonly hasFilters = computed(
    () => this.viru().showSchoolResults || schoolFiltersOf(this.viru()).length > 0,
  );

  private readonly chosenKind = signal<Viru2LeaderboardKind['type'] | null>(null);
  /**
   * The settings as the viewer chose them. Some kinds don't allow the chosen ranking; it comes back with the next kind
   * that does.
   */
  private readonly chosen = signal<Viru2LeaderboardFilter>({ rankBy: 'userAvg' });
  protected readonly view = computed<View | undefined>(
    () => {
      const kind = this.leaderboards().find(({ type }) => type === this.chosenKind()) ?? this.leaderboards().at(0);
      const isOver = this.viru().status === 'past';
      return kind && { viru: this.viru(), kind, settings: settingsAfter(kind, this.chosen()), isOver };
    },
    { equal: isSameView },
  );

  protected readonly leaderboardNameSettings = computed((): LeaderboardNameSettings => {
    const { org } = this.store;
    const titleOf = (type: string) => schoolFiltersOf(this.viru()).find((filter) => filter.type === type)?.title;
    return {
      leaderboard: this.view()?.kind.name,
      org: org?.name,
      region: this.viru().regionName,
      schoolType: titleOf('schoolType'),
      country: org?.country || this.translate.instant('viruBoards.country'),
      ukSubCountry: org?.ukSubCountry || titleOf('ukSubCountry'),
      ukSubRegion: org?.ukSubRegion || titleOf('ukSubRegion'),
    };
  });

  protected readonly board = resource({ params: this.view, loader: ({ params }) => this.fetchData(params, false) });
  /** The rows for the present settings. Undefined while they are loading, and after a failure. */
  protected readonly page = computed(() => (this.board.hasValue() ? this.board.value() : undefined));
  protected readonly nextUpdateTs = keepFresh(
    this.board,
    () => (this.page()?.autoRefresh ?? 0) * 1000,
    () => this.fetchData(this.view()!, true),
  );

  protected readonly openCertificates = action(async () => {
    const [view, page] = [this.view(), this.page()];
    if (!view || !page || !(this.adminOverride() || view.isOver)) return;
    // In full screen, a dialog outside the leaderboard couldn't be seen or used.
    if (this.fullscreen.isFullScreen()) await document.exitFullscreen();
    await openCertificatesDialog(this.dialog, this.destroyRef, {
      viru: view.viru,
      adminOverride: this.adminOverride(),
      showAllOrSelectedPanel: true,
      activeLeaderboard: view.kind,
      leaderboardSettings: view.settings,
      leaderboardNameSettings: this.leaderboardNameSettings(),
      results: page.results,
    });
  });

  /** Shows another kind of leaderboard. Filters that it doesn't have are switched off, and stay off afterwards. */
  protected loadLeaderboard(kind: Viru2LeaderboardKind): void {
    this.chosenKind.set(kind.type);
    this.chosen.update((chosen) => ({ ...settingsAfter(kind, chosen), rankBy: chosen.rankBy }));
  }

  /** Takes on new settings, but no ranking from a kind that has only one. */
  protected updateSettings(settings: Viru2LeaderboardFilter): void {
    const { userAvg, total } = this.view()!.kind.scores;
    this.chosen.update(({ rankBy }) => (userAvg && total ? settings : { ...settings, rankBy }));
  }

  protected openFullscreen(card: HTMLElement): void {
    this.fullscreen.toggleFullScreen(card);
  }

  private fetchData({ viru, kind, settings }: View, bypassCache: boolean): Promise<RankedPage | undefined> {
    const filter = { ...settings, bypassCache };
    const orgId = Number(this.store.org?.id);
    switch (kind.type) {
      case 'school':
        return this.viru2Service.schoolResults(viru, orgId, filter);
      case 'class':
        return this.viru2Service.bandResults(viru, orgId, filter);
      case 'pupil':
        return this.viru2Service.pupilResults(Number(this.store.user?.id), viru, orgId, filter);
      default:
        return this.viru2Service[`${kind.type}Results`](viru, filter);
    }
  }
}

function isSameView(one: View | undefined, other: View | undefined): boolean {
  const isSameBoard = one?.viru === other?.viru && one?.kind === other?.kind;
  return (
    isSameBoard && one?.isOver === other?.isOver && JSON.stringify(one?.settings) === JSON.stringify(other?.settings)
  );
}
