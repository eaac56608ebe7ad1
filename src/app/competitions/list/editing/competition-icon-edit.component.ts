/*
 * Lets the user pick another icon for a battle and hands it to the `save` of its data, together
 * with whether the whole series is meant. It knows nothing of the server or the lists.
 */
import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { BattleIconGridComponent } from '#app/competitions/dialogs/battle-icon-grid.component';
import { CompetitionValueEditComponent } from '#app/competitions/dialogs/competition-value-edit.component';
import { action } from '#app/kit/state/action';

export interface IconEditData {
  iconName?: string;
  recurring: boolean;
  /** Saves the choice. The dialog stays open until that has succeeded. */
  save(change: { changeAll?: boolean; iconName?: string }): Promise<void>;
}

@Component({
  selector: 'qlv-competition-icon-edit',
  imports: [BattleIconGridComponent, CompetitionValueEditComponent, TranslatePipe],
  template: `
    <qlv-competition-value-edit
      [title]="'competition.selectIcon' | translate"
      [recurring]="data.recurring"
      [disabled]="iconName() === data.iconName || save.busy()"
      (onSave)="save($event)"
    >
      <qlv-battle-icon-grid [(iconName)]="iconName" />
    </qlv-competition-value-edit>
  `,
})
export class CompetitionIconEditComponent {
  protected readonly data = inject<IconEditData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);

  /**
   * A copy that the grid may change. `data.iconName` keeps the old value, and saving is disabled
   * as long as the two are equal.
   */
  protected readonly iconName = signal(this.data.iconName);
  /**
   * Closing comes after the await: if saving fails, the dialog stays open with the icon still
   * picked.
   */
  protected readonly save = action(async (changeAll?: boolean) => {
    await this.data.save({ changeAll, iconName: this.iconName() });
    this.dialog.close();
  });
}
