/*
 * Compares the score of the finished gig with an earlier one and names the date of the next. The
 * comparison follows the two inputs and is null while either is missing; the date and the days
 * left are fixed when the component is created.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import type { UserResults } from '#app/game/engine/running/running-game';
import { nextGigDate } from '#app/game/stats/next-gig-date';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { ResultFigureComponent } from '#app/play/modes/page/result-figure.component';
import { changeText, gigChange } from './gig-change';

/** Says how this gig compares with the one before, and when the next is due. */
@Component({
  selector: 'qlv-game-results-gig-info',
  imports: [LoadingComponent, ResultFigureComponent, TranslatePipe],
  templateUrl: './game-results-gig-info.component.html',
  styleUrl: './game-results-gig-info.component.scss',
})
export class GameResultsGigInfoComponent {
  readonly userResults = input<UserResults | null>();
  /** Correct answers of the gig before this one; null before the first. */
  readonly previous = input<number | null>(null);

  protected readonly nextGigAt: string;
  protected readonly nextGigDaysRemaining: number;

  /**
   * With 9 correct today and 8 before, the difference is 1 and the change 12.5, shown as "+12.5%".
   */
  protected readonly comparison = computed(() => {
    const [today, previous] = [this.userResults()?.correct, this.previous()];
    // Tests for missing values and not for falsy ones, since 0 is a real score: from 0 to 5 the
    // change counts as 100 per cent.
    if (today === undefined || previous === null) return null;
    const change = gigChange(today, previous);
    return { previous, difference: today - previous, change, text: changeText(change) };
  });

  constructor() {
    // One moment serves both the date and the days left, so they can't disagree around midnight.
    const now = DateFactory.new();
    const next = nextGigDate(now);
    this.nextGigAt = next.format('Do MMMM YYYY');
    this.nextGigDaysRemaining = DateFactory.daysBetween(now, next);
  }
}
