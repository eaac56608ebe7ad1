import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';

/** Longer texts are read in one's own time, and not before the first button. */
const MOST_LETTERS = 500;

let texts = 0;

/** The text of an alert or a question: a screen reader reads it when the dialog opens, with the title or in its place. */
@Directive({ selector: '[qlvDialogText]' })
export class DialogTextDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const config = inject(MatDialogRef, { optional: true })?._containerInstance?._config;
    const describe = () => {
      const dialog = element.closest('mat-dialog-container');
      const text = element.textContent.trim();
      const isRead = text && text.length <= MOST_LETTERS && !element.querySelector('input, select, textarea, table');
      if (!config || !dialog || !isRead || config.ariaDescribedBy) return;
      element.id ||= `dialog-text-${texts++}`;
      // The dialog may draw these attributes again, from its settings.
      if (config.ariaLabel || dialog.querySelector('.mat-mdc-dialog-title')?.textContent.trim()) {
        config.ariaDescribedBy = element.id;
        dialog.setAttribute('aria-describedby', element.id);
      } else {
        config.ariaLabel = text;
        dialog.removeAttribute('aria-labelledby');
        dialog.setAttribute('aria-label', text);
      }
    };
    // A title names the dialog by then: it does so in a microtask of its own.
    afterNextRender(() => queueMicrotask(describe));
  }
}
