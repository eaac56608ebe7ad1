/*
 * Merges the loaded roster, the pupil's own result and the bots into one list, which resultRows
 * names, sorts and numbers. Everything is derived from signals, so the table is built again when
 * the roster arrives or the bots change. An effect watches the same table and announces a win in
 * the Festival.
 */
import { Component, computed, effect, inject, input, type ResourceRef } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';
import { latest } from '#app/core/state/latest';
import type { LiveGameType, LivePlayer } from '#app/game/engine/live/live-player';
import { PlayService } from '#app/game/engine/play.service';
import type { UserResults } from '#app/game/engine/running/running-game';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';
import { Loaded } from '#app/kit/state/loaded.component';
import type { Bot } from './bots/bots.service';
import { type ResultEntry, resultRows } from './results-table-rows';

/** The final table of a live game: the pupil and the bots at once, the other players as soon as they are known. */
@Component({
  selector: 'qlv-game-results-table',
  imports: [AvatarComponent, DvIconComponent, HelpDialogDirective, Loaded, TranslatePipe],
  templateUrl: './game-results-table.component.html',
  styleUrl: './game-results-table.component.scss',
  host: { '[class.names-at-end]': 'store.isMerrowin' },
})
export class GameResultsTableComponent {
  protected readonly store = inject(AppStore);
  private readonly nameDisplay = inject(NameDisplayService);
  private readonly translate = inject(TranslateService);

  readonly roster = input.required<ResourceRef<LivePlayer[] | undefined>>();
  readonly bots$ = input<Observable<Bot[]>>();
  readonly user = input<UserResults | null>();
  readonly gameType = input.required<LiveGameType>();

  private readonly bots = latest(() => this.bots$());

  /**
   * The check comes first because reading the value of a failed resource throws. Undefined thus
   * means that the roster is loading or has failed, while an empty list means that it has loaded.
   */
  protected readonly players = computed(() => (this.roster().hasValue() ? this.roster().value() : undefined));
  private readonly table = computed(() => {
    // The order matters for ties, as the sorting is stable: with equal scores, players stand
    // before bots, and a pupil who had to be added stands after the other players.
    return resultRows([...this.withCurrentUser(this.players() ?? []), ...(this.bots() ?? [])], {
      ownId: this.ownId,
      realNames: this.hasRealNames(),
      isHidden: (name) => this.store.isHiddenName(name),
      hiddenText: (own) => this.translate.instant(own ? 'PLAY.pupilIsHiddenMe' : 'PLAY.pupilIsHidden'),
      lateEntrant: this.translate.instant('PLAY.lateEntrant'),
    });
  });
  /** The rows of the table. In the Festival, only those stand there who have answered something correctly. */
  protected readonly rows = computed(() =>
    this.gameType() === 'f' ? this.table().filter(({ correct }) => correct) : this.table(),
  );

  constructor() {
    const { wonFestiveGame$ } = inject(PlayService);
    // Waits for the roster, so that a lead over the bots alone is not announced too early. It uses
    // the whole table instead of the filtered rows, so opponents without a correct answer still
    // count as company. It runs again when the table changes, so listeners may hear of the same
    // win more than once.
    effect(() => {
      const [first, ...others] = this.table();
      const hasWon = this.players() && first && this.isOwn(first) && others.length;
      if (this.gameType() === 'f' && hasWon) wonFestiveGame$.next(true);
    });
  }

  protected isOwn({ id }: { id: number | string }): boolean {
    // Ids may be numbers or text. A bot's id such as "0b" becomes NaN, which equals nothing; a bot
    // with a plain number could be taken for the pupil.
    return Number(id) === this.ownId;
  }

  private get ownId(): number {
    // NaN when nobody is signed in, so no row then counts as the pupil's own.
    return Number(this.store.user?.id);
  }

  /** Adds the pupil, whom the service may have missed. */
  private withCurrentUser(players: readonly LivePlayer[]): ResultEntry[] {
    // An entry from the roster takes precedence over the local result, and the pupil never appears
    // twice.
    if (players.some((player) => this.isOwn(player))) return [...players];
    const { gameName: n, image: i } = this.store.user ?? {};
    // Before the local result is there, both counts are undefined, and resultRow turns them into
    // 0.
    return [...players, { id: this.ownId, n, i, c: this.user()?.correct, w: this.user()?.wrong }];
  }

  private hasRealNames(): boolean {
    const scope = this.gameType() === 'f' ? 'festival' : 'arena';
    return this.nameDisplay.formatFor({ scope }) === NameDisplayFormat.Initial;
  }
}
