/*
 * Puts the markup it gets as dialog data into a sandboxed frame, as a document of its own.
 */
import { Component, effect, type ElementRef, inject, viewChild } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

/** Shows an e-mail with its own styles. Its frame runs no scripts and can't reach the page. */
@Component({
  selector: 'qlv-email-preview-dialog',
  imports: [DialogComponent],
  template: `
    <qlv-dialog title="Email" [actions]="false">
      <!-- The empty wrapper is needed, since the dialog puts elements with a title into its title bar. -->
      <div><iframe #frame sandbox="" title="Email"></iframe></div>
    </qlv-dialog>
  `,
  styles: `
    iframe {
      display: block;
      inline-size: 100%;
      block-size: 55vh;
      border: 0;
    }
  `,
})
export class EmailPreviewDialogComponent {
  private readonly markup = inject<string>(MAT_DIALOG_DATA);
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');

  constructor() {
    // Angular would sanitize a template binding to srcdoc and strip the styles; setting the
    // property directly keeps them. So the empty sandbox attribute is what stops scripts. The
    // effect runs once the frame exists, which it doesn't yet in the constructor.
    effect(() => (this.frame().nativeElement.srcdoc = this.markup));
  }
}
