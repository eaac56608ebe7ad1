/*
 * Puts the editor for a member's tables above a switch that lets a learner set them alone. The
 * switch is hidden for adults and while the store is offline. It changes ownTables at once, then
 * saveOwnTables sends the choice and brings the switch back in line with the member's record.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { AppStore } from '#app/core/state/app.store';
import { isAdult } from '#app/family/data/member-draft';
import { GameService } from '#app/game/engine/game.service';
import { TimestablesEditComponent } from '#app/game/tables/timestables-edit.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { action } from '#app/kit/state/action';
import { OutsideLinkDirective } from '#app/kit/dv/buttons/outside-link.directive';

/**
 * Chooses the tables that a member practises in the Garage and the Arena, and whether learners may change them by
 * themselves.
 */
@Component({
  selector: 'qlv-family-tables',
  imports: [DvIconComponent, DvSlideToggleComponent, OutsideLinkDirective, TimestablesEditComponent, TranslatePipe],
  template: `
    <div class="with-help">
      <p>
        {{ 'familyTables.setTablesFor' | translate }} <b>{{ 'PLAY.gameModeTitle.garage' | translate }}</b>
        {{ 'COMMON.and' | translate }} <b>{{ 'PLAY.gameModeTitle.arena' | translate }}</b>
      </p>
      <a class="icon-button" [qlvOutsideLink]="helpUrl" [attr.aria-label]="'familyTables.help' | translate">
        <dv-icon fontIcon="info" />
      </a>
    </div>
    <qlv-timestables-edit [user]="user()" [activeTables]="user().activeTables" />
    @if (!isAdult(user()) && !store.offline) {
      @let label = 'familyTables.ownTables' | translate: { name: user().first_name };
      <div class="cluster">
        <dv-slide-toggle [ariaLabel]="label" [(checked)]="ownTables" (change)="saveOwnTables(ownTables())" />
        <span>{{ label }}</span>
      </div>
    }
  `,
  styleUrl: './member-tab.scss',
  styles: `
    qlv-timestables-edit {
      max-inline-size: 420px;
    }
  `,
  host: { class: 'stack' },
})
export class FamilyTablesComponent {
  protected readonly store = inject(AppStore);
  private readonly games = inject(GameService);

  readonly user = input.required<FamilyMember>();

  protected readonly isAdult = isAdult;
  protected readonly helpUrl = environment.menuLinks[this.store.isTutor ? 'tablesHelpTutor' : 'tablesHelpFamily'];
  /**
   * Follows the input but can be written to, so the switch can run ahead of the record. A missing
   * value counts as off.
   */
  protected readonly ownTables = linkedSignal(() => !!this.user().setOwnTables);

  private readonly save = action(async (allowed: boolean) => {
    const user = this.user();
    await this.games.familySetOwnTables(user, allowed);
    // The record is changed in place, and only after the request has succeeded. The input signal
    // doesn't notice this, so ownTables isn't computed anew by it and has to be set by hand in
    // saveOwnTables.
    user.setOwnTables = allowed;
  });

  /** When nothing is being saved any more, the switch shows what was saved last. */
  protected async saveOwnTables(allowed: boolean): Promise<void> {
    await this.save(allowed);
    // If switching on fails, the record still says off and the switch goes back. While a later
    // choice is being saved, the switch is left alone, or it would jump back to the older one.
    if (!this.save.busy()) this.ownTables.set(!!this.user().setOwnTables);
  }
}
