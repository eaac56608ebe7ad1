/*
 * Turns a pupil's gigs into named, dated entries and works out for each the table to practise. The
 * entries are ready at once, while the tables follow as the answers of one gig after another are
 * loaded. Results are kept by gig id as long as the pupil stays the same, so a longer list of gigs
 * loads just the new ones. A button opens the answers of a gig in a dialog.
 */
import { Component, computed, inject, input, linkedSignal, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { Loaded } from '#app/kit/state/loaded.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import type { StatsUser } from '#app/stats/user/stats-user';
import { type GigBreakdownData, GigDialogResultsBreakdownComponent } from './gig-dialog-results-breakdown.component';
import { evaluateGig, type PlayedGig, tableToPractise } from './gig-evaluation';
import { GigResultsService } from './gig-results.service';

/** Lists a pupil's gigs, each with the table to practise next and a button that shows its answers. */
@Component({
  selector: 'qlv-user-gigs',
  imports: [Loaded, MatButton, MatProgressSpinner, ScrollAreaDirective, TranslatePipe],
  templateUrl: './user-gigs.component.html',
  styleUrl: './gig-table.scss',
})
export class UserGigsComponent {
  private readonly results = inject(GigResultsService);
  private readonly dialog = inject(DialogService);
  private readonly translate = inject(TranslateService);

  /** All gigs of the pupil, the earliest first. */
  readonly baselineGames = input.required<readonly PlayedGig[]>();
  /** The pupil who played the gigs. */
  readonly user = input.required<StatsUser>();

  /**
   * As a number, this stays equal when the host passes a new record of the same pupil, so the
   * tables found so far are not thrown away.
   */
  private readonly userId = computed(() => Number(this.user().id));
  protected readonly modeTitle = `PLAY.gameModeTitle.${inject(AppStore).gamemodes.BASELINE}`;
  protected readonly entries = computed(() =>
    this.baselineGames().map((game, index) => {
      // The first gig alone gets this extra word, which relies on the order of the input. For the
      // others, `trim` removes the space left at the end.
      const first = index ? '' : this.translate.instant('qlvAutoschedule.baseline');
      return {
        name: `${this.translate.instant(this.modeTitle)} ${index + 1} ${first}`.trim(),
        gameId: game.id,
        date: DateFactory.unix(Number(game.game_created_at)).format('ll'),
      };
    }),
  );

  /**
   * The table to practise after each gig, by the gig's id. Null if all levels were passed. The gigs are added one by
   * one.
   */
  protected readonly tables = linkedSignal<number, ReadonlyMap<number, number | null>>({
    source: this.userId,
    // Another pupil starts with an empty map.
    computation: () => new Map(),
  });
  /**
   * The resource has no value of its own. It gives the state of loading, and the results go into
   * `tables`.
   */
  protected readonly evaluation = resource({
    params: () => ({ games: this.baselineGames(), userId: this.userId() }),
    loader: async ({ params, abortSignal }) => {
      // Loaded once for all gigs of a run. If this or a later call fails, the run ends with an
      // error, but tables already added stay.
      const levels = await this.results.levelsOf(params.userId);
      // `has` and not `get`, because null is a finished result too.
      for (const { id } of params.games.filter(({ id }) => !this.tables().has(id))) {
        const table = tableToPractise(evaluateGig(await this.results.answers(id), levels));
        // Checked after the wait and before the write: otherwise a late answer for the previous
        // pupil would end up in the new pupil's map.
        if (abortSignal.aborted) return;
        // A signal compares by identity, so a changed copy is needed for the view to notice.
        this.tables.update((tables) => new Map(tables).set(id, table));
      }
    },
  });

  protected openBreakdown(gig: GigBreakdownData['gig']): void {
    const data: GigBreakdownData = { gig, user: this.user() };
    const size = { width: '640px', maxWidth: '96vw' };
    this.dialog.open(GigDialogResultsBreakdownComponent, { data, panelClass: 'gig-results', ...size });
  }
}
