import { afterNextRender, Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';

/** Keys of an explanation; a click on its text may lead to the settings. */
export interface ChartHelp {
  title: string;
  text: string;
  toSettings?: boolean;
}

/** The small button beside a heading or a name of the charts. */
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
    // A sort header draws all its content inside its own button, where a screen reader would never reach this one.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => host.closest('.mat-sort-header')?.append(host));
  }
}
