/*
 * Builds the tabs from the fixed ones that the user may see and the events loaded for the school,
 * and opens the one that the address names. The constructor's order matters: it reads the address,
 * puts in the events that the route has resolved, looks up the tab, and starts the `SchoolBattles`
 * that this page shares with the battles tab. A battle link is taken out of the address after the
 * first render. Meanwhile a subscription to the address shows the tour whenever the battles are
 * reached.
 */
import { afterNextRender, Component, computed, DOCUMENT, inject, resource, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatTabsModule } from '@angular/material/tabs';
import { ActivatedRoute, type Params, Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { distinctUntilChanged, exhaustMap, filter, map } from 'rxjs';
import { CompetitionGroupsTreeComponent } from '#app/competitions/groups/competition-groups-tree.component';
import { VorlslamChallengesComponent } from '#app/competitions/vorl-slams/vorlslam-challenges.component';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvHelpButtonComponent } from '#app/kit/dv/buttons/dv-help-button.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import type { TabSlug } from '#app/shell/nav/tab-slugs';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';
import { Viru2PageComponent } from '#app/tournaments/page/viru2-page.component';
import { environment } from '#env';
import { BattlesTabComponent } from './battles-tab.component';
import { TourDialogService } from './promo/tour-dialog.service';
import { battleLinkOf, SchoolBattles } from './school-battles';
import { TopOfTheVorlsTabComponent } from './top-of-the-vorls-tab.component';
import { fixedTabsOf, hasEventTabs, helpUrlOf, isTrust, TabSlugs } from './tournament-tabs';

/** Where teachers run tournaments: a tab for each kind, and one for each event that the school may join. */
@Component({
  selector: 'qlv-manage-qlvo-online-tournaments',
  imports: [
    BattlesTabComponent,
    ChoiceComponent,
    CompetitionGroupsTreeComponent,
    DvHelpButtonComponent,
    Loaded,
    LoadingComponent,
    MatTabsModule,
    NotLoadedComponent,
    TabToUrlDirective,
    TopOfTheVorlsTabComponent,
    TranslatePipe,
    Viru2PageComponent,
    VorlslamChallengesComponent,
  ],
  templateUrl: './tournaments-page.component.html',
  styles: `
    .page-head {
      min-block-size: var(--touch);
    }
    .tab {
      padding: var(--space-4) var(--space-1) var(--space-2);
    }
  `,
  providers: [SchoolBattles],
  host: { class: 'work-page' },
})
export class TournamentsPageComponent {
  private readonly store = inject(AppStore);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly tourDialog = inject(TourDialogService);
  private readonly translate = inject(TranslateService);
  private readonly viruApi = inject(ViruApi);

  protected readonly slugs = TabSlugs;
  protected readonly fixedTabs = fixedTabsOf(this.store);
  protected readonly hasTabs = this.fixedTabs.length > 0 || hasEventTabs(this.store);

  protected readonly customCompetitions = resource({
    // Undefined keeps the resource idle, so nothing is requested for a trust, without the
    // permission or without an organisation.
    params: () => (hasEventTabs(this.store) ? this.store.org?.id : undefined),
    loader: ({ params }) => answerOf(this.viruApi.customCompetitions(params)),
  });
  /**
   * Reading the value of a failed resource throws, hence the check. While loading or after a
   * failure there are simply no events.
   */
  protected readonly events = computed(() =>
    this.customCompetitions.hasValue() ? this.customCompetitions.value() : [],
  );
  /**
   * Stays true after a failed load as well, since that leaves no value either.
   */
  protected readonly awaitsEvents = computed(() => hasEventTabs(this.store) && !this.customCompetitions.hasValue());
  /**
   * `selectedTabIndex` counts in this order, fixed tabs first: with two of them, the first event
   * has index 2.
   */
  protected readonly tabSlugs = computed((): TabSlug[] => [
    ...this.fixedTabs.map(({ label, slug }) => ({ label: this.translate.instant(label), slug })),
    ...this.events().map(({ name, slug }) => ({ label: name, slug: slug ?? '' })),
  ]);
  protected readonly showCustomGroups = signal(false);
  /** The tab that the address asks for within the tab of tournaments between schools. */
  protected readonly selectedTab = toSignal(
    this.route.paramMap.pipe(
      map((params) => params.get('tab')),
      filter(Boolean),
    ),
  );
  protected readonly selectedTabIndex = signal(0);
  protected readonly helpUrl = computed(() => helpUrlOf(this.store, this.tabSlugs()[this.selectedTabIndex()]?.slug));

