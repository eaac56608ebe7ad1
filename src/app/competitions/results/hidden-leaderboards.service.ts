import { inject, Service, signal } from '@angular/core';
import { hasHiddenResults, panelKeyOf } from '#app/competitions/battle-rules';
import { goneKey } from '#app/competitions/writing/unless-gone';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { action } from '#app/kit/state/action';
import { Subject } from 'rxjs';

/**
 * Hides battles' leaderboards from pupils, or shows them again. Several tabs of a battle have a switch for that; this
 * service outlives them all.
 */
@Service()
export class HiddenLeaderboardsService {
  private readonly api = inject(CompetitionApi);
  /** Choices that are being saved, the latest last. There may be several for one battle. */
  private readonly chosen = signal<readonly { key: string; hidden: boolean }[]>([]);
  /** Tells what was saved, so that the list can change the battle's record. */
  readonly saved = new Subject<{ battle: Competition; hideResults: boolean }>();

  private readonly save = action(
    async (battle: Competition, hideResults: boolean) => {
      await this.api.updateCompetitionInfo(battle.id, { ...(await this.api.latest(battle)), hideResults });
      this.saved.next({ battle, hideResults });
    },
    { failureKey: goneKey },
  );

  isHidden(battle: Competition): boolean {
    return this.chosen().findLast(({ key }) => key === panelKeyOf(battle))?.hidden ?? hasHiddenResults(battle);
  }

  async setHidden(battle: Competition, hidden: boolean): Promise<void> {
    const choice = { key: panelKeyOf(battle), hidden };
    this.chosen.update((choices) => [...choices, choice]);
    await this.save(battle, hidden);
    this.chosen.update((choices) => choices.filter((each) => each !== choice));
  }
}
