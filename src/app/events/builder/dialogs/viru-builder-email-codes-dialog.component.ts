/*
 * Draws one table row for each code in the e-mail settings that it gets as dialog data, with a
 * description and an example. It loads and changes nothing itself.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import type { ViruEmailSettings } from '#app/core/net/endpoints/tournament/viru-builder-records';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

/** Lists the placeholders that can be used in an invitation. */
@Component({
  selector: 'viru-builder-email-codes-dialog',
  imports: [DialogComponent],
  template: `
    <qlv-dialog title="Email Codes" [actions]="false">
      <table>
        <tr>
          <th>Type</th>
          <th>Code</th>
        </tr>
        @for (code of settings?.shortcodes; track code) {
          <tr>
            <td>
              {{ code.desc }}<br /><small class="text-dim">{{ code.subDesc }}</small>
            </td>
            <td>
              <code>{{ code.code }}</code><br /><small class="text-dim">{{ code.eg }}</small>
            </td>
          </tr>
        }
      </table>
    </qlv-dialog>
  `,
  styleUrl: './dialog-tables.scss',
})
export class ViruBuilderEmailCodesDialogComponent {
  /**
   * Null when the dialog was opened without data. The template then loops over undefined, which
   * Angular treats as an empty list, so only the headings appear.
   */
  protected readonly settings = inject<ViruEmailSettings | null>(MAT_DIALOG_DATA, { optional: true });
}
