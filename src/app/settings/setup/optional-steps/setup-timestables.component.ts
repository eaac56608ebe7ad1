/*
 * Shows each learner's username and password with a button for choosing tables. The list comes in
 * from the host; a click passes the template's own `editor` block and the learner to `setTables`,
 * which opens that block as a dialog. The dialog's data is what the block receives as `let-child`,
 * so title and editor concern the learner who was clicked.
 */
import { Component, inject, input, output, type TemplateRef } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { TimestablesEditComponent } from '#app/game/tables/timestables-edit.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

/** Lists a family's learners with their sign-ins, and lets the parent set each one's tables. */
@Component({
  selector: 'qlv-setup-timestables',
  imports: [DialogComponent, MatButton, TimestablesEditComponent, TranslatePipe],
  template: `
    <h1>{{ 'setupPage.hi' | translate: { vorlname: vorlname() } }}</h1>
    @if (children()?.length) {
      <p>{{ 'setupPage.members' | translate }}</p>
    } @else {
      <p>{{ 'setupPage.noChildren' | translate }}</p>
    }
    @for (child of children(); track child.id) {
      <div class="page-head">
        <strong>{{ child.first_name }}</strong>
        <span>{{ 'setupPage.username' | translate }} {{ child.username }}</span>
        <span data-secret>{{ 'setupPage.password' | translate }} {{ child.password }}</span>
        <button matButton="outlined" type="button" (click)="setTables(editor, child)">
          {{ 'setupPage.setTables' | translate }}
        </button>
      </div>
    }
    <button matButton="filled" type="button" (click)="done.emit()">{{ 'COMMON.next' | translate }}</button>

    <ng-template #editor let-child>
      <qlv-dialog [title]="child.first_name" [actions]="false">
        <qlv-timestables-edit [user]="child" [activeTables]="child.activeTables" />
      </qlv-dialog>
    </ng-template>
  `,
  host: { class: 'paper stack' },
})
export class SetupTimestablesComponent {
  private readonly dialog = inject(DialogService);

  readonly vorlname = input<string>();
  /**
   * Undefined, null and an empty list look the same here: the text for no children appears, and no
   * rows.
   */
  readonly children = input<readonly FamilyMember[] | null>();
  /**
   * Emitted by the lower button whether or not tables were set for anyone.
   */
  readonly done = output();

  /** Opens the editor of a learner's tables, which saves each change and writes it into the learner's record. */
  protected setTables(editor: TemplateRef<unknown>, child: FamilyMember): void {
    // The record itself is handed over, with no copy made here, since the editor writes its
    // changes into it.
    this.dialog.open(editor, { data: child });
  }
}
