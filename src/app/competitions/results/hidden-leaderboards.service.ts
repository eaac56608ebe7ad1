import { inject, Service, signal } from '@angular/core';
import { hasHiddenResults } from '#app/competitions/battle-rules';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { action } from '#app/kit/state/action';

/** Hides battles' leaderboards from pupils. It outlives the tabs, each of which has a switch of its own. */
@Service()
export class HiddenLeaderboardsService {
  private readonly api = inject(CompetitionApi);
  /** What is being saved; the record has what the service holds. */
  private readonly chosen = signal<{ battle: Competition; hidden: boolean } | null>(null);

  private readonly save = action(async (battle: Competition, hideResults: boolean) => {
    await this.api.updateCompetitionInfo(battle.id, { ...(await this.api.latest(battle)), hideResults });
    battle.hideResults = hideResults;
  });

  isHidden(battle: Competition): boolean {
    const chosen = this.chosen();
    return chosen?.battle === battle ? chosen.hidden : hasHiddenResults(battle);
  }

  async hide(battle: Competition, hidden: boolean): Promise<void> {
    this.chosen.set({ battle, hidden });
    await this.save(battle, hidden);
    if (!this.save.busy()) this.chosen.set(null);
  }
}
