import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { AppStore } from '#app/core/state/app.store';
import { TimestablesEditComponent } from '#app/game/tables/timestables-edit.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { OutsideLinkDirective } from '#app/kit/widgets/outside-link.directive';

/** The tables that a member practises in the Garage and the Arena. */
@Component({
  selector: 'qlv-family-tables',
  imports: [DvIconComponent, OutsideLinkDirective, TimestablesEditComponent, TranslatePipe],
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
  private readonly store = inject(AppStore);

  readonly user = input.required<FamilyMember>();

  protected readonly helpUrl = environment.menuLinks[this.store.isTutor ? 'tablesHelpTutor' : 'tablesHelpFamily'];
}
