/*
 * Lists each fact of a game beside the number of times it was asked. Both lists come in through
 * the dialog's data, and a key made from a fact's three parts links them: it identifies the table
 * rows and finds the matches in the history.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { Question, WeakestFact } from '#app/game/engine/questions/question';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

type Fact = Pick<Question | WeakestFact, 'left' | 'operator' | 'right'>;

interface GameQuestionsListData {
  /** The facts that questions are made from. */
  questions: readonly Fact[];
  /** The questions that were asked. */
  history: readonly Fact[];
}

/** The facts that a game practises, and how often each was asked. */
@Component({
  selector: 'qlv-game-questions-list-dialog',
  imports: [DialogComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'PLAY.questions.title' | translate" [pink]="true" [actions]="false">
      <table>
        <thead>
          <tr>
            <th scope="col">{{ 'autoScheduleResultsBreakdown.question' | translate }}</th>
            <th scope="col">{{ 'PLAY.questions.count' | translate }}</th>
          </tr>
        </thead>
        <tbody>
          @for (fact of data.questions; track getQuestionKey(fact)) {
            <tr>
              <td>
                <bdi>{{ fact.left }}{{ signs[fact.operator] }}{{ fact.right }}</bdi>
              </td>
              <td>{{ countQuestion(fact) }}</td>
            </tr>
          }
        </tbody>
      </table>
    </qlv-dialog>
  `,
  styles: `
    table {
      inline-size: 100%;
      text-align: center;
    }
    th,
    td {
      padding: var(--space-2) var(--space-4);
    }
  `,
})
export class GameQuestionsListDialogComponent {
  protected readonly data = inject<GameQuestionsListData>(MAT_DIALOG_DATA);
  /**
   * An operator needs an entry here to show between the two numbers. The spaces are part of the
   * sign.
   */
  protected readonly signs: Readonly<Record<string, string>> = { '*': ' × ', '/': ' ÷ ' };

  /**
   * With 6*7 asked twice and 7*6 once, the fact 6*7 counts 2, because the order of the numbers is
   * part of the key. A fact that was never asked counts 0.
   */
  countQuestion(fact: Fact): number {
    const key = this.getQuestionKey(fact);
    return this.data.history.filter((asked) => this.getQuestionKey(asked) === key).length;
  }

  /**
   * Also tracks the table's rows, so `questions` should hold a fact only once.
   */
  getQuestionKey({ left, operator, right }: Fact): string {
    return `${left}${operator}${right}`;
  }
}
