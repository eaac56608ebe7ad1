/*
 * Merges a stream of players with a stream of bots and ranks them in one table, whose speed column
 * is worked out from the correct answers. The players decide when anything appears: until their
 * first settled list arrives the table stays in its loading state, and bots alone produce no rows.
 * Entries of either kind are brought to one row shape before sorting, so the template needn't know
 * where a row came from.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { debounceTime, filter, type Observable, of } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { latest } from '#app/core/state/latest';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { defaultAvatar } from '#app/kit/avatar/prop-catalogue.service';
import type { ResultEntry } from '#app/play/modes/live/results-table-rows';
import { GameSpeedPipe } from './game-speed.pipe';

/** Lists the final scores of a watched game, with everybody's speed. No screen shows it yet. */
@Component({
  selector: 'qlv-spectate-results-table',
  imports: [AvatarComponent, GameSpeedPipe, TableComponent, TranslatePipe],
  template: `
    <qlv-table [title]="'COMMON.results' | translate" [loading]="!players()" [flat]="true" [margin]="false">
      <table>
        <thead>
          <tr>
            <th scope="col">
              <span class="sr-only">{{ 'COMMON.rank' | translate }}</span>
            </th>
            <th scope="col" class="who">{{ 'COMMON.who' | translate }}</th>
            <th scope="col">
              <span class="square correct" role="img" [attr.aria-label]="'COMMON.correct' | translate"></span>
            </th>
            <th scope="col">
              <span class="square wrong" role="img" [attr.aria-label]="'COMMON.incorrect' | translate"></span>
            </th>
            <th scope="col">{{ 'COMMON.speed' | translate }}</th>
          </tr>
        </thead>
        <tbody>
          @for (row of rows(); track $index) {
            <tr [class.other]="!row.own">
              <td>{{ $index + 1 }}</td>
              <td class="who">
                <qlv-avatar [url]="row.avatar" [size]="row.own ? 40 : 30" [border]="false" />
                {{ row.name || ('spectate.unknown' | translate) }}
              </td>
              <td>{{ row.correct }}</td>
              <td>{{ row.wrong }}</td>
              <td>{{ row.correct | gamespeed }}</td>
            </tr>
          }
        </tbody>
      </table>
    </qlv-table>
  `,
  styles: `
    table {
      inline-size: 100%;
      text-align: var(--line-end);
    }
    th,
    td {
      padding: var(--space-2);
    }
    :host(:not(.names-at-end)) .who {
      text-align: var(--line-start);
    }
    qlv-avatar,
    .square {
      display: inline-block;
      vertical-align: middle;
    }
    .square {
      inline-size: 1rem;
      block-size: 1rem;
    }
    .correct {
      background: var(--success);
    }
    .wrong {
      background: var(--danger);
    }
    .other {
      opacity: 0.7;
    }
  `,
  host: { '[class.names-at-end]': 'store.isMerrowin' },
})
export class SpectateResultsTableComponent {
  protected readonly store = inject(AppStore);

  readonly users$ = input<Observable<readonly ResultEntry[]>>();
  readonly bots$ = input<Observable<readonly ResultEntry[]>>(of([]));

  /**
   * Empty lists are dropped before the debounce, so they can neither clear the table nor displace
   * a full list that is waiting. A list then counts once a second has passed without a newer one;
   * if the source completes, as `of(...)` does, the waiting list is passed on at once.
   */
  protected readonly players = latest(() =>
    this.users$()?.pipe(
      filter((users) => users.length > 0),
      debounceTime(1000),
    ),
  );
  private readonly bots = latest(() => this.bots$());
  protected readonly rows = computed(() => {
    const players = this.players();
    // Names and pictures fall back with `||`, so that an empty string falls through too; counts
    // use `??`, which keeps a real 0. Without a user, Number(undefined) is NaN, which equals
    // nothing, so no row is marked as own. The rank shown is the place after sorting: two entries
    // with 12 correct and 1 wrong get different ranks, in the order they came, players before
    // bots.
    return (players ? [...players, ...(this.bots() ?? [])] : [])
      .map((entry) => ({
        own: Number(entry.id) === Number(this.store.user?.id),
        name: entry.n || entry.name,
        avatar: entry.i || entry.image || defaultAvatar,
        correct: entry.c ?? entry.correct ?? 0,
        wrong: entry.w ?? entry.incorrect ?? 0,
      }))
      .toSorted((a, b) => b.correct - a.correct || a.wrong - b.wrong);
  });
}
