/*
 * Draws a translated help button and reports its clicks, leaving it to the parent what help to
 * show; `type="button"` keeps it from submitting a form around it.
 */
import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

@Component({
  selector: 'qlv-help-btn',
  imports: [DvIconComponent, MatButton, TranslatePipe],
  template: `
    <button matButton type="button" class="help" (click)="clicked.emit()">
      <dv-icon svgIcon="dv_how-it-works" />
      {{ 'COMMON.help' | translate }}
    </button>
  `,
  styles: `
    .help {
      --mat-button-text-label-text-color: currentcolor;
    }
  `,
})
export class HelpBtnComponent {
  /**
   * Emits no value; the page toolbar passes it on as `helpClicked`.
   */
  readonly clicked = output<void>();
}
