/*
 * Shows generated questions in up to two columns and, if a pupil is given, that pupil's heatmap
 * below them. The parent supplies everything through inputs, and one computed value numbers,
 * rounds and sorts the questions for the template. Nothing is loaded or changed here.
 */
import { Component, computed, input } from '@angular/core';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { serverClock } from '#app/core/state/server-clock';
import type { TableFact } from '#app/game/stats/facts/weakest-facts';
import { HeatmapComponent } from '#app/game/stats/heatmap/heatmap.component';
import { CardComponent } from '#app/kit/cards/card.component';

/** A generated question. It has a `heat` only if it was chosen by a pupil's answers. */
export type GeneratedFact = Omit<TableFact, 'heat'> & Partial<TableFact>;

/** Lists the questions, multiplications beside divisions, and shows the pupil's heatmap from which they come. */
@Component({
  selector: 'qlv-question-generator-results',
  imports: [CardComponent, HeatmapComponent],
  template: `
    <qlv-card cardTitle="Questions Generated" [margin]="false">
      <div class="columns">
        @for (column of columns(); track $index) {
          <ul>
            @for (fact of column; track fact.place) {
              <li>
                <span>Fact #{{ fact.place }}:</span>
                <strong dir="ltr">{{ fact.left }} {{ fact.operator === '*' ? '×' : '÷' }} {{ fact.right }}</strong>
                @if (fact.heat !== undefined) {
                  <span>Heat:</span>
                  <span>{{ fact.heat }}</span>
                }
              </li>
            }
          </ul>
        }
      </div>
      @if (user(); as pupil) {
        <qlv-heatmap
          newToolbar="true"
          [breakdown]="false"
          [downloadBandBtn]="false"
          [legend]="false"
          [name]="pupil.first_name"
          [showBreakdownGraph]="false"
          [showPlay]="false"
          [ts]="ts()"
          [user]="pupil"
        />
      }
    </qlv-card>
  `,
  styles: `
    .columns {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(130px, 1fr));
      gap: var(--space-4);
      margin-block-end: var(--space-4);
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    strong {
      white-space: nowrap;
    }
    li {
      display: grid;
      grid-template-columns: minmax(60px, 90px) 1fr;
      padding-block: var(--space-2);
      border-block-end: 1px solid var(--line);
    }
  `,
})
export class QuestionGeneratorResultsComponent {
  /**
   * Left out for questions that belong to no pupil; the heatmap is then not drawn.
   */
  readonly user = input<PupilRecord>();
  readonly facts = input.required<readonly GeneratedFact[]>();
  /** Time of the heatmap, in whole Unix seconds. No page passes another than now. */
  readonly ts = input(Math.floor(serverClock.now() / 1000));

  /**
   * Numbers the questions before they are split, so each keeps its place in the whole list. Of a
   * multiplication, a division and another multiplication, the first column shows 1 and 3 and the
   * second shows 2. The numbers are unique, which the template needs to track the items. A heat of
   * 12.6 becomes 13, while a missing one stays undefined, so that the template can leave it out
   * yet still show a heat of 0.
   */
  protected readonly columns = computed(() => {
    const facts = this.facts().map((fact, index) => ({
      ...fact,
      place: index + 1,
      heat: fact.heat === undefined ? undefined : Math.round(fact.heat),
    }));
    // Multiplications come first, whatever the order of the list. An operator without questions
    // gets no column, so the other has the full width.
    return (['*', '/'] as const)
      .map((operator) => facts.filter((fact) => fact.operator === operator))
      .filter(({ length }) => length);
  });
}
