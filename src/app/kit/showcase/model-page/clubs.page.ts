/*
 * Shows a list of clubs from a resource and brings the list up to date after a change. Adding and
 * editing go to a dialog, which calls back once it has saved; deleting asks first and then runs an
 * action here. Both ways share one refresh and wait for it before they report success.
 */
import { Component, inject, Injector, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { ClubDialogComponent, type ClubDialogData } from './club-dialog.component';
import { ClubTableComponent } from './club-table.component';
import { type Club, ClubApi } from './club.api';

/** The management page to copy: it loads a list, adds and edits in a dialog, and asks before it deletes. */
@Component({
  selector: 'qlv-clubs-page',
  imports: [ClubTableComponent, DvIconComponent, Loaded, MatButton, TranslatePipe],
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'clubs.title' | translate }}</h1>
        <p class="text-dim">{{ 'clubs.intro' | translate }}</p>
      </div>
      <div class="cluster">
        <button matButton="filled" type="button" (click)="edit()">
          <dv-icon matButtonIcon fontIcon="add" />
          {{ 'clubs.add' | translate }}
        </button>
      </div>
    </div>
    <qlv-loaded>
      <ng-template let-clubs [of]="clubs">
        <qlv-club-table
          [clubs]="clubs"
          [busy]="remove.busy()"
          (added)="edit()"
          (edited)="edit($event)"
          (removed)="askToRemove($event)"
        />
      </ng-template>
    </qlv-loaded>
  `,
  host: { class: 'work-page' },
})
export class ClubsPage {
  private readonly api = inject(ClubApi);
  private readonly confirmation = inject(ConfirmationService);
  private readonly dialog = inject(DialogService);
  private readonly injector = inject(Injector);
  private readonly message = inject(MessageService);
  private readonly translate = inject(TranslateService);

  /**
   * Without params the loader runs once for the page and follows no signal; later changes come in
   * through showClubs.
   */
  protected readonly clubs = resource({ loader: () => this.api.list() });
  /**
   * The steps depend on each other: if the deletion fails, neither the refresh nor the success
   * message follows, and the action tells the failure. It stays busy until the refresh is over,
   * and the table with it. A call for another club meanwhile waits its turn.
   */
  protected readonly remove = action(async ({ id, name }: Club) => {
    await this.api.delete(id);
    await this.showClubs();
    this.message.success(this.translate.instant('clubs.deleted', { name }));
  });

  /** @param club none for a new one */
  protected edit(club?: Club): void {
    // The arrow function keeps this bound to the page when the dialog calls it. An undefined club
    // makes the dialog start with an empty name and save a new entry.
    const data: ClubDialogData = { club, saved: () => this.showClubs() };
    // The injector is needed only where the client isn't a service of the whole application.
    this.dialog.open(ClubDialogComponent, { data, width: '480px', autoFocus: 'input', injector: this.injector });
  }

  /** Whoever reads that something is saved or deleted sees it so in the list. */
  private showClubs(): Promise<void> {
    // The promise is handed back because both the dialog and the deletion wait for it before they
    // go on.
    return showChange(this.clubs, () => this.api.list());
  }

  /**
   * The question stays outside the action, so the table isn't marked busy while the user is still
   * deciding. A refusal changes nothing.
   */
  protected async askToRemove(club: Club): Promise<void> {
    const sure = await this.confirmation.ask({
      title: { key: 'clubs.deleteTitle' },
      message: { key: 'clubs.deleteMessage', params: { name: club.name } },
      action: { key: 'clubs.deleteAction' },
      warnAction: true,
    });
    if (sure) await this.remove(club);
  }
}
