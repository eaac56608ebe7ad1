import { Component, computed, inject, input, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { countsInGames, sessionGameType } from '#app/core/domain/session-game-type';
import type { SessionRecord } from '#app/core/domain/session-record';
import { SessionService } from '#app/core/domain/session.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Tells how much is left of the play session that a teacher has set for this mode. It is empty where there is none. */
@Component({
  selector: 'qlv-game-session-summary',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    @if (summary(); as session) {
      <div class="strip" [class.complete]="session.complete">
        <dv-icon svgIcon="game-headphones" [size]="32" />
        <div>
          <strong>{{ 'gameSessionSummary.sessionInformation' | translate }}</strong>
          @if (session.complete) {
            <span>{{ 'gameSessionSummary.sessionCompleted' | translate }}</span>
          } @else if (session.inGames) {
            <span>{{ 'gameSessionSummary.gamesToComplete' | translate: { games: session.remaining } }}</span>
          } @else {
            <span>{{ 'gameSessionSummary.minutesToComplete' | translate: { minutes: session.remaining } }}</span>
          }
        </div>
      </div>
    }
  `,
  styles: `
    .strip {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      padding: var(--space-3) var(--space-5);
      background: var(--accent);
      color: var(--on-accent);
    }
    .complete {
      background: var(--success);
      color: var(--on-success);
    }
    strong {
      display: block;
    }
  `,
})
export class GameSessionSummaryComponent {
  private readonly store = inject(AppStore);
  private readonly sessions = inject(SessionService);

  readonly game = input.required<GameModeSettings>();

  /** Worked out once, when the panel appears, so that the strip doesn't change while it is read. */
  protected readonly summary = computed(() => {
    const game = this.game();
    return untracked(() => this.summaryOf(game));
  });

  private summaryOf({ slug }: GameModeSettings) {
    const sessions = this.store.userSessions;
    if (!sessions) return null;
    // A gig belongs to the practice of the Garage where it has no session of its own.
    for (const type of [sessionGameType(slug), ...(slug === 'gig' ? ['garage'] : [])]) {
      const counts = (session: SessionRecord) =>
        session.game_type === type && this.sessions.isOutsideSchoolHours(session);
      const active = sessions.active.find(counts);
      if (active) return { complete: false, remaining: Number(active.number_of_games), inGames: countsInGames(type) };
      if (sessions.completed.some(counts)) return { complete: true, remaining: 0, inGames: false };
    }
    return null;
  }
}
