/*
 * Shows a game's title and its explanation in a dialog, both as translation keys that the template
 * translates. The game comes in as the dialog's data, and its id together with the roles in the
 * store decides the key of the explanation. Both keys are worked out once, when the dialog is
 * created.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { namesOfMode } from '#app/core/config/game-mode-names';
import { AppStore } from '#app/core/state/app.store';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import type { PlayConfigGame } from '#app/play/hub/data/play-config';

/** Explains a game in words for whoever is signed in: a pupil, a teacher or a family. */
@Component({
  imports: [DialogComponent, TranslatePipe],
  template: `
    <qlv-dialog icon="info" [title]="title | translate" [actions]="false">
      <div class="text" [innerHTML]="text | translate"></div>
    </qlv-dialog>
  `,
  styles: `
    .text {
      max-inline-size: 40rem;
    }
    .text ::ng-deep p + p {
      margin-block-start: var(--space-3);
    }
  `,
})
export class Play2GameInfoDialogComponent {
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);
  private readonly game = inject<PlayConfigGame>(MAT_DIALOG_DATA);

  /**
   * Field initialisers run from top to bottom, so store, translate and game must stay above these
   * two, whose methods read them.
   */
  protected readonly title = this.getTitleTranslationKey();
  protected readonly text = this.getInfoTranslationKey();

  getTitleTranslationKey(): string {
    return this.game.title;
  }

  /**
   * The garage, the arena and the vorlslam have texts for each kind of reader; other games share
   * one text among all readers.
   */
  getInfoTranslationKey(): string {
    const { id } = this.game;
    if (id === 'garage') return this.getGarageInfoTranslationKey();
    if (id === 'arena' || id === 'vorlslam') return this.getArenaOrVorlslamInfoTranslationKey();
    return `gameList.${namesOfMode(id).text}Info`;
  }

  private getGarageInfoTranslationKey(): string {
    const { isManager, isFamily, isTutor, gamemodes } = this.store;
    // The first match wins, so a manager who is also a tutor reads the manager's text.
    const reader = isManager ? 'Manager' : isFamily ? 'Family' : isTutor ? 'Tutor' : 'School';
    const keyOf = (mode: string) => `gameList.${mode}Info${reader}`;
    // For a missing text, instant gives back the key itself, and that equality leads to the plain
    // 'garage' key.
    const key = keyOf(gamemodes.GARAGE);
    // The second edition has no words of its own for families and tutors.
    return this.translate.instant(key) === key ? keyOf('garage') : key;
  }

  /**
   * Joins two separate answers, manager or not and kind of organisation: a manager without the
   * tutor or family flag gets 'gameList.arenaManagerSchool', a family member who is no manager
   * 'gameList.arenaChildFamily'.
   */
  private getArenaOrVorlslamInfoTranslationKey(): string {
    const { isManager, isFamily, isTutor } = this.store;
    const organisation = isTutor ? 'Tutor' : isFamily ? 'Family' : 'School';
    return `gameList.${this.game.id}${isManager ? 'Manager' : 'Child'}${organisation}`;
  }
}
