/*
 * Shows the actor's tournaments below a button that makes a new one, with an intro text that
 * differs for trusts. The list component owns the loaded tournaments; this one only has it load
 * them anew, either when the host calls refresh or through the callback handed to the dialog.
 */
import { Component, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectActor } from '#app/events/groups/actor';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { action } from '#app/kit/state/action';
import { ViruCompetitionsListComponent } from './viru-competitions-list.component';

@Component({
  selector: 'qlv-viru-admin-competitions',
  imports: [DvButtonComponent, DvIconComponent, TranslateHtmlPipe, TranslatePipe, ViruCompetitionsListComponent],
  template: `
    <div>
      <dv-button [text]="'viruAdmin.newCompetition' | translate" (onClick)="newCompetition()"
        ><dv-icon leftIcon fontIcon="add"
      /></dv-button>
    </div>
    @let intro = actor.isTrust ? 'viruAdmin.totvInfoTrust' : 'viruAdmin.totvInfo';
    <div class="paper stack" [innerHTML]="intro | translateHtml: { schoolName: actor.orgName }"></div>
    <qlv-viru-competitions-list />
  `,
  host: { class: 'stack' },
})
export class ViruAdminCompetitionsComponent {
  protected readonly actor = injectActor();
  private readonly dialog = inject(DialogService);
  private readonly list = viewChild.required(ViruCompetitionsListComponent);

  refresh(): void {
    // Needs no catch: the list turns a failed request into null and keeps what it shows.
    void this.list().refresh();
  }

  protected readonly newCompetition = action(
    async () => {
      const { ViruEditDialogComponent } = await import('./viru-edit-dialog.component');
      // Without an id, the form treats the tournament as new. initBotws is an arrow function in a
      // field, so it still works on its list when the form calls it.
      const data = { name: null, start: null, end: null, viru_group: null, refresh: this.list().initBotws };
      // disableClose keeps Escape or a press on the backdrop from dropping what was typed.
      this.dialog.open(ViruEditDialogComponent, { data, width: '680px', disableClose: true });
    },
    { opens: true },
  );
}
