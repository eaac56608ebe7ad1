import { BehaviorSubject, EMPTY, NEVER, type Observable, Subject, tap } from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import { CheatRule, RecklessRule, speedOf } from '#app/game/engine/running/answer-rules';
import { countdownTimer } from '#app/game/engine/running/game-clock';
import { GameRun } from '#app/game/engine/running/game-run';
import type { GameWorld } from '#app/game/engine/running/game-world';
import type { AnswerRecord, ClockValue, StageRecord, UserResults } from '#app/game/engine/running/running-game';
import { gotoStage } from '#app/game/engine/running/stages';

/** So many answers complete a gig whose configuration names no number. */
const gigAnswers = 100;
/** Milliseconds from the beginning of a stage until the voice features start. */
const voiceDelay = 200;

/** A game against one clock: Garage, Gig, Studio, Festival, Arena, Vorl Slam, or somebody else's that is watched. */
export class ClassicRun extends GameRun {
  override readonly vorlslamResults$ = new Subject<unknown>();
  readonly nextQuestion$: BehaviorSubject<Question>;

  private readonly isGig: boolean;
  /** The questions, where they were made before the game; null where each is made when it is needed. */
  private readonly list: readonly Question[] | null;
  /** Which question is on the screen, counted from 0. */
  private position: number;
  private timeRemaining: number;
  private speed: number | '-' | null;
  private readonly cheat = new CheatRule();
  private readonly reckless = new RecklessRule();

  constructor(settings: GameModeSettings, world: GameWorld) {
    const supply = questionSupply(settings, world);
    const resumed = supply.resumed;
    const totals = {
      correct: (resumed && settings.correct) || 0,
      wrong: (resumed && settings.wrong) || 0,
      coins: (resumed && settings.resumeCoins) || 0,
    };
    const timeRemaining = (resumed ? settings.resumeTime : null) ?? settings.length;
    const speed = (resumed && settings.resumeSpeed) || null;
    const position = supply.position;
    const history = (resumed && settings.resumeHistory) || [];
    super(settings, world, supply.list?.[position] ?? world.questions.generateNewQuestion(settings, 0), {
      history,
      totals,
      results: { ...totals, timeRemaining, speed, skip: true, history },
    });
    this.isGig = settings.slug === 'gig';
    this.list = supply.list;
    this.position = position;
    this.timeRemaining = timeRemaining;
    this.speed = speed;
    this.nextQuestion$ = new BehaviorSubject(this.following() ?? this.question);
  }

  protected run(stage: StageRecord): Observable<ClockValue> {
    const { settings, world } = this;
    switch (stage.stage) {
      case 'countdown':
        // The player's screen counts down itself and then moves the game on.
        return settings.spectate ? this.untilZero(countdownTimer(5, world.scheduler)) : NEVER;
      case 'game':
        return this.clock(this.timeRemaining).pipe(tap(() => this.isGig && world.keepGigTime(this.timeRemaining)));
      case 'preEnd':
        if (!settings.spectate) {
          world.playEnds();
          this.finish();
          this.sendScore();
        }
        return stage.length === undefined ? NEVER : this.clock(stage.length);
      case 'end':
        if (!settings.spectate) this.end();
        return EMPTY;
      case 'reckless':
        settings.fines = true;
        this.end();
        return EMPTY;
      case 'cheat':
        if (this.isGig) world.forgetGig();
        return EMPTY;
      default:
        return NEVER;
    }
  }

  protected timeAnswered(): number {
    return this.settings.length - this.timeRemaining;
  }

  protected incorrectDelay(): number {
    return this.settings.wrongAnswerDelay ?? this.world.defaultIncorrectAnswerDelayMs;
  }

  protected takes(): 'counts' | 'idle' | 'no' {
    const { stage } = this.stage$.value;
    if (stage === 'game') return this.timeRemaining > 0 ? 'counts' : 'idle';
    return stage === 'preEnd' ? 'idle' : 'no';
  }

