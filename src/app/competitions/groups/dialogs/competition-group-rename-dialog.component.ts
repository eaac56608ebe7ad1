/*
 * Gives a custom group another name. The field starts with the present name, and saving sends the
 * trimmed text, waits for the opener's callback and then closes the dialog.
 */
import { Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { type GroupDialogData, maxGroupNameLength } from './group-dialogs';

/**
 * Enter submits the form without passing the save button, so the form repeats the check that
 * disables the button. A name made of blanks is refused both ways.
 */
@Component({
  selector: 'qlv-competition-group-rename-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, DvTextInputComponent, FormsModule, TranslatePipe],
  template: `
    <qlv-competitions-dialog
      [title]="'competition.editGroupName' | translate"
      [actions]="true"
      [hideCloseBtn]="save.busy()"
    >
      @let label = 'competition.groupName' | translate;
      <form (ngSubmit)="name().trim() && save()">
        <dv-text-input
          name="name"
          autocomplete="off"
          [label]="label"
          [placeholder]="label"
          [maxLength]="maxLength"
          [showHint]="true"
          [sanitize]="true"
          [(ngModel)]="name"
        />
      </form>
      <dv-button
        actions
        [text]="'COMMON.save' | translate"
        [disabled]="!name().trim()"
        [loading]="save.busy()"
        (onClick)="save()"
      />
    </qlv-competitions-dialog>
  `,
})
export class CompetitionGroupRenameDialogComponent {
  private readonly api = inject(CompetitionApi);
  private readonly data = inject<GroupDialogData>(MAT_DIALOG_DATA);

  protected readonly maxLength = maxGroupNameLength;
  /**
   * A starting value only: typing changes this signal and leaves the opener's group object alone.
   * It reads data, so it must be initialised after it.
   */
  protected readonly name = signal(this.data.group.name);
  /**
   * Blanks around the name are cut off, so " 7B " is saved as "7B". If the request fails, the
   * callback isn't called and the list isn't reloaded.
   */
  protected readonly save = saveAndClose(async () => {
    await this.api.renameCustomGroup(this.data.group.id, { name: this.name().trim() });
    await this.data.saved();
  });
}
