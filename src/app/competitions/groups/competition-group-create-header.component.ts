/*
 * Offers the button for a new custom group, and a message when there is none yet. It creates
 * nothing itself: a press is passed on to the host, which also supplies the groups and the loading
 * state.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Explains custom groups and has the button that makes one. It stands above a list of them. */
@Component({
  selector: 'qlv-competition-group-create-header',
  imports: [DvButtonComponent, DvIconComponent, TranslatePipe],
  template: `
    <dv-button [text]="'competition.createCustomGroup' | translate" (onClick)="addGroupClick.emit()">
      <dv-icon leftIcon fontIcon="add" />
    </dv-button>
    @if (!groups()?.length && !loading()) {
      <p class="text-dim">{{ 'competition.noGroups' | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: start;
      gap: var(--space-3);
    }
    :host(.reverse) {
      flex-direction: column-reverse;
    }
  `,
  host: { '[class.reverse]': 'reverse()' },
})
export class CompetitionGroupCreateHeaderComponent {
  /**
   * Only the length is read, so the type of the items doesn't matter. Undefined, null and an empty
   * list all count as no groups.
   */
  readonly groups = input<readonly unknown[] | null>();
  /**
   * Holds the message back while the groups are still on their way.
   */
  readonly loading = input(false);
  /** Puts the explanation above the button. */
  readonly reverse = input(false);

  readonly addGroupClick = output<void>();
}
