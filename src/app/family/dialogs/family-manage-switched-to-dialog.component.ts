/*
 * Shows a short message whose texts are filled in from the app's store. The values are read once,
 * while the component is being created, so the dialog has to be opened after the learner's sign-in
 * has reached the store.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';

/** Says which learner is signed in now, and how the adult gets the device back. */
@Component({
  selector: 'qlv-family-manage-switched-to-dialog',
  imports: [DialogComponent, MatButton, MatDialogClose, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog [title]="'familyManageSwitchedToDialog.title' | translate: { name }" [pink]="true">
      <p [innerHTML]="'familyManageSwitchedToDialog.toReturn' | translateHtml: { name, hasMe }"></p>
      <button actions matButton="filled" type="button" matDialogClose cdkFocusInitial>
        {{ 'COMMON.ok' | translate }}
      </button>
    </qlv-dialog>
  `,
})
export class FamilyManageSwitchedToDialogComponent {
  private readonly store = inject(AppStore);
  /**
   * Field initialisers run from top to bottom, so the store has to stay declared above this.
   * Without a user the name is undefined, and the dialog still opens.
   */
  protected readonly name = this.store.user?.first_name;
  /** Narrow windows have "Me" in the bar below. */
  protected readonly hasMe = String(this.store.isMobileView || this.store.isMobileBuild);
}
