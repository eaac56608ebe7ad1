import { type SchedulerLike, VirtualTimeScheduler } from 'rxjs';
import { gameModes } from '#app/game/engine/catalogue/game-modes';
import { type GameSlug, titlesOf } from '#app/core/config/game-mode-names';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import { QuestionMaker } from '#app/game/engine/questions/question-maker';
import { SoundcheckQuestions, soundcheckSetSize } from '#app/game/engine/questions/soundcheck-questions';
import { ClassicRun } from '#app/game/engine/running/classic-run';
import type { GameWorld } from '#app/game/engine/running/game-world';
import { JammingRun } from '#app/game/engine/running/jamming-run';
import type {
  AnswerRecord,
  ClockValue,
  GameTotals,
  RunningGame,
  UserResults,
} from '#app/game/engine/running/running-game';
import { SoundcheckRun } from '#app/game/engine/running/soundcheck-run';
import { Random } from '#local/demo/random';

/** Makes a source of numbers in [0, 1) that come again for the same seed. */
export function seededRandom(seed: number): () => number {
  const random = new Random(seed);
  return () => random.next();
}

export interface EndedGame {
  history: AnswerRecord[];
  settings: GameModeSettings;
  totals: GameTotals;
}

/** A world without screen, sound and service, whose clock jumps from one event to the next. */
export class HeadlessWorld implements GameWorld {
  readonly scheduler = new VirtualTimeScheduler();
  readonly random: () => number;
  readonly questions: QuestionMaker;
  readonly defaultIncorrectAnswerDelayMs = 750;
  isStudent = true;
  /** What the game did to the outside, in order. */
  readonly log: string[] = [];
  readonly ended: EndedGame[] = [];
  gig: { questions: readonly Question[]; results: UserResults } | null = null;
  gigTime: number | null = null;

  constructor(seed = 1) {
    this.random = seededRandom(seed);
    this.questions = new QuestionMaker({ random: this.random, now: () => this.now(), largeTables: () => false });
  }

  now(): number {
    return this.scheduler.now();
  }
  player() {
    return { id: 7, name: 'Mila', image: 'avatar.png', isStudent: this.isStudent, animatedCountdown: false };
  }
  soundcheckQuestions(count: number): Question[] {
    const maker = new SoundcheckQuestions(this.random);
    const attempts = 1000;
    return count < soundcheckSetSize ? maker.generateWarmup(count) : (maker.build(attempts) ?? maker.draw(count));
  }
  vibrate(): void {
    /* no device */
  }
  playSoundAnswer(): void {
    /* no sound */
  }
  playSoundWrongAnswerV2(): void {
    /* no sound */
  }
  remainingTime(): void {
    /* no music */
  }
  playStarts(): void {
    /* no voice */
  }
  playEnds(): void {
    /* no voice */
  }
  stopMusic(): void {
    /* no music */
  }
  loadCountdownAudio(): void {
    /* no sound */
  }
  liveUpdate(_settings: GameModeSettings, { correct, wrong }: GameTotals): void {
    this.log.push(`live ${correct}:${wrong}`);
  }
  logCheat(history: readonly AnswerRecord[]): void {
    this.log.push(`cheat ${history.length}`);
  }
  keepGig(gig: { questions: readonly Question[]; results: UserResults }): void {
    this.gig = structuredClone({ questions: gig.questions, results: gig.results });
  }
  keepGigTime(seconds: number): void {
    this.gigTime = seconds;
  }
  forgetGig(): void {
    this.gig = null;
    this.gigTime = null;
  }
  endGame(history: AnswerRecord[], settings: GameModeSettings, totals: GameTotals): void {
    if (!this.ended.some((game) => game.history === history)) this.ended.push({ history, settings, totals });
  }
  resultsAppear(): void {
    /* no voice */
  }
}

const modeContext = {
  titles: titlesOf('quilvo'),
  length: 60,
  secondEdition: false,
  arenaStages: [],
  festivalStages: [],
};

