import { Directive, inject, input } from '@angular/core';
import type { Params } from '@angular/router';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { SimpleDialogComponent, type SimpleDialogData } from './simple-dialog.component';

/** Makes an element open a short explanation, by pointer or keyboard. */
@Directive({
  selector: '[qlvHelpDialog]',
  host: { '(click)': 'open($event)', '(keydown.enter)': 'open($event)', '(keydown.space)': 'open($event)' },
})
export class HelpDialogDirective {
  private readonly dialog = inject(DialogService);

  readonly htmlText = input<string>();
  readonly htmlData = input<Record<string, unknown>>();
  readonly dialogTitle = input<string>();
  readonly textRouteLink = input<string>();
  readonly textQueryParams = input<Params>();

  protected open(event: Event): void {
    event.preventDefault();
    // Without this, a router link around the trigger would follow the click.
    event.stopPropagation();
    const data: SimpleDialogData = {
      html: this.htmlText(),
      data: this.htmlData(),
      dialogTitle: this.dialogTitle(),
      textRouteLink: this.textRouteLink(),
      textQueryParams: this.textQueryParams(),
    };
    this.dialog.open(SimpleDialogComponent, { data });
  }
}
