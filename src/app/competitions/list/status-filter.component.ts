/*
 * Draws one underlined button per battle status and emits the status word of the button that was
 * clicked. The component keeps no selection of its own: the parent passes the current word in and
 * acts on the one that comes out. A table and its reverse lookup turn these words into the codes
 * of the competition endpoint and back.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import type { ViruStatus } from '#app/core/net/endpoints/tournament/viru-records';
import { DvUnderlinedSegmentedButtonComponent } from '#app/kit/dv/chips/dv-underlined-segmented-button.component';

export const statusCodes = {
  present: CompetitionStatus.Active,
  future: CompetitionStatus.Upcoming,
  past: CompetitionStatus.Past,
} as const;

/**
 * An undefined code equals no entry, so the answer is undefined too, and a filter bound to it
 * highlights no button.
 */
export const statusWordOf = (code: number | undefined): ViruStatus | undefined =>
  (Object.keys(statusCodes) as ViruStatus[]).find((word) => statusCodes[word] === code);

/** Chooses between the battles in play, coming up and completed. */
@Component({
  selector: 'qlv-status-filter',
  imports: [DvUnderlinedSegmentedButtonComponent, TranslatePipe],
  template: `
    @for (option of options; track option.status) {
      <dv-underlined-segmented-button
        [label]="option.label | translate"
        [variant]="option.status === status() ? 'accent' : 'primary'"
        [showBorder]="option.status === status()"
        (click)="chosen.emit(option.status)"
      />
    }
  `,
  styles: `
    :host {
      --dv-underlined-primary-color: currentcolor;
      --dv-underlined-accent-color: var(--mark);

      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--space-2);
    }
    :host ::ng-deep button {
      justify-content: center;
      min-block-size: var(--touch);
    }
  `,
})
export class StatusFilterComponent {
  readonly status = input<ViruStatus>();
  /**
   * Also fires for the button that is already highlighted, since the click isn't compared with
   * `status`.
   */
  readonly chosen = output<ViruStatus>();

  protected readonly options = [
    { status: 'present', label: 'competition.inPlay' },
    { status: 'future', label: 'competition.comingUp' },
    { status: 'past', label: 'competition.completed' },
  ] as const;
}
