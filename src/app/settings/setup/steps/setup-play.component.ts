/*
 * Ends the wizard with one of two farewells, chosen by the user's role. Being a student is tested
 * first, so it outweighs the family and tutor flags; anybody who is none of the three also gets
 * the farewell for playing. A family reads about children and a tutor about tutees, in both the
 * button and the text.
 */
import { Component, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { SetupFarewellComponent } from '#app/settings/setup/setup-farewell.component';

/** Sends a pupil off to play, and a parent or tutor to add their learners. */
@Component({
  selector: 'qlv-setup-play',
  imports: [SetupFarewellComponent, TranslatePipe],
  template: `
    @if (!store.isStudent && (store.isFamily || store.isTutor)) {
      @let learners = (store.isFamily ? 'setupPage.children' : 'setupPage.tutees') | translate;
      <qlv-setup-farewell [button]="('setupPage.setup' | translate) + ' ' + learners" (pressed)="done.emit()">
        <h1 class="bubble">{{ 'setupPage.gameHome' | translate }}</h1>
        <p class="bubble">{{ 'setupPage.beforeBegin' | translate }} {{ learners }}</p>
      </qlv-setup-farewell>
    } @else {
      <qlv-setup-farewell [button]="'setupPage.letsvorl' | translate" (pressed)="done.emit()">
        <h1 class="bubble">{{ 'setupPage.beginJourney' | translate }}</h1>
        <p class="bubble">{{ 'setupPage.startVorling' | translate }}</p>
      </qlv-setup-farewell>
    }
  `,
})
export class SetupPlayComponent {
  protected readonly store = inject(AppStore);

  /**
   * Says nothing of which farewell was shown, so the host must work out from the role where to go
   * next.
   */
  readonly done = output();
}
