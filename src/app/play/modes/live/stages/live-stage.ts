import { DestroyRef, inject } from '@angular/core';
import type { BehaviorSubject, Observable } from 'rxjs';
import { type ActiveStage, AppStore } from '#app/core/state/app.store';
import type { LivePlayer } from '#app/game/engine/live/live-player';
import { VaultlineService } from '#app/game/engine/live/vaultline.service';

/** Who races each other in the Arena: a class, a family or a tutor's group. */
export interface ArenaBand {
  id: number;
  name: string;
  /** The tables that its games ask. */
  tables?: number[];
}

/** The class that a live game is played in; null for the whole school, and in the Festival. */
export type ChosenBand = BehaviorSubject<ArenaBand | null>;

/** A stage whose game has begun, as it is handed on to the game's page. */
export interface LiveStage extends ActiveStage {
  users$: Observable<LivePlayer[]>;
  band$: ChosenBand;
  spectate: boolean;
}

/**
 * The stage that a page was opened for; null after a reload. When the page is left, the stage and its connection end.
 */
export function takeLiveStage(): LiveStage | null {
  const store = inject(AppStore);
  const vaultline = inject(VaultlineService);
  inject(DestroyRef).onDestroy(() => {
    store.activeStage = null;
    vaultline.disconnect();
  });
  return store.activeStage as LiveStage | null;
}