/** Settings of one game of the mode, as the catalogue gives them. */
export function settingsOf(slug: GameSlug, changes: Partial<GameModeSettings> = {}): GameModeSettings {
  const mode = gameModes(modeContext).find((record) => record.slug === slug);
  if (!mode) throw new Error(`No mode ${slug}`);
  return { ...mode, userid: 7, seed: 1_790_000_000, timestamp: 1_790_000_000, roomId: 0, ...changes };
}

/** How somebody answers: after so many milliseconds, right or wrong or with a value of their own. */
export interface Answering {
  after: number;
  val?: 'right' | 'wrong' | number;
}

export interface PlayedGame<World> {
  world: World;
  game: RunningGame;
  /** Each stage of the game with the second at which it began. */
  stages: [stage: string, second: number][];
  results: UserResults;
  asked: Question[];
}

/** A world whose clock jumps from one event to the next. */
type FastWorld = GameWorld & { readonly scheduler: SchedulerLike };

/**
 * Plays a whole game at once. The next answer is given so long after the question has come on the screen; when the
 * answers are used up the pupil only watches the clock. Questions that run out are answered with nothing typed.
 * @param meanwhile what else happens to the game; called before it starts
 */
export function play(
  settings: GameModeSettings,
  answers: Iterable<Answering>,
  world?: HeadlessWorld,
  stopAfterMs?: number,
  meanwhile?: (game: RunningGame) => void,
): PlayedGame<HeadlessWorld>;
export function play<World extends FastWorld>(
  settings: GameModeSettings,
  answers: Iterable<Answering>,
  world: World,
  stopAfterMs?: number,
  meanwhile?: (game: RunningGame) => void,
): PlayedGame<World>;
export function play(
  settings: GameModeSettings,
  answers: Iterable<Answering>,
  world: FastWorld = new HeadlessWorld(),
  stopAfterMs = 20 * 60_000,
  meanwhile: (game: RunningGame) => void = () => undefined,
): PlayedGame<FastWorld> {
  const Run = settings.mode === 'classic' ? ClassicRun : settings.slug === 'jamming' ? JammingRun : SoundcheckRun;
  const scheduler = world.scheduler as VirtualTimeScheduler;
  const game: RunningGame = new Run(settings, world);
  const start = scheduler.now();
  const next = answers[Symbol.iterator]();
  const played: PlayedGame<FastWorld> = { world, game, stages: [], results: null as never, asked: [] };
  let question!: Question;
  let answering: { unsubscribe(): void } | undefined;
  const submit = (val: Answering['val'] = 'right') => {
    const given = typeof val === 'number' ? val : question.answer + (val === 'right' ? 0 : 1);
    game.submittedAnswer$.next(given);
  };
  const think = () => {
    answering?.unsubscribe();
    const answer = next.next();
    if (!answer.done) answering = scheduler.schedule(() => submit(answer.value.val), answer.value.after);
  };
  let clock: ClockValue = '-';
  /** Whether each question has a time of its own. The clock then shows "-" until an answer can be given. */
  const perQuestion = !!game.questionEmpty$;
  game.results$.subscribe((results) => (played.results = results));
  game.currentQuestion$.subscribe((shown) => {
    question = shown;
    played.asked.push(shown);
    if (game.stage$.value.stage === 'game' && !perQuestion) think();
  });
  game.stage$.subscribe(({ stage }) => {
    played.stages.push([stage, (scheduler.now() - start) / 1000]);
    if (stage === 'game' && !perQuestion) think();
    // The countdown at the end of a game without a clock is the screen's business, which is missing here.
    if (stage === 'preEnd' && settings.slug === 'jamming') {
      scheduler.schedule(() => game.stage$.next({ stage: 'end' }), 0);
    }
  });
  game.questionEmpty$?.subscribe(() => submit(-1));
  const running = game.countdown$.subscribe((value) => {
    if (perQuestion && clock === '-' && value !== '-') think();
    clock = value;
  });
  meanwhile(game);
  game.stage$.next({ stage: 'game' });
  scheduler.maxFrames = start + stopAfterMs;
  scheduler.flush();
  running.unsubscribe();
  return played;
}
