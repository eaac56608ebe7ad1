/*
 * Joins the dialog frame to the tournament form: the frame's submit runs that of the edit
 * component, and while it is busy, cancelling and closing are blocked. The edit component emits
 * formSubmitted only after it has awaited refresh, so the dialog stays open until the list behind
 * it has been dealt with.
 */
import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import type { TournamentData, TournamentForm } from './tournament-form';
import { ViruEditComponent } from './viru-edit.component';

/** Holds the form of a tournament. Closes with true after the tournament is saved or deleted. */
@Component({
  selector: 'qlv-viru-edit-dialog',
  imports: [DialogFormComponent, TranslatePipe, ViruEditComponent],
  template: `
    <qlv-dialog-form
      [formGroup]="form()"
      [cancelDisabled]="edit.submit.busy()"
      [removeClose]="edit.submit.busy()"
      (submit)="edit.submit()"
    >
      <span title>{{ 'viruEdit.title' | translate }}</span>
      <qlv-viru-edit
        #edit
        [data]="data"
        [refresh]="data.refresh"
        [(form)]="form"
        (formSubmitted)="dialog.close(true)"
      />
      <span save>{{ 'COMMON.save' | translate }}</span>
    </qlv-dialog-form>
  `,
})
export class ViruEditDialogComponent {
  protected readonly data = inject<TournamentData & { refresh: () => Promise<void> }>(MAT_DIALOG_DATA);
  protected readonly dialog = inject<MatDialogRef<ViruEditDialogComponent, true>>(MatDialogRef);
  /**
   * Undefined until the edit component has loaded its groups and time zones. It then sets the form
   * through the two-way binding, and the frame gets the same instance.
   */
  protected readonly form = signal<TournamentForm | undefined>(undefined);
}
