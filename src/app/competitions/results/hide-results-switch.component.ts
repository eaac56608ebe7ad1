/*
 * Binds a checkbox to the shared service, which supplies its state and saves its changes, so this
 * component keeps no state of its own.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { HiddenLeaderboardsService } from './hidden-leaderboards.service';

/** The switch that hides a battle's leaderboards from pupils. */
@Component({
  selector: 'qlv-hide-results-switch',
  imports: [DvCheckboxComponent, TranslatePipe],
  template: `<dv-checkbox
    [label]="'BATTLES.hideLeaderboards' | translate"
    [checked]="leaderboards.isHidden(competition())"
    (change)="leaderboards.setHidden(competition(), $event)"
  />`,
})
export class HideResultsSwitchComponent {
  /**
   * As the state is read from here, two switches for the same battle show the same choice, even
   * while it is being saved.
   */
  protected readonly leaderboards = inject(HiddenLeaderboardsService);

  readonly competition = input.required<Competition>();
}