  protected settle(record: AnswerRecord, counts: boolean): void {
    const last = this.position + 1 === this.list?.length;
    const playing = this.stage$.value.stage === 'game';
    let stop: 'cheat' | 'reckless' | undefined;
    if (counts) {
      this.count(record);
      if (record.correct && this.cheat.checkForCheats(record)) stop = 'cheat';
      if (!record.correct && this.reckless.recklessCounter(record)) stop = 'reckless';
      // A gig ends with its last question, which may be before its time.
      const seconds = this.isGig && last ? record.timeAnswered : this.settings.length;
      this.speed = speedOf(seconds, this.totals.correct);
    }
    const results = this.results();
    this.sendScore();
    if (playing && stop === 'cheat') this.world.logCheat(this.history);
    if (playing && stop) gotoStage(stop, this.stage$, this.stages);
    else if (playing && last) this.nextStage();
    this.results$.next(results);
    this.advance();
    if (this.isGig && this.list && this.stage$.value.stage === 'game') {
      this.world.keepGig({ questions: this.list, currentQuestion: this.question, results });
    }
  }

  private advance(): void {
    const next = this.list ? this.list[this.position + 1] : this.nextQuestion$.value;
    if (!next) return;
    this.position++;
    this.show(next);
    this.nextQuestion$.next(this.following() ?? next);
  }

  private following(): Question | undefined {
    const index = this.position + 1;
    return this.list ? this.list[index] : this.world.questions.generateNewQuestion(this.settings, index);
  }

  /** Runs the clock of a stage. The question on the screen is timed from here. */
  private clock(seconds: number): Observable<ClockValue> {
    this.stamp();
    this.world.playStarts(voiceDelay);
    return this.untilZero(
      countdownTimer(seconds, this.world.scheduler, this.pauseTimer$).pipe(
        tap((left) => {
          this.timeRemaining = left;
          this.world.remainingTime(left);
        }),
      ),
    );
  }

  private sendScore(): void {
    if (this.settings.liveScores && !this.settings.spectate) this.world.liveUpdate(this.settings, this.totals);
  }

  protected override finish(): void {
    if (this.isGig) this.world.forgetGig();
    super.finish();
  }

  private results(): UserResults {
    const { id, name, image } = this.world.player();
    return {
      ...this.totals,
      timeRemaining: this.timeRemaining,
      speed: this.speed,
      recklessAnswers: this.reckless.answers,
      name,
      image,
      id,
      // Where each question is made when it is needed, the next one is there already and counts too.
      questionCount: this.position + (this.list ? 1 : 2),
      complete: false,
      history: this.history,
    };
  }
}

/**
 * The list of questions, for games that have one, and the place in it where the game begins. A gig that was cut short
 * goes on after its last answer; one whose questions were all answered starts anew. `resumed` tells whether the counts
 * and the time that the settings carry hold, if they carry any.
 */
function questionSupply(
  settings: GameModeSettings,
  { questions }: GameWorld,
): { list: Question[] | null; position: number; resumed: boolean } {
  const prepared = (list: Question[]) => {
    if (settings.shuffleQuestions) questions.shuffle(list);
    return list.length ? list : null;
  };
  if (settings.slug !== 'gig') {
    const listed = 'multiplicationRatio' in settings || 'divisionRatio' in settings;
    return { list: listed ? prepared(questions.generatePreQuestions(settings)) : null, position: 0, resumed: true };
  }
  const answered = settings.resumeHistory?.length ?? 0;
  const kept = answered && settings.resumeQuestions?.length ? settings.resumeQuestions : null;
  const list = kept ?? prepared(questions.generateBaselineQuestions(settings, settings.questionCount));
  if (answered < (list?.length ?? gigAnswers)) return { list, position: answered, resumed: true };
  const fresh = prepared(questions.generateBaselineQuestions(settings, settings.questionCount));
  return { list: fresh, position: 0, resumed: false };
}
