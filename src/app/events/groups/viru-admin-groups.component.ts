/*
 * Puts a button for a new group above the list of groups. The button opens the edit dialog and
 * hands it the list's `refreshGroups`, so that the dialog can bring a list up to date that it has
 * no other tie to.
 */
import { Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ViruGroupEditComponent } from './viru-group-edit.component';
import { ViruGroupListComponent } from './viru-group-list.component';

@Component({
  selector: 'qlv-viru-admin-groups',
  imports: [DvButtonComponent, DvIconComponent, TranslatePipe, ViruGroupListComponent],
  template: `
    <div>
      <dv-button [text]="'viruAdmin.newGroup' | translate" (onClick)="newGroup()"
        ><dv-icon leftIcon svgIcon="ticket"
      /></dv-button>
    </div>
    <qlv-viru-group-list />
  `,
  host: { class: 'stack' },
})
export class ViruAdminGroupsComponent {
  private readonly dialog = inject(DialogService);
  /**
   * Reading a required query before the view exists throws. `newGroup` runs on a click, when the
   * list is there.
   */
  private readonly list = viewChild.required(ViruGroupListComponent);

  /**
   * `refreshGroups` is handed over without being called. As an arrow function in a field it keeps
   * its `this` when the dialog calls it.
   */
  protected newGroup(): void {
    // The dialog doesn't read `orgIds`: it chooses the first schools by itself.
    const data = { name: null, orgIds: [], refresh: this.list().refreshGroups };
    this.dialog.open(ViruGroupEditComponent, { data, width: '600px', autoFocus: 'input' });
  }
}
