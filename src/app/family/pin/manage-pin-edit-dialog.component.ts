/*
 * Collects a PIN digit by digit in a dialog and hands it to whoever opened it. The digits live in
 * one signal, which starts with the PIN from the dialog data; key presses and deletions pass
 * through the helpers of pin-entry, and the boxes show the result. The Set button and the pad's
 * enter event both close the dialog with that signal's value, while Cancel closes it with
 * undefined.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { PinNumpadComponent } from '#app/auth/login-form/pin-numpad.component';
import { AppStore } from '#app/core/state/app.store';
import type { MemberDraft } from '#app/family/data/member-draft';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { PinBoxesComponent } from './pin-boxes.component';
import { PIN_LENGTH, withDigit, withoutLastDigit } from './pin-entry';

/** Asks for a learner's new PIN. Closes with it, or with nothing. */
@Component({
  selector: 'qlv-manage-pin-edit-dialog',
  imports: [
    AutofocusDirective,
    DialogComponent,
    MatButton,
    MatDialogClose,
    PinBoxesComponent,
    PinNumpadComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-dialog [title]="'COMMON.pin' | translate" [padding]="!store.isMobileBuild">
      <div class="entry">
        <div role="group" tabindex="-1" qlvAutofocus [attr.aria-label]="'COMMON.pin' | translate">
          <qlv-pin-boxes role="status" [pin]="pin()" />
        </div>
        <qlv-pin-numpad
          [hideEnter]="true"
          [focused]="true"
          [disabled]="!canSet()"
          (pressed)="add($event.num)"
          (delete)="removeLast()"
          (enter)="dialog.close(pin())"
        />
      </div>
      <ng-container actions>
        <button matButton type="button" [matDialogClose]="undefined">{{ 'COMMON.cancel' | translate }}</button>
        <button matButton="filled" type="button" [disabled]="!canSet()" [matDialogClose]="pin()">
          {{ 'COMMON.set' | translate }}
        </button>
      </ng-container>
    </qlv-dialog>
  `,
  styles: `
    .entry {
      --pin-box: 56px;

      display: grid;
      gap: var(--space-4);
      justify-items: center;
      padding: var(--space-2);
    }
    [role='group'] {
      display: grid;
    }
  `,
})
export class ManagePinEditDialogComponent {
  protected readonly store = inject(AppStore);
  protected readonly dialog = inject(MatDialogRef);

  /**
   * A draft without a PIN starts as an empty string. The value is turned into text, because its
   * length and slices are used below.
   */
  protected readonly pin = signal(String(inject<{ user: MemberDraft }>(MAT_DIALOG_DATA).user.pin ?? ''));
  private readonly isChanged = signal(false);
  /**
   * An old PIN is complete from the start, so its length alone would enable Set before anything
   * was typed. From 1234, a deletion gives 123 and false; typing 5 then gives 1235 and true.
   */
  protected readonly canSet = computed(() => this.isChanged() && this.pin().length === PIN_LENGTH);

  protected add(digit: number): void {
    // This has to come before the update. Afterwards 123 plus 4 and 1234 plus 5 both have four
    // digits, and an ignored digit would count as a change.
    if (this.pin().length < PIN_LENGTH) this.isChanged.set(true);
    this.pin.update((pin) => withDigit(pin, digit));
  }

  protected removeLast(): void {
    this.pin.update(withoutLastDigit);
  }
}
