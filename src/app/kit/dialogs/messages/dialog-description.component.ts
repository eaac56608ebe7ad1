/*
 * Lists settings with an icon, a name and a description under the title of a game. The texts come
 * in with the dialog's data, and the dialog's own reference serves to close it from a click on the
 * host element.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { DialogToolbarComponent } from '#app/kit/dialogs/frame/dialog-toolbar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { DescriptionDialogData } from './message-data';

/** What the settings of a game mean. A click anywhere closes it. */
@Component({
  selector: 'qlv-dialog-description',
  imports: [DialogToolbarComponent, DvIconComponent, MatDialogTitle],
  template: `
    <qlv-dialog-toolbar [removeClose]="true">
      <h2 class="title" matDialogTitle>{{ data.game.title }}</h2>
    </qlv-dialog-toolbar>
    <ul class="body dialog-sm">
      @for (setting of data.settings; track $index) {
        <li>
          <dv-icon [svgIcon]="setting.icon" />
          <span>
            <strong>{{ setting.name }}</strong>
            <br />
            {{ setting.description }}
          </span>
        </li>
      }
    </ul>
  `,
  styleUrl: './message.scss',
  styles: `
    :host {
      cursor: pointer;
    }
    ul {
      margin: 0;
      list-style: none;
    }
    li {
      display: flex;
      gap: var(--space-4);
      padding-block: var(--space-2);
    }
  `,
  host: { '(click)': 'dialog.close()' },
})
export class DialogDescriptionComponent {
  /**
   * Rows are tracked by index, so two settings may share a name. `game` must be there, as its
   * title is read without a check.
   */
  protected readonly data = inject<DescriptionDialogData>(MAT_DIALOG_DATA);
  /**
   * Read by the host's click binding. Clicks on the title and the rows bubble up to the host, so
   * they need no handlers of their own. The opener gets undefined as the result.
   */
  protected readonly dialog = inject<MatDialogRef<DialogDescriptionComponent>>(MatDialogRef);
}
