import { inject, Service } from '@angular/core';
import type { GigLevel } from '#app/core/domain/play/gig-level';
import { answerOf } from '#app/core/net/clients/answer-of';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import type { AutoSchedule } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import type { GigAnswer } from './gig-evaluation';

/** Loads the answers of a gig and the levels by which it is judged. Every method rejects when its call fails. */
@Service()
export class GigResultsService {
  private readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);
  private readonly orgApi = inject(OrgApi);

  async answers(gameId: number): Promise<GigAnswer[]> {
    return (await answerOf(this.gameApi.baselineAnswers<GigAnswer>(gameId))) ?? [];
  }

  async orgLevels(): Promise<GigLevel[]> {
    const config = await answerOf(this.orgApi.gigConfig(Number(this.store.org?.id)));
    return (config['settings'] as { levels: GigLevel[] }).levels;
  }

  /**
   * The levels of a user's gig. The service tells only the signed-in user's own; for all others, those of their school
   * are used.
   */
  async levelsOf(userId: number): Promise<GigLevel[]> {
    if (userId !== Number(this.store.user?.id)) return this.orgLevels();
    if (!this.store.user?.autoSchedule?.gig) {
      const autoSchedule = (await answerOf(this.gameApi.userAutoscheduleData())) as AutoSchedule;
      const { user } = this.store;
      if (user && Number(user.id) === userId) this.store.user = { ...user, autoSchedule };
    }
    return this.store.user?.autoSchedule?.gig?.settings?.levels ?? this.orgLevels();
  }
}
