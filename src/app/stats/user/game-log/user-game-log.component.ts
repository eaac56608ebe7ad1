import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  type OnChanges,
  output,
  resource,
  type ResourceSnapshot,
  type SimpleChanges,
  untracked,
} from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatTableModule } from '@angular/material/table';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { AppStore } from '#app/core/state/app.store';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import type { StatsUser } from '#app/stats/user/stats-user';
import { type GameLogEntry, type GameLogPage, GameLogService, lengthOf, questionsOf } from './game-log.service';
import { UserGameLogToolbarComponent } from './user-game-log-toolbar.component';

/** Lists the games that a pupil has completed, ten on a page. */
@Component({
  selector: 'qlv-user-game-log',
  imports: [
    DatePipe,
    DvIconComponent,
    FromUnixPipe,
    Loaded,
    MatCheckbox,
    MatTableModule,
    MatTooltip,
    NotLoadedComponent,
    PaginatorComponent,
    TableComponent,
    TranslatePipe,
    UserGameLogToolbarComponent,
  ],
  templateUrl: './user-game-log.component.html',
  styleUrl: './user-game-log.component.scss',
})
export class UserGameLogComponent implements OnChanges {
  protected readonly store = inject(AppStore);
  protected readonly gameLogService = inject(GameLogService);

  readonly user = input.required<StatsUser>();
  /** Any date in the month whose games are listed. */
  readonly startTs = input<Date | null>();
  /** The time zone of the pupil's school, if that isn't the school of the signed-in user. */
  readonly timezone = input<string>();
  readonly enableGameSelection = input(false);
  /** The host raises this number after each change to the pupil's games. They are then loaded anew. */
  readonly revision = input(0);

  /** Tells which games are selected. There are none after another page or filter is chosen. */
  readonly selected = output<GameLogEntry[]>();

  protected readonly games = resource({
    params: () => ({ filter: this.gameLogService.filter(), revision: this.revision() }),
    loader: async ({ params: { filter } }) => {
      const page = await this.gameLogService.fetch(filter);
      // The last page is gone if all its games were deleted. The log then goes back to the one before.
      const last = Math.max(0, Math.ceil(page.total / filter.pageSize) - 1);
      if (filter.page > last && filter === this.gameLogService.filter()) {
        this.gameLogService.emilFilterChange({ page: last });
      }
      return page;
    },
  });
  /** The old rows stay while the next page is loading, so that the page buttons don't move from under the finger. */
  protected readonly page = linkedSignal<ResourceSnapshot<GameLogPage | undefined>, GameLogPage | undefined>({
    source: this.games.snapshot,
    computation: (now, before) => (now.status === 'error' ? undefined : (now.value ?? before?.value)),
  });
  protected readonly chosen = linkedSignal<unknown, readonly GameLogEntry[]>({
    source: this.page,
    computation: () => [],
  });
  protected readonly columns = computed(() => [
    ...(this.enableGameSelection() ? ['select'] : []),
    ...['createdAt', 'gameType', 'time', 'score'],
  ]);
  protected readonly lengthOf = lengthOf;
  protected readonly questionsOf = questionsOf;

  constructor() {
    this.gameLogService.setVisibility(!this.store.isMobileBuild);
    effect(() => {
      const games = this.chosen().map((game) => ({ ...game, selected: true }));
      untracked(() => this.selected.emit(games));
    });
  }

  ngOnChanges({ user, startTs }: SimpleChanges<UserGameLogComponent>): void {
    if (user && user.previousValue?.id !== user.currentValue.id) {
      this.page.set(undefined);
      this.gameLogService.resetUser(user.currentValue);
    }
    if (startTs?.currentValue) this.gameLogService.filterByMonth(startTs.currentValue);
  }

  protected toggle(game: GameLogEntry): void {
    const chosen = this.chosen();
    this.chosen.set(this.page()?.data.filter((row) => chosen.includes(row) !== (row === game)) ?? []);
  }
}
