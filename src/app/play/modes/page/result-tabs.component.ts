/*
 * Turns a list of tabs into buttons and writes the pressed one's id to a model, through which the
 * parent learns what to show; it holds no panels itself.
 */
import { Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

export interface ResultTab<Id extends string> {
  id: Id;
  /** Translation key. */
  label: string;
}

/** Chooses between the two panels that a mode shows behind "See more". */
@Component({
  selector: 'qlv-result-tabs',
  imports: [TranslatePipe],
  template: `
    @for (tab of tabs(); track tab.id) {
      <button type="button" [attr.aria-pressed]="tab.id === selected()" (click)="selected.set(tab.id)">
        {{ tab.label | translate }}
      </button>
    }
  `,
  styleUrl: './result-tabs.component.scss',
})
export class ResultTabsComponent<Id extends string> {
  readonly tabs = input.required<readonly ResultTab<Id>[]>();
  /**
   * Required, so the parent decides which tab is pressed at first.
   */
  readonly selected = model.required<Id>();
}
