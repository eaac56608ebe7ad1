/*
 * Plays games without a screen, on the scheduler of a headless world, and checks what they ask,
 * count and save and at which second their stages change. Settings and a list of answers go into
 * `play`, which hands back the world, the results, the questions asked and the stages walked
 * through. The `after` of an answer runs from the moment its question appears, so every pause or
 * gap pushes the later answers back. A test that has to step in passes a world of its own, a time
 * limit in milliseconds or a callback that receives the game.
 */
import type { GameSlug } from '#app/core/config/game-mode-names';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { type Answering, HeadlessWorld, play, settingsOf } from '#testing/headless-game';

/**
 * One object fills the whole list, so a change to one entry would show in all of them.
 */
const repeat = (count: number, answer: Answering): Answering[] => Array(count).fill(answer);
/**
 * An answer without `val` is the right one.
 */
const right = (count: number, after = 1500) => repeat(count, { after });
const wrong = (count: number, after = 1500) => repeat(count, { after, val: 'wrong' });

// These games run against a single clock. It gives 60 seconds, and the closing count adds 5, hence
// the 65 in the tables.
describe('a classic game', () => {
  const games: {
    name: string;
    slug: GameSlug;
    changes?: Partial<GameModeSettings>;
    answers: Answering[];
    totals?: { correct: number; wrong: number; coins: number };
    speed: number | '-' | null;
    stages: [string, number][];
  }[] = [
    {
      name: 'runs its time out',
      slug: 'garage',
      answers: right(20),
      totals: { correct: 20, wrong: 0, coins: 200 },
      speed: 3,
      stages: [
        ['game', 0],
        ['preEnd', 60],
        ['end', 65],
      ],
    },
    {
      name: 'is held by each wrong answer, also a typed 0 and an empty one',
      slug: 'studio',
      // 0.75 s of pause after each of the first three: the fourth answer falls at 6 + 2.25 s
      answers: [{ after: 1500, val: 0 }, { after: 1500, val: -1 }, ...wrong(1), ...right(1)],
      totals: { correct: 1, wrong: 3, coins: 1 },
      speed: 60,
      stages: [
        ['game', 0],
        ['preEnd', 60],
        ['end', 65],
      ],
    },
    {
      name: 'counts nothing that comes after the clock has run out',
      slug: 'studio',
      answers: [{ after: 59_500 }, { after: 1000 }, { after: 1000, val: 'wrong' }],
      totals: { correct: 1, wrong: 0, coins: 1 },
      speed: 60,
      stages: [
        ['game', 0],
        ['preEnd', 60],
        ['end', 65],
      ],
    },
    {
      name: 'counts a wrong answer that is still held when the time is over',
      slug: 'studio',
      answers: [{ after: 59_500, val: 'wrong' }],
      totals: { correct: 0, wrong: 1, coins: 0 },
      speed: '-',
      stages: [
        ['game', 0],
        ['preEnd', 60],
        ['end', 65],
      ],
    },
    {
      name: 'of ten careless answers within 11 seconds stops with a fine',
      slug: 'garage',
      // 3 × 0.5 s, then ten times 0.3 s with 0.75 s of pause: 12 s
      answers: [...right(3, 500), ...wrong(20, 300)],
      totals: { correct: 3, wrong: 10, coins: 30 },
      speed: 20,
      stages: [
        ['game', 0],
        ['reckless', 12],
      ],
    },
    {
      name: 'goes on when careless answers are spread out',
      slug: 'garage',
      answers: wrong(40, 600),
      totals: { correct: 0, wrong: 40, coins: 0 },
      speed: '-',
      stages: [
        ['game', 0],
        ['preEnd', 60],
        ['end', 65],
      ],
    },
    {
      name: 'that no person can play stops and saves nothing',
      slug: 'garage',
      // It stops with the 140th answer: 28 s. The speed is 60 s by 140.
      answers: right(300, 200),
      speed: 0.43,
      stages: [
        ['game', 0],
        ['cheat', 28],
      ],
    },
  ];

  // The first stage is sliced off because seconds count from the start of "game". Rounding lets
  // the table name whole seconds.
  it.each(games)('$name', ({ slug, changes, answers, totals, speed, stages }) => {
    const { world, results, stages: walked } = play(settingsOf(slug, changes), answers);
    // A row without totals expects that nothing was saved at all, which is more than totals of
    // zero.
    expect(world.ended.map((game) => game.totals)).toEqual(totals ? [totals] : []);
    // Speed is the full 60 seconds by the right answers, even in a game that stopped early: the
    // reckless one ends at 12 s with 3 right, and 60 / 3 gives 20. Without a right answer it is
    // "-".
    expect(results.speed).toBe(speed);
    expect(walked.slice(1).map(([stage, second]) => [stage, Math.round(second)])).toEqual(stages);
  });

  // The hold begins and ends between two ticks, so it swallows exactly three of them. The stage
  // therefore ends at 60 + 3 = 63 s, and the closing count follows as usual.
  it('lasts as much longer as its clock was held', () => {
    const world = new HeadlessWorld();
    const ticks: unknown[] = [];
    const settings = settingsOf('studio');
    const { stages } = play(settings, right(1), world, 120_000, (game) => {
      game.countdown$.subscribe((value) => ticks.push(value));
      world.scheduler.schedule(() => game.pauseTimer$.next(true), 9500);
      world.scheduler.schedule(() => game.pauseTimer$.next(false), 12_500);
    });
    expect(stages.slice(1)).toEqual([
      ['game', 0],
      ['preEnd', 63],
      ['end', 68],
    ]);
    // Ticks during the hold are dropped before they are numbered, so no value is skipped or
    // repeated: 61 values from 60 to 0, then six from the closing count.
    expect(ticks).toEqual([...Array.from({ length: 61 }, (_, i) => 60 - i), 5, 4, 3, 2, 1, 0]);
  });

  it.each(['studio', 'jamming'] as const)('of %s counts no time in which the device slept', (slug) => {
    const world = new HeadlessWorld();
    // The original method is kept under its own name, since the replacement below calls it and
    // would otherwise call itself without end.
    const now = world.scheduler.now.bind(world.scheduler);
    let slept = 0;
    // Only the time that the game reads jumps ahead. The answers still arrive at their usual pace,
    // as after waking a device.
    world.scheduler.now = () => now() + slept;
    const settings = settingsOf(slug, {
      questionCount: 4,
      multiplicationRatio: 1,
      leftTables: [7],
      rightTables: [2, 3],
    });
    // The hour passes while the second question is open. That question appeared at 1.5 s of play;
    // the late tick brings the played time to 3.25 s instead of 3 s, so its answer takes 1750 ms.
    // The questions after it are timed normally again.
    play(settings, right(4), world, undefined, () => world.scheduler.schedule(() => (slept = 3_600_000), 2000));
    // The clock ticks every second, and one that comes late counts as 1.25 s at most.
    expect(world.ended[0].history.map(({ answerDelay }) => answerDelay)).toEqual([1500, 1750, 1500, 1500]);
  });

  // The levels hold two questions and matter to the gig alone; the other two games count all 25
  // answers.
  it.each(['studio', 'gig', 'soundcheck'] as const)('of %s is saved before its closing count', (slug) => {
    const levels = [
      { leftTables: [2], rightTables: [2, 3], questionCount: 2, multiplicationRatio: 1, divisionRatio: 0 },
    ];
    const world = new HeadlessWorld();
    const saved = () => world.ended.map(({ history }) => history.length);
    const seen: unknown[] = [];
    play(settingsOf(slug, { levels }), right(25, 1000), world, undefined, ({ stage$, over$ }) => {
      // The stage and the saved history are read inside the callback, because both may have
      // changed by the time `play` returns.
      over$.subscribe(() => seen.push(stage$.value.stage, saved()));
    });
    // `over$` emits again when the end stage finishes the game a second time, so only the first
    // pair is compared.
    expect(seen.slice(0, 2)).toEqual(['preEnd', [slug === 'gig' ? 2 : 25]]);
  });

  it('of a live stage tells every score and the last one again; a spectator tells and saves nothing', () => {
    const live = play(settingsOf('festival'), [...right(2), ...wrong(1)]);
    // The log reads right:wrong. Three answers give three lines, and the fourth repeats the final
    // score.
    expect(live.world.log).toEqual(['live 1:0', 'live 2:0', 'live 2:1', 'live 2:1']);
    const watched = play(settingsOf('festival', { spectate: true }), []);
    expect([watched.world.log, watched.world.ended]).toEqual([[], []]);
  });

  it('ends with its list of questions', () => {
    const levels = [
      { leftTables: [2], rightTables: [2, 3], questionCount: 1, multiplicationRatio: 1, divisionRatio: 0 },
      { leftTables: [5], rightTables: [2, 3], questionCount: 2, multiplicationRatio: 0, divisionRatio: 1 },
    ];
    // Five answers are offered for three questions, so the list of questions ends the game and not
    // the lack of answers: 3 × 2.1 s = 6.3 s.
    const { stages, results, asked, world } = play(settingsOf('gig', { levels }), right(5, 2100));
    expect(stages.slice(1)).toEqual([
      ['game', 0],
      ['preEnd', 6.3],
      ['end', 11.3],
    ]);
    expect(results).toMatchObject({ correct: 3, coins: 30, speed: 2, questionCount: 3 });
    expect(asked.map(({ operator }) => operator)).toEqual(['*', '/', '/']);
    // A finished gig must leave nothing behind that could be resumed.
    expect(world.gig).toBeNull();
  });
});

