import { inject, Service } from '@angular/core';
import { concatMap, delayWhen, filter, firstValueFrom, map, startWith, timer } from 'rxjs';
import { slugOfGame } from '#app/core/config/game-mode-names';
import { SessionService } from '#app/core/domain/session.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import type { PendingGame } from '#app/core/session/offline/pending-game';
import { StatsCopiesService } from '#app/core/session/offline/stats-copies.service';
import { AppStore } from '#app/core/state/app.store';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { BaselineService } from '#app/game/stats/baseline.service';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { ChallengeSavingService, type UnsentScore } from './challenge-saving.service';
import { ClientInfoService } from './client-info.service';
import type { GameResult } from './game-result';
import { Play2Api } from './play2.api';
import { PracticeGoalsService } from './practice-goals';
import { requestKey } from './result-integrity';

/** Milliseconds to wait once the connection is back, since it may break again right away. */
const settlingMs = 2000;

type QueuedGame = PendingGame & GameResult;

const isScore = (game: PendingGame): game is PendingGame & UnsentScore => 'score' in game;

/** Completes a game from the queue. A Soundcheck game may be kept without a name, and its record under an older key. */
function complete(game: PendingGame): QueuedGame {
  const scGame = game.scGame ?? game.soundcheckGame ?? null;
  const { answers = null, gameLength = 0, atmLevel = null } = game as Partial<QueuedGame>;
  const gameName = game.gameName ?? `c-${scGame?.when_ts}-0`;
  return { ...game, answers, gameLength, atmLevel, gameName, scGame } as QueuedGame;
}

/**
 * Sends the games that had waited for a connection, one after another, whenever the store publishes their queue. A
 * queue that was published before this service existed is sent first.
 */
@Service()
export class PendingGamesService {
  private readonly store = inject(AppStore);
  private readonly play2Api = inject(Play2Api);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly copies = inject(StatsCopiesService);
  private readonly clientInfo = inject(ClientInfoService);
  private readonly sessions = inject(SessionService);
  private readonly userStats = inject(UserStatsService);
  private readonly baseline = inject(BaselineService);
  private readonly practice = inject(PracticeGoalsService);
  private readonly challenges = inject(ChallengeSavingService);
  private readonly network = inject(NetworkStatusService);
  private readonly logoutService = inject(LogoutService);

  constructor() {
    this.store.savePendingGames$
      .pipe(
        startWith(this.store.pendingGameSaves),
        filter((games) => !!games?.length),
        // The queue belongs to whoever is signed in now. When its turn comes, that may be somebody else.
        map(() => this.store.user?.id),
        delayWhen(() => timer(new Date(this.network.backSince + settlingMs))),
        concatMap(async (userId) => {
          if (!userId || this.store.savingPendingGames) return;
          await this.offlineGames.replay(userId, (game) => this.send(game, userId));
        }),
      )
      .subscribe();
  }

  private async send(game: PendingGame, userId: number): Promise<void> {
    this.store.savingPendingGames = true;
    try {
      if (isScore(game)) await this.challenges.send(game);
      else await this.sendGame(complete(game), userId);
    } catch (failure) {
      console.warn(`Game ${game.gameName} still waits: ${errorToText(failure)}`);
      await this.countAttempt(game, userId);
      if ((failure as { status?: number }).status === 401 && this.isOwner(userId)) this.logoutService.askAgainOnline();
    } finally {
      this.store.savingPendingGames = false;
    }
  }

  private async sendGame(game: QueuedGame, userId: number): Promise<void> {
    await this.savePendingGameToServer(game);
    if (this.isOwner(userId)) await this.takeOver(game, userId);
  }

  /** Makes the client's description and the key anew, since they belong to the upload and not to the game. */
  private async savePendingGameToServer(game: QueuedGame): Promise<void> {
    const { answers, gameName, gameLength, fines, atmLevel, scGame } = game;
    const clientInfo = this.clientInfo.getClientInfo({ gameName, answers, scGame });
    const key = requestKey(gameName);
    const upload = this.play2Api.submitAnswers(
      answers,
      gameName,
      gameLength,
      fines,
      clientInfo,
      key,
      atmLevel,
      true,
      scGame,
    );
    await firstValueFrom(upload);
  }

  /**
   * Takes over what the service now knows of the pupil: only it can tell which sessions a game of some time ago belongs
   * to, and whether this device has counted it. A failure here changes nothing about the game, which is saved.
   */
  private async takeOver(game: QueuedGame, userId: number): Promise<void> {
    const { gameName } = game;
    if (slugOfGame(gameName.charAt(0)) === 'gig') this.baseline.pendingBaselineSaved$.next();
    try {
      if (this.practice.isPracticeSessionGame(gameName)) await this.practice.savePracticeSessionsFromPendingGame();
      await firstValueFrom(this.sessions.getUserSessions$(), { defaultValue: null });
      // While other games wait, the service's figures are older than the device's. A challenge's score changes none.
      const isOther = (entry: PendingGame) => !isScore(entry) && !this.offlineGames.isSameGame(entry, game);
      if (await this.offlineGames.hasUnsent(userId, isOther)) return;
      await firstValueFrom(this.userStats.updateStatsFromOldSettingsApi(userId), { defaultValue: null });
      // Until the copies on the device are written, a reload would bring the old coins back.
      await this.copies.saved;
    } catch (failure) {
      console.warn(`Figures not refreshed after ${gameName}: ${errorToText(failure)}`);
    }
  }

  /**
   * Counts a failed attempt; the queue drops a game after too many. Without a connection it was no attempt, or a game
   * played at the start of the holidays would be dropped before their end.
   */
  private async countAttempt(game: PendingGame, userId: number): Promise<void> {
    if (this.store.offline) return;
    try {
      await this.offlineGames.recordFailedAttempt(game, userId);
    } catch (failure) {
      const text = errorToText(failure);
      console.warn(`[PlayService] failed to record pending attempt for ${game.gameName}: ${text}`);
    }
  }

  private isOwner(userId: number): boolean {
    return Number(this.store.user?.id) === Number(userId);
  }
}
