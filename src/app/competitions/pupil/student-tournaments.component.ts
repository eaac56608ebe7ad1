import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, linkedSignal, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatTabsModule } from '@angular/material/tabs';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { StatusFilterComponent } from '#app/competitions/list/status-filter.component';
import type { ViruStatus } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';
import { injectLateSound } from '#app/play/hub/home/late-sound';
import { openOnlinePage } from '#app/play/hub/open-online-page';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { BandOfTheWeekPreviewComponent } from '#app/tournaments/pupil/band-of-the-week-preview.component';
import { eventsIn, type PupilEvent, PupilEventsService } from '#app/tournaments/pupil/pupil-events.service';
import { PupilBattlesComponent } from './pupil-battles.component';

const eventViews = {
  present: { view: 'active', empty: 'viru.noActiveCompetitions' },
  future: { view: 'future', empty: 'viru.noUpcomingCompetitions' },
  past: { view: 'completed', empty: 'viru.noCompletedCompetitions' },
} as const;

/**
 * The pupils' page of the competitions in which their correct answers count: the school's battles, and tournaments
 * between schools.
 */
@Component({
  selector: 'qlv-student-tournaments',
  imports: [
    BandOfTheWeekPreviewComponent,
    DvIconComponent,
    HelpDialogDirective,
    Loaded,
    MatTabsModule,
    MobileToolbarComponent,
    NgTemplateOutlet,
    PupilBattlesComponent,
    StatusFilterComponent,
    TranslatePipe,
  ],
  templateUrl: './student-tournaments.component.html',
  styles: `
    .work-page {
      --page-width: 1000px;
    }
    .tab {
      padding: var(--space-3) var(--space-1);
    }
  `,
})
export class StudentTournamentsComponent {
  protected readonly store = inject(AppStore);
  private readonly pupilEvents = inject(PupilEventsService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly playSound = injectLateSound('electricGuitar');
  protected readonly online = openOnlinePage();

  private readonly path = toSignal(this.route.paramMap, { requireSync: true });
  protected readonly query = toSignal(this.route.queryParamMap, { requireSync: true });
  /** 0 is the tab of battles, 1 that of tournaments between schools. */
  protected readonly selectedTab = computed(() => Number(/^(totv|topofthevorls)$/.test(this.path().get('type') ?? '')));

  protected readonly filter = linkedSignal((): ViruStatus => {
    // Each tab begins with what the address asks for.
    this.selectedTab();
    const asked = this.query().get('filter');
    return asked === 'future' || asked === 'past' ? asked : 'present';
  });
  protected readonly shown = computed(() => eventViews[this.filter()]);

  /**
   * The events that were loaded so far. A list is asked for again only while it has none for the chosen filter, or
   * when one has ended since.
   */
  private readonly viruList: Record<'over' | 'open', PupilEvent[]> = { over: [], open: [] };
  protected readonly events = resource({
    params: () => (this.online && this.selectedTab() ? this.shown().view : undefined),
    loader: async ({ params: view }) => {
      const { over, open } = this.viruList;
      const hasEnded = ({ id, status }: PupilEvent) => status === 'past' && !over.some((event) => event.id === id);
      const list = view === 'completed' ? 'over' : 'open';
      const isOld = !eventsIn(view, this.viruList[list]).length || (list === 'over' && open.some(hasEnded));
      if (isOld) this.viruList[list] = await this.pupilEvents.load(view);
      return this.viruList[list];
    },
  });

  constructor() {
    effect(() => {
      const asked = Number(this.query().get('open'));
      const event = this.events.hasValue() && this.events.value().find(({ id }) => Number(id) === asked);
      // The event's page replaces this address: otherwise the Back button would lead here, and straight on again.
      if (event) void this.router.navigateByUrl(this.pupilEvents.pageOf(event), { replaceUrl: true });
    });
  }

  /** The address keeps the choice, so that the way back from a tournament leads to it. */
  protected chooseFilter(filter: ViruStatus): void {
    this.filter.set(filter);
    void this.router.navigate([], { relativeTo: this.route, queryParams: { filter }, replaceUrl: true });
  }

  protected chooseTab(index: number): void {
    if (index === this.selectedTab()) return;
    this.playSound();
    const tab = index ? 'topofthevorls' : 'battles';
    const queryParams = { filter: this.query().get('filter') };
    void this.router.navigate([`${rolePrefix(this.store)}/tournaments/${tab}`], { queryParams });
  }
}
