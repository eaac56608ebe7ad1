/*
 * Lets the user type a new name for a battle and hands it to the `save` of its data, together with
 * whether the whole series is meant. The form control holds the text and its validity, on which
 * the save button depends.
 */
import { Component, inject } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { battleNameRules, longestBattleName } from '#app/competitions/battle-name';
import { CompetitionValueEditComponent } from '#app/competitions/dialogs/competition-value-edit.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { action } from '#app/kit/state/action';

export interface NameEditData {
  name: string;
  recurring: boolean;
  /** Saves the name. The dialog stays open until that has succeeded. */
  save(change: { changeAll?: boolean; name: string }): Promise<void>;
}

/**
 * Enter marks the field as touched before it saves. Otherwise the error about unusual characters
 * would not show until the field lost focus.
 */
@Component({
  selector: 'qlv-competition-name-edit',
  imports: [CompetitionValueEditComponent, DvTextInputComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    <qlv-competition-value-edit
      #frame
      [title]="'competition.editBattleName' | translate"
      [recurring]="data.recurring"
      [disabled]="name.invalid || name.value === data.name || save.busy()"
      (onSave)="save($event)"
    >
      <dv-text-input
        autocomplete="off"
        [formControl]="name"
        [label]="'competition.battleName' | translate"
        [maxLength]="longest"
        [showHint]="true"
        [errorText]="name.touched && name.hasError('pattern') ? ('competition.unusualCharacters' | translate) : ''"
        (keydown.enter)="name.markAsTouched(); frame.save()"
      />
    </qlv-competition-value-edit>
  `,
})
export class CompetitionNameEditComponent {
  protected readonly data = inject<NameEditData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);

  protected readonly longest = longestBattleName;
  /**
   * `nonNullable` makes the value a plain string, as `save` needs it. The length is checked here
   * as well as given to the input, so a name that is too long makes the control invalid.
   */
  protected readonly name = new FormControl(this.data.name, {
    nonNullable: true,
    validators: [...battleNameRules, Validators.maxLength(longestBattleName)],
  });

  /**
   * The dialog closes only after saving has succeeded; on failure the typed name stays in the
   * field.
   */
  protected readonly save = action(async (changeAll?: boolean) => {
    await this.data.save({ changeAll, name: this.name.value });
    this.dialog.close();
  });
}
