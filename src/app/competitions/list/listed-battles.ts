import { inject, linkedSignal, type WritableSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { withChange } from '#app/competitions/battle-rules';
import { HiddenLeaderboardsService } from '#app/competitions/results/hidden-leaderboards.service';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';

/**
 * The battles on the screen: those that were loaded, with new records for those that have changed since. Call it in an
 * injection context.
 * @param loaded gives undefined while others are loading; the old ones then stay
 */
export function listedBattles(
  loaded: () => readonly Competition[] | undefined,
): WritableSignal<readonly Competition[]> {
  const listed = linkedSignal<readonly Competition[] | undefined, readonly Competition[]>({
    source: loaded,
    computation: (battles, before) => battles ?? before?.value ?? [],
  });
  inject(HiddenLeaderboardsService)
    .saved.pipe(takeUntilDestroyed())
    .subscribe(({ battle, hideResults }) => listed.update((battles) => withChange(battles, battle, { hideResults })));
  return listed;
}
