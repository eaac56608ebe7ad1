import { Component, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTableModule } from '@angular/material/table';
import { environment } from '#env';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { AdminDloMatchMakerDialogComponent } from './admin-dlo-match-maker-dialog.component';
import { AdminDloUserDialogComponent, type DloUserData } from './admin-dlo-user-dialog.component';
import type { DloUser } from './dlo-records';
import { DloApi } from './dlo.api';

/** Lists the players, with buttons to edit them and to make matches for them. */
@Component({
  selector: 'qlv-admin-dlo-celebs',
  imports: [AvatarComponent, Loaded, MatButton, MatTableModule, TableComponent],
  templateUrl: './admin-dlo-celebs.component.html',
  styles: `
    .avatar {
      inline-size: 120px;
    }
    .vorlname {
      font-weight: 700;
    }
    .edit {
      inline-size: 100px;
    }
    td button {
      text-decoration: underline;
    }
  `,
})
export class AdminDloCelebsComponent {
  private readonly api = inject(DloApi);
  private readonly dialog = inject(DialogService);

  protected readonly columns = ['avatar', 'name', 'code', 'edit', 'mm'];
  protected readonly userPage = `${environment.duelornSite}/u/`;
  protected readonly celebrities = resource({ loader: () => this.api.celebList() });
  /** The player whose row the pointer is on. */
  protected readonly hovered = signal<DloUser | null>(null);

  /** @param user the player to edit; undefined to add one */
  protected edit(user?: DloUser): void {
    const data: DloUserData = { user, saved: () => showChange(this.celebrities, () => this.api.celebList()) };
    this.dialog.open(AdminDloUserDialogComponent, { data, width: '480px', autoFocus: 'input' });
  }

  /** @param user the first player of the match; undefined to choose one in the dialog */
  protected match(user?: DloUser): void {
    const autoFocus = user ? 'first-tabbable' : 'input';
    this.dialog.open(AdminDloMatchMakerDialogComponent, { data: user, width: '1000px', autoFocus });
  }
}
