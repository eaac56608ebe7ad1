import type { BehaviorSubject } from 'rxjs';
import type { StageName, StageRecord } from '#app/game/engine/running/running-game';

/** The place of the current stage in the list, by its name; -1 when the list doesn't have it. */
const currentStageIndex = (stage$: BehaviorSubject<StageRecord>, stages: readonly StageRecord[]): number =>
  stages.findIndex(({ stage }) => stage === stage$.value.stage);

/** The stage that follows the current one; after the last stage this is the first. */
const nextStage = (stage$: BehaviorSubject<StageRecord>, stages: readonly StageRecord[]): StageRecord =>
  stages[(currentStageIndex(stage$, stages) + 1) % stages.length];

export function gotoNextStage(stage$?: BehaviorSubject<StageRecord>, stages?: readonly StageRecord[]): void {
  if (stage$ && stages) stage$.next(nextStage(stage$, stages));
}

export function gotoStage(name: StageName, stage$: BehaviorSubject<StageRecord>, stages: readonly StageRecord[]): void {
  const stage = stages.find((record) => record.stage === name);
  if (stage) stage$.next(stage);
}
