/*
 * Asks one question in a dialog and hands the answer back as a promise. askRemoveOrDelete passes
 * the person in as dialog data, from which the component takes the name and the text to show. Each
 * button closes the dialog with its own value, and that value becomes the result of the promise.
 * Nothing is deleted here: the caller sends the request that fits the answer.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { fullName, type MemberDraft } from '#app/family/data/member-draft';
import type { DialogService } from '#app/kit/dialogs/dialog.service';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';

/** Which of the two products the person is deleted from. */
interface DeleteChoice {
  /**
   * True deletes the person from both products, false from the sibling product only.
   */
  qlvo: boolean;
  /**
   * Both answers include the sibling product, so false is not possible here. Cancelling gives no
   * object at all.
   */
  cogwick: true;
}

/**
 * Asks whether a person is to be deleted from the sibling product only, or from both products. Only accounts that have
 * both need it.
 */
@Component({
  selector: 'qlv-delete-student-dialog',
  imports: [DialogComponent, DvIconComponent, MatButton, MatDialogClose, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-dialog
      [title]="'studentEdit.permanentlyDelete' | translate"
      [redToolbar]="true"
      [hideHoveringExit]="true"
      [actions]="false"
    >
      <div class="stack">
        <dv-icon svgIcon="warning-triangle" [size]="56" />
        <div class="stack" [innerHTML]="info | translateHtml: { name }"></div>
        <div class="auto-columns">
          <button matButton="outlined" type="button" [matDialogClose]="undefined">
            {{ 'COMMON.cancel' | translate }}
          </button>
          <button matButton="outlined" type="button" [matDialogClose]="{ qlvo: false, cogwick: true }">
            {{ 'COMMON.remove' | translate }} <small>{{ 'deleteStudentDialog.remove' | translate }}</small>
          </button>
          <button matButton="filled" type="button" class="warn-button" [matDialogClose]="{ qlvo: true, cogwick: true }">
            {{ 'COMMON.delete' | translate }} <small>{{ 'deleteStudentDialog.delete' | translate }}</small>
          </button>
        </div>
      </div>
    </qlv-dialog>
  `,
  styles: `
    dv-icon {
      justify-self: center;
    }
    .auto-columns {
      --column-width: 160px;

      gap: var(--space-2);
    }
    button {
      min-block-size: 3.5rem;
    }
    small {
      display: block;
      font-weight: 400;
    }
  `,
})
export class DeleteStudentDialogComponent {
  private readonly store = inject(AppStore);
  private readonly user = inject<{ user: MemberDraft }>(MAT_DIALOG_DATA).user;

  /**
   * Field initialisers run from top to bottom, so the store and the user must stay above: fullName
   * and infoKey read them at once.
   */
  protected readonly name = fullName(this.user);
  protected readonly info = this.infoKey();

  private infoKey(): string {
    const { managers, isFamily, isTutor } = this.store;
    // Ids are compared as numbers, so '7' and 7 are the same person. Without an id the comparison
    // is with NaN and fails, as it does while the managers are undefined.
    const isOnlyAdult = managers?.length === 1 && Number(managers[0].id) === Number(this.user.id);
    // Being the only adult matters just in a family's or tutor's account. Elsewhere even the only
    // manager gets the general text.
    if (isOnlyAdult && isFamily) return 'deleteStudentDialog.infoLastParent';
    return isOnlyAdult && isTutor ? 'deleteStudentDialog.infoLastTutor' : 'deleteStudentDialog.info';
  }
}

/** Asks from which products a person is to be deleted. Undefined if the dialog is cancelled. */
export function askRemoveOrDelete(dialog: DialogService, user: MemberDraft): Promise<DeleteChoice | undefined> {
  const config = { data: { user }, panelClass: 'bg-w-i', width: '600px' };
  // The cancel button closes with undefined, so callers must check for an answer before they read
  // its flags.
  return firstValueFrom(dialog.open(DeleteStudentDialogComponent, config).afterClosed());
}