describe('a gig', () => {
  // Five levels of ten questions make a gig of 50, the number on which the counts below rest.
  const levels = Array.from({ length: 5 }, (_, i) => ({
    leftTables: [i + 2],
    rightTables: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11],
    questionCount: 10,
    multiplicationRatio: 1,
    divisionRatio: 1,
  }));
  // Turns what the world kept of an interrupted gig into the settings that resume it.
  const resumed = (world: HeadlessWorld) => ({
    levels,
    correct: world.gig?.results.correct,
    wrong: world.gig?.results.wrong,
    resumeSpeed: world.gig?.results.speed,
    resumeCoins: world.gig?.results.coins,
    resumeHistory: world.gig?.results.history,
    resumeQuestions: world.gig?.questions as GameModeSettings['resumeQuestions'],
    resumeTime: world.gigTime,
  });

  it('that was cut short goes on where it stood', () => {
    // All 22 answers fit into the 100 seconds, but 28 questions are still open when the limit cuts
    // the game off. Of the gig's 300 seconds, 200 remain.
    const first = play(settingsOf('gig', { levels }), [...right(20, 3000), ...wrong(2, 3000)], undefined, 100_000);
    expect(first.world.ended).toEqual([]);
    expect(first.world.gigTime).toBe(200);

    // With no new answer, whatever the results show must have been carried over: 20 right ones and
    // a history of 22.
    const unanswered = play(settingsOf('gig', resumed(first.world)), []);
    expect(unanswered.results).toMatchObject({ correct: 20, history: { length: 22 } });

    const second = play(settingsOf('gig', resumed(first.world)), right(28, 1000));
    // Index 22 is the 23rd question, the one that was open at the cut. It has to come back
    // unchanged instead of being drawn anew.
    expect(second.asked[0]).toMatchObject({ left: first.asked[22].left, right: first.asked[22].right });
    expect(second.stages.slice(1).map(([stage]) => stage)).toEqual(['game', 'preEnd', 'end']);
    // 20 + 28 right answers make 48, at 10 coins each, and the two wrong ones stay.
    expect(second.world.ended[0].totals).toEqual({ correct: 48, wrong: 2, coins: 480 });
    expect(second.world.ended[0].history).toHaveLength(50);
  });

  it('whose questions were all answered starts anew', () => {
    const settings = settingsOf('gig', { levels });
    const { world, asked } = play(settings, right(50, 1000));
    const history = world.ended[0].history;
    const again = play(
      settingsOf('gig', { levels, correct: 50, resumeHistory: history, resumeQuestions: asked, resumeTime: 9 }),
      right(1, 1000),
    );
    // 300 + 5 seconds show a full clock; the 9 seconds handed in are ignored, as are the 50 right
    // answers.
    expect(again.stages.at(-1)).toEqual(['end', 305]);
    expect(again.world.ended[0]).toMatchObject({ totals: { correct: 1, wrong: 0, coins: 10 } });
  });
});

