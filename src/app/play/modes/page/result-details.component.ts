/*
 * Shows a row of buttons above projected content and shares the pressed one's id with the parent
 * through a two-way model. The content is projected whatever is selected, so the parent must
 * switch it.
 */
import { Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

export interface ResultTab<Id extends string> {
  id: Id;
  /** Translation key. */
  label: string;
}

/** What a mode shows behind "See more", with buttons to choose among its parts. */
@Component({
  selector: 'qlv-result-details',
  imports: [TranslatePipe],
  template: `
    @if (tabs().length) {
      <div class="tabs">
        @for (tab of tabs(); track tab.id) {
          <button type="button" [attr.aria-pressed]="tab.id === selected()" (click)="selected.set(tab.id)">
            {{ tab.label | translate }}
          </button>
        }
      </div>
    }
    <ng-content />
  `,
  styleUrl: './result-details.component.scss',
})
export class ResultDetailsComponent<Id extends string> {
  readonly tabs = input<readonly ResultTab<Id>[]>([]);
  /**
   * Undefined until the parent or a press sets it; no button is pressed by default.
   */
  readonly selected = model<Id>();
}