  constructor() {
    // The address is read now, since the tabs change it as soon as they are drawn.
    const query = this.route.snapshot.queryParamMap;
    const link = battleLinkOf(query);
    const resolved = this.route.snapshot.data['customCompetitions'] as ViruEvent[] | undefined;
    // Must come before the lookup below. Without the events in place, an address that names one
    // would fall back to the first tab.
    if (resolved) this.customCompetitions.set(resolved);
    const asked = this.tabSlugs().findIndex(({ slug }) => slug === query.get('t'));
    // A missing or unknown `t` gives -1, which becomes the first tab.
    this.selectedTabIndex.set(Math.max(0, asked));

    // The service is created only if the battles tab exists. Without a link, it starts on the
    // first status that has battles.
    if (this.fixedTabs.some(({ slug }) => slug === TabSlugs.battles)) inject(SchoolBattles).start(link);
    if (link) {
      const t = query.get('t') ?? TabSlugs.battles;
      // Null removes a parameter from the address, so loading the page again doesn't reopen the
      // linked battle. The entry in the history is replaced, so Back doesn't return to the link.
      afterNextRender(() => this.changeQuery({ t, battleId: null, battleStatus: null }, true));
    }
    // Has to be called from the constructor, because `takeUntilDestroyed` without an argument
    // needs an injection context.
    if (!isTrust(this.store)) this.watchForTour();

    inject(DOCUMENT).defaultView?.scrollTo(0, 0);
  }

  protected refreshEvent(slug: string): void {
    reloadAfterChange(this.customCompetitions);
    // Unlike the clean-up of a link, this adds a history entry, so Back leads to the previous tab.
    if (this.route.snapshot.queryParamMap.get('t') !== slug) this.changeQuery({ t: slug }, false);
  }

  private changeQuery(queryParams: Params, replaceUrl: boolean): void {
    // The empty path stays on the current route, and merging keeps the parameters that aren't
    // named.
    void this.router.navigate([], { relativeTo: this.route, queryParams, queryParamsHandling: 'merge', replaceUrl });
  }

  /** Shows the tour each time the teacher comes to the battles, until they ask not to see it again. */
  private watchForTour(): void {
    // Emits at once for the current address, where a missing `t` counts as the battles. Other
    // parameters may change without showing the tour again; going to another tab and back gives
    // true, false, true and shows it twice. A return while the dialog is still open is ignored.
    this.route.queryParamMap
      .pipe(
        map((query) => (query.get('t') ?? TabSlugs.battles) === TabSlugs.battles),
        distinctUntilChanged(),
        filter(Boolean),
        exhaustMap(() => this.showTourDialog()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  private showTourDialog(): Promise<void> {
    // The key is what gets stored when the user dismisses the tour, so a renamed key would show it
    // to them again. `canDismiss` is left out and defaults to true.
    return this.tourDialog.showDialog('tournamentsTour', {
      title: this.translate.instant('tournamentsPromo.title'),
      heading: this.translate.instant('tournamentsPromo.heading'),
      intro: this.translate.instant('tournamentsPromo.intro'),
      videoTitle: this.translate.instant('tournamentsPromo.videoTitle'),
      videoUrl: environment.tournamentsTourVideoUrl,
      width: '560px',
      height: '315px',
    });
  }
}
