import { Service } from '@angular/core';
import { Subscription } from 'rxjs';
import type { Question } from '#app/game/engine/questions/question';
import type { RunningGame, StageRecord, UserResults } from '#app/game/engine/running/running-game';

/** Tells what happens in a running game: its stages, questions, answers and end. It watches one game at a time. */
@Service()
export class StateTracker {
  private subscriptions: Subscription | null = null;

  trackGameState(
    engine: Pick<RunningGame, 'stage$' | 'currentQuestion$' | 'results$' | 'over$'>,
    onStage: (stage: StageRecord) => void,
    onQuestion: (question: Question) => void,
    onResult: (results: UserResults) => void,
    onOver: () => void,
  ): void {
    this.cleanup();
    // A stage may end the watching while the subscriptions are still being made, so they are added to what it ends.
    const own = (this.subscriptions = new Subscription());
    own.add(engine.stage$.subscribe(onStage));
    own.add(engine.over$.subscribe(onOver));
    own.add(engine.currentQuestion$.subscribe((question) => question && onQuestion(question)));
    own.add(engine.results$.subscribe((results) => !results.skip && onResult(results)));
  }

  cleanup(): void {
    this.subscriptions?.unsubscribe();
    this.subscriptions = null;
  }
}
