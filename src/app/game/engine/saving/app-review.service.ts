import { inject, Service } from '@angular/core';
import { BehaviorSubject, filter, firstValueFrom, timeout } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { modeOf } from '#app/core/config/game-mode-names';
import { answerOf } from '#app/core/net/clients/answer-of';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { UserStatsService } from '#app/game/stats/user-stats.service';

const MAX_DIALOG_WAIT_TIME = 7000;
const winWithinMs = 5000;
const daysBeforeAsking = 7;

/** Asks pupils of the Android app for a review when they have just done well. */
@Service()
export class AppReviewService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly phone = inject(PhoneService);
  private readonly gameApi = inject(GameApi);
  private readonly userApi = inject(UserApi);
  private readonly userStats = inject(UserStatsService);

  /** True once the pupil has led a Festival table. It stays so: each later Festival game counts as won, too. */
  readonly wonFestiveGame$ = new BehaviorSubject<boolean | null>(null);
  private gamesBegun = 0;

  /** Call it for each game: from then on nobody is asked about the one before, whose results are gone. */
  gameBegins(): void {
    this.gamesBegun++;
  }

  /**
   * Asks for a review if the game whose results have just appeared gives reason to.
   * @param previousSpeed the pupil's Studio speed before this game
   * @param uploaded whether the service has the game
   */
  async reviewAppStore(slug: string, previousSpeed: unknown, uploaded: Promise<boolean>): Promise<void> {
    const game = this.gamesBegun;
    if (!(await uploaded)) return;
    const android = this.store.isMobileBuild && this.appInfo.deviceType === 'android';
    const reason = modeOf(slug)?.review;
    if (!android || this.store.offline || !reason) return;
    if (!(await this.phone.plugin('InAppReview')?.isSupported())?.supported) return;
    const { daysPlayed, atmPassed } = await answerOf(this.gameApi.appReviewStatus(slug));
    if (daysPlayed < daysBeforeAsking) return;
    const happy =
      reason === 'won' ? await this.hasWon() : reason === 'faster' ? this.hasRisen(previousSpeed) : atmPassed;
    if (happy && game === this.gamesBegun) await this.launchInAppReview();
  }

  async launchInAppReview(): Promise<void> {
    const plugin = this.phone.plugin('InAppReview');
    if (!plugin) return;
    const reply = await withTimeout(plugin.requestReview(), 'review dialog', MAX_DIALOG_WAIT_TIME);
    if (reply.status === 'requested') await this.saveUserAppReview();
  }

  async saveUserAppReview(): Promise<void> {
    const appReviewed = (Number(this.store.settings.appReviewed) || 0) + 1;
    this.store.settings = { ...this.store.settings, appReviewed };
    await this.userApi.saveSettings({ appReviewed }).catch(() => console.warn('The review was not noted'));
  }

  private hasWon(): Promise<boolean> {
    return firstValueFrom(
      this.wonFestiveGame$.pipe(
        filter((won) => won === true),
        timeout(winWithinMs),
      ),
    ).catch(() => false);
  }

  /** Whether the pupil has become faster and reached another status. */
  private hasRisen(previous: unknown): boolean {
    const now = this.store.user?.average_time;
    if (typeof previous !== 'number' || typeof now !== 'number' || !previous) return false;
    return now < previous && this.userStats.vorlStatus(now) !== this.userStats.vorlStatus(previous);
  }
}
