/*
 * Gathers what a pupil's gig page shows: the wait until the next gig, the time left of an
 * unfinished one and the past results. The wait is worked out at once, while the other two arrive
 * from separate requests and fill their signals whenever they are ready. Buttons and the redirect
 * for staff go through open().
 */
import { afterNextRender, Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { DateFactory } from '#app/core/display/date-factory';
import { DatePipe } from '#app/core/display/date.pipe';
import { TimeService } from '#app/core/display/time.service';
import { AppStore } from '#app/core/state/app.store';
import { type BaselineGame, BaselineService } from '#app/game/stats/baseline.service';
import { nextGigDate } from '#app/game/stats/next-gig-date';
import { CardComponent } from '#app/kit/cards/card.component';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { BaselineChartComponent } from './baseline-chart.component';
import { BaselineScoresComponent } from './baseline-scores.component';

/** A pupil's gig home: whether a gig is due, waits or is unfinished, and how the past ones went. */
@Component({
  selector: 'qlv-baseline-new',
  imports: [
    BaselineChartComponent,
    BaselineScoresComponent,
    CardComponent,
    CenterPageComponent,
    DatePipe,
    MatButton,
    MobileToolbarComponent,
    PageComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './baseline-new.component.html',
  styleUrl: './baseline-new.component.scss',
})
export class BaselineNewComponent {
  protected readonly store = inject(AppStore);
  private readonly baseline = inject(BaselineService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  /** Seconds left of an unfinished gig. */
  protected readonly timeRemaining = signal<number | null>(null);
  /**
   * Empty until the past gigs have arrived, and also when they can't be loaded.
   */
  protected readonly gigs = signal<readonly BaselineGame[]>([]);
  protected readonly untilNextGig: string;

  constructor() {
    const now = DateFactory.new();
    // Both ends of the span use the same moment. The text is set once, before the constructor can
    // return early, and doesn't count down while the page is open.
    this.untilNextGig = inject(TimeService).between(nextGigDate(now), now);
    // Staff see the gigs of all pupils instead.
    if (this.store.isManager) this.open('manage-baseline');
    // Frames such as MtcPage bind a class to this flag, so it is changed after rendering and not
    // in the middle of it.
    afterNextRender(() => (this.store.fullHeight = false));
    const userId = this.store.user?.id;
    if (!userId) return;
    // The two requests don't wait for each other, and each handles its own failure: if one fails,
    // its signal keeps its first value and the other part still appears.
    this.baseline.getTimeRemaining(userId).then(
      ({ timeRemaining }) => this.timeRemaining.set(timeRemaining),
      (reason) => console.warn('An unfinished gig could not be read', reason),
    );
    this.baseline.getBaselineGames(userId).then(
      (gigs) => this.gigs.set(gigs),
      (reason) => console.warn('Past gigs not loaded', reason),
    );
  }

  /** @param page address within the game area */
  protected open(page: string): void {
    // Goes one level up from this route and then down the given parts: "a/b" becomes "..", "a",
    // "b".
    void this.router.navigate(['..', ...page.split('/')], { relativeTo: this.route });
  }
}
