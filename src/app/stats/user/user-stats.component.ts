/*
 * Keeps track of the open panel and loads the data behind the panels. The time of the last game is
 * loaded at once, while the data for the Studio and the gigs waits until their panel is first
 * opened. `opened` notes that panel, which turns the params of its resource from undefined into
 * the user's id and so starts the load. Another user id resets both the open panel and the note of
 * those opened before.
 */
import { Component, computed, effect, inject, input, linkedSignal, resource, untracked } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { UserStatsApi } from '#app/game/stats/user-stats.api';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { KeepsPlaceDirective } from '#app/kit/presses/keeps-place.directive';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { PlayLobbyService } from '#app/play/hub/data/play-lobby.service';
import { UserStatsEffortComponent } from './effort/user-stats-effort.component';
import { UserStatsFluencyComponent } from './fluency/user-stats-fluency.component';
import { GigChartComponent } from './gigs/gig-chart.component';
import { UserGigsComponent } from './gigs/user-gigs.component';
import { PupilSummaryHistoryComponent } from './sessions/pupil-summary-history.component';
import type { StatsUser } from './stats-user';
import { StudioScoresComponent } from './studio/studio-scores.component';

type Panel = 'fluency' | 'effort' | 'studio' | 'gigs' | 'sessions';

/** Milliseconds. The statistics appear without the time of the last game if that takes longer to load. */
const patienceMs = 4000;

/** Shows the statistics of one user in panels. Only one of them is open at a time. */
@Component({
  selector: 'qlv-user-stats',
  imports: [
    DatePipe,
    GigChartComponent,
    KeepsPlaceDirective,
    Loaded,
    LoadingComponent,
    MatExpansionModule,
    NotLoadedComponent,
    PupilSummaryHistoryComponent,
    StudioScoresComponent,
    TranslatePipe,
    UserGigsComponent,
    UserStatsEffortComponent,
    UserStatsFluencyComponent,
  ],
  templateUrl: './user-stats.component.html',
  styleUrl: './user-stats.component.scss',
})
export class UserStatsComponent {
  protected readonly store = inject(AppStore);
  private readonly userStatsApi = inject(UserStatsApi);
  private readonly users = inject(UserService);
  private readonly lobby = inject(PlayLobbyService);
  private readonly gameApi = inject(GameApi);
  private readonly logApi = inject(LogApi);

  readonly user = input.required<StatsUser>();
  /** Lets teachers delete games in the Studio. No host passes this yet. */
  readonly manage = input<boolean>();

  /** Everything is loaded by this id. A new record of the same user therefore changes nothing. */
  private readonly userId = computed(() => Number(this.user().id));
  protected readonly isOwnStudentStats = computed(
    () => this.store.isStudent && this.userId() === Number(this.store.user?.id),
  );
  protected readonly hasSessions = computed(() => this.store.isStudent && !this.store.isFamily && !this.store.isTutor);
  protected readonly studioTitle = `userStats.${this.store.appInfo.gameTitles.studio}`;
  protected readonly gigsTitle = `userStats.${this.store.appInfo.gameTitles.gig}`;

  /**
   * Null means that no panel is open. Another user starts with the fluency panel again, whatever
   * was open before.
   */
  protected readonly open = linkedSignal<number, Panel | null>({ source: this.userId, computation: () => 'fluency' });
  /**
   * Unlike `open`, this still holds a panel after it is closed. Closing therefore doesn't drop the
   * loaded data.
   */
  private readonly everOpened = linkedSignal<number, readonly Panel[]>({ source: this.userId, computation: () => [] });
  protected readonly pupilSessionsOpened = computed(() => this.everOpened().includes('sessions'));

  protected readonly lastseen = resource({
    params: this.userId,
    loader: ({ params }) => this.getLastSeen(params),
  });
  /**
   * While the params are undefined, the resource stays idle and sends nothing. Opening some other
   * panel later changes `everOpened`, but the computed id stays the same, so the data isn't loaded
   * twice.
   */
  protected readonly studio = resource({
    params: computed(() => (this.everOpened().includes('studio') ? this.userId() : undefined)),
    loader: ({ params }) => this.getStudioData(params),
  });
  protected readonly baselineGames = resource({
    params: computed(() => (this.everOpened().includes('gigs') ? this.userId() : undefined)),
    loader: ({ params }) => this.getGigData(params),
  });

  /** Whether it has been logged that the pupil has seen this panel. */
  private fluencyStatsOpened = false;

  constructor() {
    // The effect follows the open panel and the state of the load. It waits until loading has
    // ended, with or without success. `untracked` keeps signals that are read during the logging
    // from running it again.
    effect(() => {
      if (this.open() === 'fluency' && !this.lastseen.isLoading()) untracked(() => this.logFluencyPanelClicked());
    });
  }

  /**
   * The first opening only notes the panel, and the note starts any load that depends on it.
   * Opening the gigs again always asks for fresh data. The Studio is loaded again only if its last
   * load failed, and otherwise keeps what it has.
   */
  protected opened(panel: Panel): void {
    this.open.set(panel);
    // The list is replaced and not extended in place, because a signal tells of a change only when
    // it gets a new reference.
    if (!this.everOpened().includes(panel)) this.everOpened.update((panels) => [...panels, panel]);
    else if (panel === 'gigs') this.baselineGames.reload();
    else if (panel === 'studio' && this.studio.error()) this.studio.reload();
  }

  protected closed(panel: Panel): void {
    // When one panel replaces another, the old one may report its closing after the new one has
    // opened. By then `open` names the new panel, and setting null without this check would close
    // it.
    if (this.open() === panel) this.open.set(null);
  }

  /** When the user last played, in unix seconds. Null if they never have. */
  private async getLastSeen(userId: number): Promise<number | null> {
    const answer = answerOf(this.userStatsApi.lastSeen(userId));
    // An answer without a time becomes null, just like no answer at all. A time of 0 would be
    // kept, as `??` replaces only null and undefined.
    return (await withTimeout(answer, 'last play', patienceMs))?.lastSeen ?? null;
  }

  /**
   * The requests run one after the other. If one rejects, the later ones aren't sent and the whole
   * resource is in error. `opened` looks for that error in order to try again.
   */
  private async getStudioData(userId: number) {
    const userFull = await answerOf(this.users.getUserDetail$(userId));
    const recentGames = await answerOf(this.lobby.getStudentUserGame$(userId));
    const firstGames = await answerOf(this.users.getUserFirst10Studio(userId));
    return { userFull, recentGames, firstGames };
  }

  private getGigData(userId: number) {
    return answerOf(this.gameApi.baselineGames(userId));
  }

  private logFluencyPanelClicked(): void {
    if (this.fluencyStatsOpened || !this.store.isStudent) return;
    // The flag is set before the request goes out, so that another run of the effect meanwhile
    // doesn't log a second time. A failure takes it back. As it is a plain field, this doesn't
    // start the effect by itself; the next attempt comes with the next run, such as when the panel
    // is opened again.
    this.fluencyStatsOpened = true;
    this.logApi.link('Pupil Fluency Stats Old Location', null).subscribe({
      error: () => (this.fluencyStatsOpened = false),
    });
  }
}
