/*
 * Shows the user's challenges one tab and one page at a time. A new tab reloads through the params
 * of `challenges`, whereas a new page is set first and then reloaded by hand. Each reply is turned
 * into rows seen from the user's side, and `rows` sorts these by the chosen column without another
 * request.
 */
import { Component, computed, inject, linkedSignal, resource, signal, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { TimeService } from '#app/core/display/time.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { DvPaginationComponent } from '#app/kit/dv/dv-pagination.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import type { VorlslamChallenge } from '#app/play/modes/vorlslam/vorlslam-challenge';
import { rolePrefix } from '#app/shell/routes/role-prefix';

type Tab = 'new' | 'sent' | 'completed';

const pageSize = 5;

/** The pupil's challenges: to be answered, sent, and played by both. */
@Component({
  selector: 'qlv-dual-challenge-results',
  imports: [DvPaginationComponent, Loaded, MatButton, MatSortModule, PaginatorComponent, TranslatePipe],
  templateUrl: './dual-challenge-results.component.html',
  styleUrl: './dual-challenge-results.component.scss',
})
export class DualChallengeResultsComponent {
  protected readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);
  private readonly time = inject(TimeService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);

  protected readonly tabs: readonly { id: Tab; label: string }[] = [
    { id: 'new', label: 'COMMON.new' },
    { id: 'sent', label: 'COMMON.sent' },
    { id: 'completed', label: 'COMMON.completed' },
  ];
  protected readonly pageSize = pageSize;
  protected readonly shownTab = signal<Tab>('new');
  /**
   * Goes back to page 1 whenever the tab changes, so that a new tab never opens on a page number
   * left over from another.
   */
  protected readonly page = linkedSignal({ source: this.shownTab, computation: () => 1 });
  /**
   * The page is deliberately not among the params: a change of params empties the resource while
   * it loads, but a reload keeps its value.
   */
  protected readonly challenges = resource({
    params: () => this.shownTab(),
    loader: async ({ params: tab }) => {
      type Reply = { vorlslams: VorlslamChallenge[]; length: number };
      const { user, org } = this.store;
      const reply = await answerOf(
        this.gameApi.vorlslamsPaginated<Reply>(user?.id ?? 0, org?.id ?? 0, untracked(this.page), tab, pageSize),
      );
      const rows = reply.vorlslams.map((challenge) => this.rowOf(challenge));
      // Completed challenges show no date, and keep the service's order.
      if (tab !== 'completed') rows.sort((a, b) => b.created - a.created);
      // `length` counts the challenges on all pages: 11 of them give 11 / 5 = 2.2, so 3 pages.
      // With none there is still 1 page.
      return { rows, total: reply.length, totalPages: Math.ceil(reply.length / pageSize) || 1 };
    },
  });
  /** Sorts only the page on show, since the service sends each page in an order of its own. */
  protected readonly sort = linkedSignal<unknown, Sort>({
    // Each load gives a new object, which resets the sorting. While a page reloads the old object
    // stays, and its sorting with it.
    source: () => this.challenges.hasValue() && this.challenges.value(),
    computation: () => ({ active: '', direction: '' }),
  });
  protected readonly rows = computed(() => {
    const rows = this.challenges.hasValue() ? this.challenges.value().rows : [];
    const { active, direction } = this.sort();
    // An empty direction means unsorted. `toSorted` below works on a copy, so the loaded order is
    // still there to return to.
    if (!direction) return rows;
    // The ids of the sortable headers must be names of row fields. With an unknown one both sides
    // read "undefined", and nothing moves.
    const column = active as 'created' | 'opponent' | 'yours';
    // Compares digits by their value, so that a score of 9 comes before 10 although both are
    // compared as text.
    const { compare } = new Intl.Collator(undefined, { numeric: true });
    return rows.toSorted((a, b) => compare(`${a[column]}`, `${b[column]}`) * (direction === 'asc' ? 1 : -1));
  });
  /** The themes of two colours have the newer pager, except for black on white. */
  protected readonly useNewPaginator = computed(
    () => this.store.a11yTheme && this.store.theme !== 'black-on-white-theme',
  );

  protected selectTab(tab: Tab): void {
    // Setting a signal to the value it has triggers nothing, so a press on the open tab has to ask
    // for its first page explicitly.
    if (tab === this.shownTab()) this.pageChanged(1);
    else this.shownTab.set(tab);
  }

  /** Loads another page; the one before stays until that is there. */
  protected pageChanged(page: number): void {
    // Must come before the reload, since the loader reads the page from this signal.
    this.page.set(page);
    reloadAfterChange(this.challenges);
  }

  protected goToGame(id: number | 'all'): void {
    void this.router.navigateByUrl(`${rolePrefix(this.store)}/game/play/vorlslam/${id}`);
  }

  private rowOf(challenge: VorlslamChallenge) {
    // Compared as numbers, so that "7" and 7 are the same id. Without a user this is NaN, which
    // equals nothing, and the row is told from the challenger's side.
    const isChallengee = Number(challenge.challengee_id) === Number(this.store.user?.id);
    const { challenger_name, challengee_name, challenger_score, challengee_score } = challenge;
    const date = challenge.date_created_format ?? challenge.date_created;
    const name = isChallengee ? challenger_name : challengee_name;
    // If user 7 was challenged and the scores are 12 for the challenger and 15 for the challengee,
    // `theirs` is 12 and `yours` 15. An empty name also gets the substitute text, because of `||`.
    return {
      id: challenge.id,
      created: DateFactory.new(date).valueOf(),
      when: this.time.daysAgo(date),
      opponent: name || (this.translate.instant('COMMON.lateEntrant') as string),
      theirs: isChallengee ? challenger_score : challengee_score,
      yours: isChallengee ? challengee_score : challenger_score,
    };
  }
}
