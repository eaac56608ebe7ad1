import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

/** Shows a log entry in full. It may contain text from outside, so it is never treated as markup. */
@Component({
  selector: 'qlv-admin-log-entry',
  imports: [DialogComponent],
  template: `
    <qlv-dialog title="Log entry" [actions]="false">
      <pre>{{ data }}</pre>
    </qlv-dialog>
  `,
  styles: `
    pre {
      margin: 0;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
  `,
})
export class AdminLogEntryComponent {
  protected readonly data = inject<string>(MAT_DIALOG_DATA);
}
