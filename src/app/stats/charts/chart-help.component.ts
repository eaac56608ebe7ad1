import { afterNextRender, Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';

/** The keys of an explanation. With `toSettings`, a click on its text leads to the user's settings. */
export interface ChartHelp {
  title: string;
  text: string;
  toSettings?: boolean;
}

/** The small button that explains a column or a name in the charts. */
@Component({
  selector: 'qlv-chart-help',
  imports: [DvIconComponent, HelpDialogDirective, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      qlvHelpDialog
      [attr.aria-label]="help().title | translate"
      [dialogTitle]="help().title"
      [htmlText]="help().text"
      [textRouteLink]="help().toSettings ? '/user/account/details' : undefined"
      [textQueryParams]="{ t: 'settings' }"
    >
      <dv-icon svgIcon="info" [size]="18" />
    </button>
  `,
  styles: `
    :host {
      display: inline-flex;
      vertical-align: middle;
    }
    .icon-button {
      inline-size: 28px;
      block-size: 28px;
      min-inline-size: 0;
      min-block-size: 0;
      padding: 0;
    }
  `,
})
export class ChartHelpComponent {
  readonly help = input.required<ChartHelp>();

  constructor() {
    // In the header of a sortable column, all content lies inside the button that sorts. Screen readers don't find a
    // button there, so this one is moved out.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => host.closest('.mat-sort-header')?.append(host));
  }
}
