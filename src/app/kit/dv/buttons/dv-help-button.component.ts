/*
 * Wraps the main button with a translated caption and reads the address only when it is clicked.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from './dv-button.component';

/** Opens a help page in a tab of its own. */
@Component({
  selector: 'dv-help-button',
  imports: [DvButtonComponent, TranslatePipe],
  template: `<dv-button [text]="'COMMON.help' | translate" (onClick)="open()" />`,
})
export class DvHelpButtonComponent {
  readonly helpUrl = input.required<string>();

  /**
   * With "noopener" the opened page gets no reference to this one.
   */
  open(): void {
    window.open(this.helpUrl(), '_blank', 'noopener,noreferrer');
  }
}
