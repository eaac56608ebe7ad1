import { Component, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { DateFactory } from '#app/core/display/date-factory';
import { tickingClock } from '#app/core/display/ticking-clock';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { AppStore } from '#app/core/state/app.store';
import { AbandonedGameTracker } from '#app/game/left-games/abandoned-game.tracker';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { Play2Service } from './data/play2.service';
import { OfflinePlayService } from './offline-play.service';
import { Play2BgComponent } from './play2-bg.component';

/**
 * The last thank-a-teacher day, which is over. The next one needs a new date here, and a new setting that notes who has
 * seen the poster.
 */
const posterEnds = new Date(2023, 5, 23).getTime();

const today = () => DateFactory.new().format('YYYY-MM-DD');
const warnOfUnsent = (failure: unknown) => console.warn(`Waiting games not sent: ${errorToText(failure)}`);

/** The frame of the play hub. Each time it opens it brings the pupil's data up to date and sends what had to wait. */
@Component({
  imports: [LoadingComponent, Play2BgComponent, RouterOutlet],
  template: `
    <qlv-play2-bg />
    <main class="content">
      @if (loading()) {
        <div class="waiting"><qlv-loading /></div>
      } @else {
        <router-outlet (activate)="renewOnNewDay()" />
      }
    </main>
  `,
  styles: `
    .content {
      position: relative;
      min-block-size: calc(100dvh - var(--toolbar-height));
    }
    .waiting {
      display: grid;
      place-items: center;
      min-block-size: inherit;
      /* A quick opening shows no spinner. */
      animation: appear 200ms 300ms backwards;
    }
    @keyframes appear {
      from {
        opacity: 0;
      }
    }
  `,
})
export class Play2Page {
  private readonly store = inject(AppStore);
  private readonly play2Service = inject(Play2Service);
  private readonly playService = injectAsync(() =>
    import('#app/game/engine/play.service').then((module) => module.PlayService),
  );
  private readonly pendingGames = injectAsync(() =>
    import('#app/game/engine/saving/pending-games.service').then((module) => module.PendingGamesService),
  );
  private readonly offlinePlay = inject(OfflinePlayService);
  private readonly abandonedGameTracker = inject(AbandonedGameTracker);
  private readonly reports = inject(ErrorReportService);
  private readonly dialog = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly loading = signal(true);
  /** The day whose practice and sessions the hub shows: a tablet may lie open overnight. */
  private shownDay = today();
  /** The day began without a connection, as on a tablet that has just woken: the hub shows what the device knew. */
  private isLastKnown = false;

  constructor() {
    this.store.customToolbar = true;
    this.store.fullHeight = false;
    this.destroyRef.onDestroy(() => (this.store.customToolbar = false));
    void this.open();
    effect(() => {
      // Waiting games are sent at once, before the hub's data and the engine are there: a pupil may stay only a moment.
      if (this.store.pendingGameSaves.length) this.pendingGames().catch(warnOfUnsent);
    });
    const now = tickingClock(60_000);
    effect(() => {
      now();
      const isOffline = !!this.store.offline;
      untracked(() => this.renewOnNewDay(isOffline));
    });
  }

  protected renewOnNewDay(isOffline = !!this.store.offline): void {
    if (document.hidden || (this.shownDay === today() && (isOffline || !this.isLastKnown))) return;
    this.shownDay = today();
    this.isLastKnown = isOffline;
    void this.load();
  }

  private async load(): Promise<void> {
    try {
      await this.play2Service.setupData();
    } catch (failure) {
      console.warn(`The play hub is not up to date: ${errorToText(failure)}`);
      this.reports.captureException(failure);
      await this.play2Service.useLastKnown();
    }
  }

  private async open(): Promise<void> {
    await this.load();
    // Whoever has gone to another page meanwhile may be reading there, or playing.
    if (!this.destroyRef.destroyed) {
      void this.abandonedGameTracker.checkForAbandonedGames();
      this.loading.set(false);
      window.scrollTo(0, 0);
    }
    setTimeout(() => void this.startEngine(), 500);
    // What is only needed without a connection comes last.
    setTimeout(() => this.offlinePlay.cachePrerequisiteGameData(), 1000);
    await this.offerPoster();
  }

  /** Starts the game engine, after the hub has been drawn: starting its sound takes as long as drawing the hub. */
  private async startEngine(): Promise<void> {
    try {
      (await this.playService()).initOfflinePendingSaves();
    } catch (failure) {
      warnOfUnsent(failure);
    }
  }

  private async offerPoster(): Promise<void> {
    const { isStudent, isManager, settings } = this.store;
    if (!isStudent || isManager || settings.teacherDayPosterShown5 || Date.now() >= posterEnds) return;
    const { TeacherDayPosterDialogComponent } = await import('./poster/teacher-day-poster-dialog.component');
    this.dialog.open(TeacherDayPosterDialogComponent, { panelClass: 'teacher-day-poster', disableClose: true });
  }
}
