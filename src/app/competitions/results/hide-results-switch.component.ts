import { Component, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { hasHiddenResults } from '#app/competitions/battle-rules';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { action } from '#app/kit/state/action';

/** Hides a battle's leaderboards from pupils. It writes into the record, which the panel's other tabs share. */
@Component({
  selector: 'qlv-hide-results-switch',
  imports: [DvCheckboxComponent, TranslatePipe],
  template: `<dv-checkbox
    [label]="'BATTLES.hideLeaderboards' | translate"
    [(checked)]="hidden"
    (change)="editInfo()"
  />`,
})
export class HideResultsSwitchComponent {
  private readonly api = inject(CompetitionApi);

  readonly competition = input.required<Competition>();

  protected readonly hidden = linkedSignal(() => hasHiddenResults(this.competition()));

  /** A change made meanwhile is sent next. After a failure the switch shows what the service holds. */
  protected readonly editInfo = action(async () => {
    const battle = this.competition();
    let saved = hasHiddenResults(battle);
    try {
      while (saved !== this.hidden()) {
        const hideResults = (battle.hideResults = this.hidden());
        await this.api.updateCompetitionInfo(battle.id, battle);
        saved = hideResults;
      }
    } finally {
      battle.hideResults = saved;
      this.hidden.set(saved);
    }
  });
}
