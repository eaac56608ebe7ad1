import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, firstValueFrom, skip, Subject, switchMap } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import type { RetryStatus } from '#app/core/net/clients/legacy-rules';
// eslint-disable-next-line no-restricted-imports -- shows how the client's calls are doing, and makes none
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { injectAsync } from '#app/core/platform/inject-async';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { AppStore } from '#app/core/state/app.store';

/** Milliseconds until a try counts as failed: more than the upload waits for further games before it starts. */
const SAVING_LIMIT_MS = 4000;
const ASK_AGAIN_MS = 2000;
/** Time in which a pupil looks at the results before a message lies over them. */
const RESULTS_FIRST_MS = 5000;

/**
 * A thin bar at the bottom of every page. It says that there is no connection, or that finished games wait for one; a
 * tap tries again.
 */
@Component({
  selector: 'qlv-offline-indicator',
  imports: [TranslatePipe],
  template: `
    @if (isShown()) {
      <button type="button" (click)="retrySaves()">
        @if (text(); as key) {
          <span role="status" [class.long]="isLost()">{{ 'offlineIndicator.' + key | translate }}</span>
        }
      </button>
    }
    @if (saving()) {
      <span class="progress" role="progressbar" [attr.aria-label]="'offlineIndicator.saving' | translate"></span>
    }
  `,
  styleUrl: './offline-indicator.component.scss',
})
export class OfflineIndicatorComponent {
  readonly retryingStatus = signal<RetryStatus | null>(null);
  readonly saving = computed(() => this.retryingStatus() === 'saving' || this.store.savingPendingGames);

  private readonly store = inject(AppStore);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly logoutService = inject(LogoutService);
  private readonly notices = inject(NoticesService);
  private readonly play2Api = injectAsync(() =>
    import('#app/game/engine/saving/play2.api').then((module) => module.Play2Api),
  );
  private readonly pendingGames = injectAsync(() =>
    import('#app/game/engine/saving/pending-games.service').then((module) => module.PendingGamesService),
  );

  private readonly hasWaitingGames = computed(() => this.store.pendingGameSaves.length > 0);
  protected readonly isLost = computed(() => this.hasWaitingGames() && !this.saving());
  protected readonly isShown = computed(
    () =>
      this.store.offline ||
      this.hasWaitingGames() ||
      this.saving() ||
      ['waiting', 'offline'].includes(this.retryingStatus() ?? ''),
  );
  /** Whether the session has ended during a game: that game is sent after the next sign-in. */
  private readonly waitsForLogin = computed(() => this.hasWaitingGames() && !!this.logoutService.afterPage());
  protected readonly text = computed(() => {
    if (this.isLost()) return this.waitsForLogin() ? 'keptUntilLogin' : 'lostConnectionGamesNotSaved';
    if (this.store.offline || this.retryingStatus() === 'offline') return 'noInternetConnection';
    if (this.retryingStatus() === 'waiting') return 'retrying';
    return this.saving() ? 'saving' : null;
  });

  constructor() {
    const api = inject(QlvoApi);
    api.retryStatus.pipe(takeUntilDestroyed()).subscribe((status) => this.retryingStatus.set(status));
    api.retryRequestsSubject.pipe(skip(1), takeUntilDestroyed()).subscribe(() => void this.retrySaves());

    // With the connection back, a failure for the lack of one is over, and what had to wait is sent.
    effect(() => {
      if (this.store.offline) return;
      this.retryingStatus.update((status) => (status === 'offline' ? null : status));
      untracked(() => this.hasWaitingGames() && void this.retrySaves());
    });

    // The browser may have a connection all the while, and only one answer was lost. Then the server is asked, until it
    // can be reached.
    effect((onCleanup) => {
      if (this.store.offline || this.retryingStatus() !== 'offline') return;
      const ask = async () => {
        if (await api.isReachable()) this.retryingStatus.update((status) => (status === 'offline' ? null : status));
      };
      const asking = setInterval(() => void ask(), ASK_AGAIN_MS);
      onCleanup(() => clearInterval(asking));
    });

    effect((onCleanup) => {
      if (!this.waitsForLogin()) return;
      const [title, message] = [{ key: 'offlineIndicator.keptTitle' }, { key: 'offlineIndicator.keptUntilLogin' }];
      const telling = setTimeout(() => {
        this.logoutService.afterPage.update((logout) => logout && { ...logout, isTold: true });
        void this.notices.alert({ title, message });
      }, RESULTS_FIRST_MS);
      onCleanup(() => clearTimeout(telling));
    });

    // The code that sends games comes with the first sign-in: nobody else can send any.
    const signedIn = new Subject<void>();
    signedIn
      .pipe(
        switchMap(() => this.play2Api()),
        switchMap((play) => play.gameSubmissionStatus),
        filter((status) => status !== null),
        takeUntilDestroyed(),
      )
      .subscribe((status) => this.retryingStatus.set(status));
    const following = effect(() => {
      if (!this.store.isLoggedIn) return;
      signedIn.next();
      following.destroy();
    });
    // This service sends the games that wait, as soon as it is made. Outside the play hub nobody else makes it, and
    // without a connection its code can't come.
    const sending = effect(() => {
      if (this.store.offline || !this.store.isLoggedIn || !this.hasWaitingGames()) return;
      this.pendingGames().then(
        () => sending.destroy(),
        (error) => console.warn(`Waiting games not sent: ${errorToText(error)}`),
      );
    });
  }

  async retrySaves(): Promise<void> {
    const userId = this.store.user?.id;
    if (this.saving() || !userId) return;
    this.retryingStatus.set('saving');
    setTimeout(() => this.retryingStatus.update((status) => (status === 'saving' ? 'error' : status)), SAVING_LIMIT_MS);
    try {
      await firstValueFrom(this.offlineGames.savePendingGames(userId, this.store), { defaultValue: null });
    } catch (error) {
      console.warn(`[OfflineIndicator] retry flush failed: ${errorToText(error)}`);
    }
  }
}
