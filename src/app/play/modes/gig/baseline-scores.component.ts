/*
 * Lists gigs in the order given, one row each, with the ready-made date text and the number of
 * correct answers.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { BaselineGame } from '#app/game/stats/baseline.service';

/** A pupil's gigs as a table. */
@Component({
  selector: 'qlv-baseline-scores',
  imports: [TranslatePipe],
  template: `
    <table>
      <thead>
        <tr>
          <th scope="col">{{ 'COMMON.date' | translate }}</th>
          <th scope="col">{{ 'COMMON.score' | translate }}</th>
        </tr>
      </thead>
      <tbody>
        @for (gig of gigs(); track gig.ts) {
          <tr>
            <td>{{ gig.date }}</td>
            <td>{{ gig.correct }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
  styles: `
    table {
      inline-size: 100%;
      border-collapse: collapse;
      text-align: center;
    }
    th,
    td {
      padding: var(--space-2);
      border-block-end: 1px solid var(--line);
    }
  `,
})
export class BaselineScoresComponent {
  /**
   * Rows are tracked by their time, so two gigs must not share the same ts. An empty list leaves
   * the head of the table alone.
   */
  readonly gigs = input<readonly BaselineGame[]>([]);
}
