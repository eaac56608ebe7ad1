/*
 * Loads the members of one class, or the teachers, and shows them in a grid of buttons. The
 * selection belongs to the parent: it comes in through `selectedUsers`, and taps go out unchanged
 * through `toggled`.
 */
import { Component, inject, input, output, resource } from '@angular/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { Loaded } from '#app/kit/state/loaded.component';
import { DualChallengeeGridComponent, type VorlslamCompetitor } from './dual-challengee-grid.component';

/** The members of one class whom a pupil may challenge. */
@Component({
  selector: 'qlv-dual-band-members',
  imports: [DualChallengeeGridComponent, Loaded],
  template: `
    <qlv-loaded [small]="true">
      <ng-template [of]="members" let-users>
        <qlv-dual-challengee-grid
          [users]="users"
          [isBandGrid]="true"
          [selectedUsers]="selectedUsers()"
          (toggled)="toggled.emit($event)"
        />
      </ng-template>
    </qlv-loaded>
  `,
})
export class DualBandMembersComponent {
  private readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);

  /** Id of the class; 0 for the teachers. */
  readonly bandId = input.required<number>();
  readonly selectedUsers = input.required<readonly VorlslamCompetitor[]>();
  readonly toggled = output<readonly VorlslamCompetitor[]>();

  /**
   * Only a new `bandId` starts another load, as the user and the organisation are read inside the
   * loader, which isn't tracked.
   */
  protected readonly members = resource({
    params: () => this.bandId(),
    loader: ({ params: bandId }) => {
      const userId = this.store.user?.id ?? 0;
      // 0 is falsy and so leads to the teachers of the organisation: id 12 asks for class 12, id 0
      // for the staff.
      return answerOf(
        bandId
          ? this.gameApi.vorlslamCompetitorsInBand<VorlslamCompetitor>(userId, bandId)
          : this.gameApi.vorlslamTeachers<VorlslamCompetitor>(userId, this.store.org?.id ?? 0),
      );
    },
  });
}
