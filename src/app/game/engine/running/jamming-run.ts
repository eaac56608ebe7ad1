import { defer, EMPTY, NEVER, type Observable, startWith, switchMap } from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import { delayInbetweenQuestions } from '#app/game/engine/running/game-clock';
import type { GameWorld } from '#app/game/engine/running/game-world';
import { ListRun } from '#app/game/engine/running/list-run';
import type { ClockValue, StageRecord } from '#app/game/engine/running/running-game';

/** Seconds for a question, so many that the time never runs out. */
const endless = 999_999;
/** Milliseconds from the beginning of the game until the voice features start. */
const voiceDelay = 500;
const topUps = 10;

/** Practice without a clock, of as many questions as the pupil chose. */
export class JammingRun extends ListRun {
  constructor(settings: GameModeSettings, world: GameWorld) {
    super(settings, world, jammingQuestions(settings, world));
  }

  protected run({ stage }: StageRecord): Observable<ClockValue> {
    switch (stage) {
      case 'countdown':
        // The screen that counts down loads this sound as well.
        return defer(() => {
          this.world.loadCountdownAudio();
          return NEVER;
        });
      case 'game':
        this.world.playStarts(voiceDelay);
        return this.taken$.pipe(
          startWith(undefined),
          switchMap(() => this.questionClock()),
        );
      // There is no closing count, so the game is finished at once.
      case 'preEnd':
        this.finish();
        return EMPTY;
      case 'end':
        this.end();
        return EMPTY;
      default:
        return NEVER;
    }
  }

  protected timeAnswered(): number {
    return 0;
  }

  protected incorrectDelay(): number {
    return this.settings.wrongAnswerDelay ?? this.world.defaultIncorrectAnswerDelayMs;
  }

  protected takes(): 'counts' | 'no' {
    return this.stage$.value.stage === 'game' ? 'counts' : 'no';
  }

  protected clockValue(): number {
    return this.settings.length;
  }

  private questionClock(): Observable<ClockValue> {
    return delayInbetweenQuestions(this.next, {
      scheduler: this.world.scheduler,
      seconds: endless,
      gap: 0,
      questionCount: this.settings.questionCount ?? 0,
      questionEmpty$: this.questionEmpty$,
      closing: false,
    });
  }
}

/** The questions of one level, which is made from the pupil's choice. Facts come again where the choice has too few. */
function jammingQuestions(settings: GameModeSettings, { questions }: GameWorld): Question[] {
  const count = settings.questionCount ?? 0;
  settings.levels = [
    {
      direction: 'backward',
      divisionRatio: Number(settings.divisionRatio ?? 0),
      multiplicationRatio: Number(settings.multiplicationRatio ?? 0),
      leftTables: settings.leftTables ?? [],
      rightTables: settings.rightTables ?? [],
      questionCount: count,
      internalRatio: 0,
    },
  ];
  const list = questions.generateBaselineQuestions(settings, count);
  for (let i = 0; i < topUps && list.length < count; i++) {
    list.push(...questions.generateBaselineQuestions(settings, count - list.length));
  }
  return list;
}
