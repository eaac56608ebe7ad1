import { Component, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { TimeService } from '#app/core/display/time.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { PaginatorComponent } from '#app/kit/cards/paginator.component';
import { Loaded } from '#app/kit/state/loaded.component';
import type { VorlslamChallenge } from '#app/play/modes/vorlslam/vorlslam-challenge';
import { rolePrefix } from '#app/shell/routes/role-prefix';

type Tab = 'new' | 'sent' | 'completed';

const pageSize = 5;

/** The pupil's challenges: to be answered, sent, and played by both. */
@Component({
  selector: 'qlv-dual-challenge-results',
  imports: [Loaded, MatButton, PaginatorComponent, TranslatePipe],
  templateUrl: './dual-challenge-results.component.html',
  styleUrl: './dual-challenge-results.component.scss',
})
export class DualChallengeResultsComponent {
  protected readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);
  private readonly time = inject(TimeService);
  private readonly router = inject(Router);

  protected readonly tabs: readonly { id: Tab; label: string }[] = [
    { id: 'new', label: 'COMMON.new' },
    { id: 'sent', label: 'COMMON.sent' },
    { id: 'completed', label: 'COMMON.completed' },
  ];
  protected readonly pageSize = pageSize;
  protected readonly list = signal<{ tab: Tab; page: number }>({ tab: 'new', page: 1 });
  protected readonly challenges = resource({
    params: () => this.list(),
    loader: async ({ params: { tab, page } }) => {
      type Reply = { vorlslams: VorlslamChallenge[]; length: number };
      const { user, org } = this.store;
      const reply = await answerOf(
        this.gameApi.vorlslamsPaginated<Reply>(user?.id ?? 0, org?.id ?? 0, page, tab, pageSize),
      );
      return { rows: reply.vorlslams.map((challenge) => this.rowOf(challenge)), total: reply.length };
    },
  });

  protected goToGame(id: number | 'all'): void {
    void this.router.navigateByUrl(`${rolePrefix(this.store)}/game/play/vorlslam/${id}`);
  }

  private rowOf(challenge: VorlslamChallenge) {
    const isChallengee = Number(challenge.challengee_id) === Number(this.store.user?.id);
    const { challenger_name, challengee_name, challenger_score, challengee_score } = challenge;
    return {
      id: challenge.id,
      when: this.time.daysAgo(challenge.date_created),
      opponent: isChallengee ? challenger_name : challengee_name,
      theirs: isChallengee ? challenger_score : challengee_score,
      yours: isChallengee ? challengee_score : challenger_score,
    };
  }
}
