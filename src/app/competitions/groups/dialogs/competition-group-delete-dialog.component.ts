/*
 * Asks for confirmation and then deletes one custom group. The group comes with the dialog data
 * and is shown by name, with an extra warning if it takes part in an active competition.
 * Confirming runs the deletion, then the opener's callback, and then the dialog closes; cancelling
 * closes it without a result.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { unlessGone } from '#app/competitions/writing/unless-gone';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import type { GroupDialogData } from './group-dialogs';

@Component({
  selector: 'qlv-competition-group-delete-dialog',
  imports: [CompetitionsDialogComponent, DvButtonComponent, DvIconComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-competitions-dialog
      [title]="'competition.deletingCustomGroup' | translate"
      [actions]="true"
      [hideCloseBtn]="remove.busy()"
    >
      <div class="stack">
        <p>
          {{ 'competition.deletingCustomGroup2' | translate }}:
          <strong>{{ group.name }}</strong>
        </p>
        @if (group.hasActiveCompetition) {
          <p class="warning text-danger">
            <dv-icon svgIcon="exclamation-mark-red" />
            {{ 'competition.deletingCustomGroupWarning' | translate }}
          </p>
        }
        <p [innerHTML]="'competition.deletingCustomGroupConfirm3' | translateHtml"></p>
      </div>
      <dv-button
        actions
        variant="secondary"
        [text]="'competition.noCancel' | translate"
        [disabled]="remove.busy()"
        (onClick)="dialog.close()"
      />
      <dv-button actions [text]="'competition.yesDelete' | translate" [loading]="remove.busy()" (onClick)="remove()" />
    </qlv-competitions-dialog>
  `,
  styles: `
    strong {
      display: block;
      font-size: var(--text-xl);
      overflow-wrap: anywhere;
    }
    .warning {
      display: flex;
      align-items: center;
      gap: var(--space-2);
    }
  `,
})
export class CompetitionGroupDeleteDialogComponent {
  private readonly api = inject(CompetitionApi);
  /**
   * Visible to the template, whose cancel button closes the dialog directly. That button is
   * disabled and the close button hidden while the deletion runs.
   */
  protected readonly dialog = inject(MatDialogRef);
  private readonly data = inject<GroupDialogData>(MAT_DIALOG_DATA);
  /**
   * Fields are initialised from top to bottom, so this has to stay below data.
   */
  protected readonly group = this.data.group;

  protected readonly remove = saveAndClose(async () => {
    // The request is already under way when its promise is passed to unlessGone. If that rejects,
    // the next line isn't reached, and the list isn't reloaded for a group that is still there.
    await unlessGone(this.api.deleteCustomGroup(this.group.id));
    await this.data.saved();
  });
}
