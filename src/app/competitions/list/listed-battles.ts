import { inject, linkedSignal, type Signal, type WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { battlesPageSize, withChange } from '#app/competitions/battle-rules';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { HiddenLeaderboardsService } from '#app/competitions/results/hidden-leaderboards.service';
import type { Competition, CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';

/**
 * A series has other battles in the list. With new times a battle may belong elsewhere, and with new sides it has other
 * scores.
 */
function concernsList(battle: Competition, saved: CompetitionPayload): boolean {
  const isSeries = battle.recurringPeriod || saved.recurringPeriod;
  const isMoved = battle.startTs !== saved.startTs || battle.endTs !== saved.endTs;
  return !!isSeries || isMoved || JSON.stringify(battle.groups) !== JSON.stringify(saved.groups);
}

/**
 * The battles on the screen: those that were loaded, with new records for those that have changed since. Call it in an
 * injection context.
 * @param loaded gives undefined while others are loading; the old ones then stay
 * @param reload loads them anew
 */
export function listedBattles(
  loaded: () => readonly Competition[] | undefined,
  reload: () => void,
): WritableSignal<readonly Competition[]> {
  const listed = linkedSignal<readonly Competition[] | undefined, readonly Competition[]>({
    source: loaded,
    computation: (battles, before) => battles ?? before?.value ?? [],
  });
  inject(HiddenLeaderboardsService)
    .saved.pipe(takeUntilDestroyed())
    .subscribe(({ battle, hideResults }) => listed.update((battles) => withChange(battles, battle, { hideResults })));
  inject(CompetitionService)
    .changed.pipe(takeUntilDestroyed())
    .subscribe((change) => {
      if (typeof change === 'function') listed.update(change);
      else if (change) listed.update((battles) => withChange(battles, change.battle, change.saved));
      if (!change || typeof change === 'function' || concernsList(change.battle, change.saved)) reload();
    });
  return listed;
}

/**
 * The number of pages of a list. It stays while another page of the same list is loading, so that the page buttons keep
 * the keyboard's focus.
 * @param total the number of battles on all pages; undefined while a page is loading
 */
export function pageCount<Status>(status: () => Status, total: () => number | undefined): Signal<number> {
  return linkedSignal<{ status: Status; total?: number }, number>({
    source: () => ({ status: status(), total: total() }),
    computation: (list, before) => {
      if (list.total !== undefined) return Math.ceil(list.total / battlesPageSize);
      return before && before.source.status === list.status ? before.value : 0;
    },
  });
}
