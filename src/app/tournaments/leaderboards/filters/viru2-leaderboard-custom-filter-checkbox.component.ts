/*
 * Puts a tick box and a label into the filter button and turns a press into the wanted new value.
 * The box is only a picture: the role, the focus and the disabled state for assistive technology
 * come from the button around it.
 */
import { Component, input, output } from '@angular/core';
import { MatPseudoCheckbox } from '@angular/material/core';
import { Viru2LeaderboardCustomFilterBtnComponent } from './viru2-leaderboard-custom-filter-btn.component';

/** A filter that is on or off. The component's content is its label. */
@Component({
  selector: 'qlv-viru2-leaderboard-custom-filter-checkbox',
  imports: [MatPseudoCheckbox, Viru2LeaderboardCustomFilterBtnComponent],
  template: `
    <qlv-viru2-leaderboard-custom-filter-btn
      [checked]="model()"
      [disabled]="disabled()"
      [disabledTooltip]="disabledTooltip()"
      [infoTooltip]="infoTooltip()"
      (pressed)="modelChange.emit(!model())"
    >
      <mat-pseudo-checkbox [state]="model() ? 'checked' : 'unchecked'" [disabled]="disabled()" />
      <ng-content />
    </qlv-viru2-leaderboard-custom-filter-btn>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class Viru2LeaderboardCustomFilterCheckboxComponent {
  readonly model = input(false);
  readonly disabled = input(false);
  readonly disabledTooltip = input('');
  readonly infoTooltip = input('');
  /**
   * Tells the opposite of model, which itself stays until the parent sets it. The name has to
   * remain model plus Change for a two-way binding to work.
   */
  readonly modelChange = output<boolean>();
}