describe('a game of single questions', () => {
  it('of Soundcheck gives 6 seconds a question and 2 between them, and measures from the question on', () => {
    // The last answer would come after 7 s, later than the 6 s of its question, so the clock runs
    // out first and an empty answer is recorded as wrong.
    const { stages, world, results } = play(settingsOf('soundcheck'), [...right(24, 1200), { after: 7000 }]);
    const [{ history, totals }] = world.ended;
    expect(totals).toEqual({ correct: 24, wrong: 1, coins: 120 });
    expect(history).toHaveLength(25);
    // The set collapses to one value only if the 2 seconds between questions never leak into the
    // answer time.
    expect(new Set(history.slice(0, 24).map(({ answerDelay }) => answerDelay))).toEqual(new Set([1200]));
    // The last second that the clock shows is the sixth, which begins at 5.
    expect(history[24]).toMatchObject({ correct: false, val: -1, answerDelay: 6000, timeAnswered: 5 });
    // 24 answers with 2 s after each, the last question's 6 s and the pause of its wrong answer
    expect(stages.slice(1).map(([stage, second]) => [stage, Math.round(second * 100) / 100])).toEqual([
      ['game', 0],
      ['preEnd', 83.55],
      ['end', 88.55],
    ]);
    expect(results.questionCount).toBe(25);
  });

  it('takes no key between two questions', () => {
    const world = new HeadlessWorld();
    const { results } = play(settingsOf('soundcheck'), right(2), world, 6000, (game) => {
      // The first answer falls at 1500 ms and the next question appears at 3500 ms, so both keys
      // hit the gap, one near each edge. If taken, they would count as wrong.
      for (const ms of [1600, 3400]) world.scheduler.schedule(() => game.submittedAnswer$.next(-1), ms);
    });
    expect(results).toMatchObject({ correct: 2, wrong: 0 });
  });

  it('waits for the pupil where questions are started by hand, and asks 3 as a warm-up', () => {
    const world = new HeadlessWorld();
    const settings = settingsOf('mtc', { isMtcGame: true, mtcGameType: 1, manualNextQuestion: true });
    const { asked, stages } = play(settings, right(3, 1000), world, 60_000, (game) => {
      for (const second of [10, 20, 30]) {
        world.scheduler.schedule(() => game.advanceQuestion$?.next(true), second * 1000);
        // The subject remembers its last value. Left at true, it would start the following
        // question without waiting for the pupil.
        world.scheduler.schedule(() => game.advanceQuestion$?.next(false), second * 1000 + 1);
      }
    });
    // A warm-up takes the first tables that every check must hold.
    expect(asked.map(({ left }) => left).toSorted()).toEqual([3, 4, 5]);
    // The third question starts at 30 s and is answered a second later. Both stages share that
    // second because no closing count runs here.
    expect(stages.slice(1)).toEqual([
      ['game', 0],
      ['preEnd', 31],
      ['end', 31],
    ]);
    expect(world.ended[0].totals.correct).toBe(3);
  });

  it('of Jamming asks as many questions as chosen, whatever time they take', () => {
    const settings = settingsOf('jamming', {
      questionCount: 15,
      multiplicationRatio: 1,
      divisionRatio: 1,
      leftTables: [7],
      rightTables: [2, 3],
    });
    // The two slow answers alone would outlast a 60 second game, yet all 15 questions are asked.
    const { world, asked } = play(settings, [...right(10, 1000), ...wrong(2, 70_000), ...right(3, 1000)]);
    expect(asked).toHaveLength(15);
    expect(world.ended[0].totals).toEqual({ correct: 13, wrong: 2, coins: 52 });
    // The answer was planned for 70 s, but the question's clock reached 0 earlier, and the record
    // holds that moment.
    expect(world.ended[0].history[10]).toMatchObject({ answerDelay: 59_000, timeAnswered: 0 });
  });

  it.each(['right', 'wrong'] as const)('of Jamming is saved in the moment of its last answer, a %s one', (val) => {
    const settings = settingsOf('jamming', {
      questionCount: 3,
      multiplicationRatio: 1,
      leftTables: [7],
      rightTables: [2, 3],
    });
    const world = new HeadlessWorld();
    // Only the first call is replaced, to note the length of the history and the time; later calls
    // reach the real method.
    const endGame = vi
      .spyOn(world, 'endGame')
      .mockImplementationOnce(({ length }) => world.log.push(`${length} at ${world.now()}`));
    const { results } = play(settings, [...right(2, 1000), { after: 1000, val }], world, undefined, ({ stage$ }) => {
      // A screen that never draws again never moves on.
      const next = stage$.next.bind(stage$);
      // Swallows the move to "end", so nothing done in that stage can make up for a save that came
      // too late.
      stage$.next = (stage) => stage.stage !== 'end' && next(stage);
    });
    // Three answers of 1 s each give 3000. A wrong last answer must not add its pause to this.
    expect(world.log).toEqual(['3 at 3000']);
    // The totals are copied when saving, so a wrong answer counted only after its pause would be
    // absent from them.
    expect(endGame.mock.calls[0][2]).toMatchObject({ correct: results.correct, wrong: results.wrong });
    // A held answer is counted at the save and settled again after its pause, yet must enter the
    // history once.
    expect(results.history).toHaveLength(3);
  });
});
