import { inject, Service } from '@angular/core';
import { SessionService } from '#app/core/domain/session.service';
import { AppStore } from '#app/core/state/app.store';
import { GigApi } from '#app/game/stats/gig.api';

/** Decides whether a gig may be played: once a month, and when a teacher has set one. */
@Service()
export class GigGameGuard {
  private readonly store = inject(AppStore);
  private readonly gigApi = inject(GigApi);
  private readonly sessionService = inject(SessionService);

  async canPlayGigGame(): Promise<boolean> {
    return this.hasActiveGigSessions() || (await this.hasGigEnabled());
  }

  /** Whether a session for a gig may be played now, which is what `isOutsideSchoolHours` tells. */
  hasActiveGigSessions(): boolean {
    return !!this.store.userSessions?.active.some(
      (session) => session.game_type === 'gig' && this.sessionService.isOutsideSchoolHours(session),
    );
  }

  async hasGigEnabled(): Promise<boolean> {
    return (await this.gigApi.userGigSettings())?.enabled === true;
  }
}
