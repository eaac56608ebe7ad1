/*
 * Checks the arithmetic behind the statistics with small made-up inputs, from stored answer times
 * through heat map matrices and table speeds to effort, gigs and status levels. The functions are
 * called directly, without Angular's injector. Two helpers supply heat maps in both of their
 * forms: `cacheOf` gives lists of times by fact number, `flatOf` a plain array of 400 numbers.
 */
import { effortStudent, addToday, type EffortClassRow, normaliseEffort } from '#app/game/stats/class/effort';
import { getSchoolYearStart, getYearGroupOffsetOfTimestamp, yearGroupsOf } from '#app/game/stats/class/class-fluency';
import { summariseGigs } from './game-summaries';
import {
  createMatrixForGarageQuestions,
  createMatrixForHeatmapDay,
  buildBandHeatmap,
  isFullHeatmap,
} from '#app/game/stats/facts/heatmap-matrix';
import { addAnswerTimes, averaged, factIndex, makeEmptyQuestionCache } from '#app/game/stats/facts/question-cache';
import { getSpeedStandard, isGreen, measured, tableBreakdown } from '#app/game/stats/facts/table-breakdown';
import { statusLevel } from './vorl-status.service';
import { lowestHeatmapTableFacts } from '#app/game/stats/facts/weakest-facts';

const range = (min: number, max: number) => Array.from({ length: max - min + 1 }, (_, i) => min + i);
const answer = (left: number, right: number, time: number, operator: '*' | 'm' = '*', ok: 'y' | 'n' = 'y') => ({
  eq: left * right,
  in: time,
  ok,
  question: { left, right, answer: left * right, operator },
});

/** A cache in which every fact of 1 to 12 took so long. */
const cacheOf = (time: (left: number, right: number) => number) => {
  const cache = makeEmptyQuestionCache();
  for (const left of range(1, 12)) {
    for (const right of range(1, 12)) {
      const ms = time(left, right);
      // A time of 0 leaves the fact as the empty cache has it, which is how a test asks for an
      // unanswered one.
      if (ms) cache[factIndex(left, right)] = [ms];
    }
  }
  return cache;
};
/**
 * The flat form puts the left factor in steps of 1 and the right one in steps of 20. Index 146 is
 * 7 × 8, as 146 % 20 + 1 = 7 and floor(146 / 20) + 1 = 8, which agrees with `factIndex`. Facts
 * beyond 12 get 0.
 */
const flatOf = (time: (left: number, right: number) => number) =>
  range(0, 399).map((index) => {
    const [left, right] = [(index % 20) + 1, Math.floor(index / 20) + 1];
    return left <= 12 && right <= 12 ? time(left, right) : 0;
  });

describe('answer times', () => {
  it('lie at the fact, the newest ten, and only of right multiplications', () => {
    const cache = makeEmptyQuestionCache();
    // 20 × 20 facts, and 11 extra tables by 12 in both orders
    expect(Object.keys(cache)).toHaveLength(664);
    // The service knows the facts by these numbers.
    expect([factIndex(7, 8), factIndex(25, 1), factIndex(1, 25), factIndex(12, 120)]).toEqual([146, 424, 3280, 14691]);
    // Only the first answer leaves a time. The other three share the fact 6 × 7, so that one look
    // at it covers a different operator, a wrong answer and a negative time.
    addAnswerTimes(cache, [
      answer(7, 8, 61_234),
      answer(6, 7, 900, 'm'),
      answer(6, 7, 900, '*', 'n'),
      answer(6, 7, -5),
    ]);
    addAnswerTimes(
      cache,
      range(1, 11).map((time) => answer(3, 3, time)),
    );
    // 61,234 ms is lowered to 59,000. Of the eleven times for 3 × 3 the oldest, 1, has dropped
    // out.
    expect([cache[146], cache[factIndex(6, 7)], cache[factIndex(3, 3)]]).toEqual([[59_000], [0], range(2, 11)]);
  });

  it('of maps with extra tables become means', () => {
    const cache = cacheOf(() => 1000);
    cache[0] = [1000, 2000];
    // Key 399 is 20 × 20, which `cacheOf` never fills, so its mean is 0.
    expect(averaged(cache)).toMatchObject({ 0: 1500, 1: 1000, 399: 0 });
    // A map of just the 400 basic facts comes back as the very same object, with its lists not
    // averaged; hence `toBe`.
    const small = Object.fromEntries(range(0, 399).map((key) => [key, [1]]));
    expect(averaged(small)).toBe(small);
  });
});

describe('weakest facts', () => {
  const facts = (time: (left: number, right: number) => number, tables: number[] = []) =>
    lowestHeatmapTableFacts(tables, createMatrixForGarageQuestions(cacheOf(time)), true);

  it('are unanswered ones first, each with its division', () => {
    // A null cache stands for a pupil without any answers. Six multiplications fill the twelve
    // places, because each is followed by its division: 2 × 7 brings 14 / 2.
    const chosen = lowestHeatmapTableFacts([2, 3], createMatrixForGarageQuestions(null));
    expect(chosen.map(({ left, operator, right }) => `${left}${operator}${right}`)).toEqual([
      '2*2',
      '4/2',
      '2*3',
      '6/2',
      '2*4',
      '8/2',
      '2*5',
      '10/2',
      '2*6',
      '12/2',
      '2*7',
      '14/2',
    ]);
  });

  // The slower the slowest fact, the fewer facts are practised at once. Only 7 × 8 takes the given
  // time and the others take 500 ms, so that one fact decides the count and must also come first.
  it.each([
    [6, 5000],
    [9, 4000],
    [18, 3000],
    [36, 2000],
    [72, 1000],
  ])('are %i for a pupil whose slowest facts take %i ms', (count, time) => {
    const tables = range(2, 12);
    const chosen = facts((left, right) => (left === 7 && right === 8 ? time : 500), tables);
    expect(chosen).toHaveLength(count);
    expect(chosen[0]).toEqual({ left: 7, right: 8, operator: '*', heat: time });
  });

  it('of a pupil who knows them all are the slowest', () => {
    // Among the tables 12 and 2 the longest time is 12 * 10 + 12 = 132 ms, at 12 × 12.
    expect(facts((left, right) => left * 10 + right, [12, 2])[0]).toMatchObject({ left: 12, right: 12 });
  });
});

describe('heat maps', () => {
  it('of a pupil have the left factor as row, of a class as column', () => {
    // The time spells out its fact, 307 being 3 × 7, so swapped rows and columns would show at
    // once.
    const flat = flatOf((left, right) => left * 100 + right);
    expect(createMatrixForHeatmapDay(flat as never, [])[3][7].data).toBe(307);
    const pupils = [
      { qch: flat, details: { id: 1 } },
      { qch: flatOf(() => 0), details: { id: 2 } },
    ];
    // The second pupil's 0 means no answer. It is missing from the count and the log, and doesn't
    // pull the mean down from 307.
    expect(buildBandHeatmap(pupils, [])[7][3]).toMatchObject({ data: 307, count: 1, log: [{ id: 1, speed: 307 }] });
  });

  it('open their groups and hold extra tables', () => {
    const grouped = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];
    const matrix = createMatrixForHeatmapDay({ [factIndex(25, 4)]: 800 }, grouped, [25]);
    // The marks belong to single cells: row 3 has a `top` at column 4 but none at column 2.
    expect([matrix[3][4].top, matrix[3][2].top, matrix[6][3].top, matrix[4][3].left]).toEqual([
      true,
      undefined,
      undefined,
      true,
    ]);
    // Only 25 × 4 was given, so the reverse order is a cell with 0. Column 13 has no cell at all
    // in the extra table.
    expect([matrix[25][4].data, matrix[4][25].data, matrix[25][13]]).toEqual([800, 0, undefined]);
  });

  it('are full once something beyond 12 was answered', () => {
    const cache = cacheOf(() => 900);
    expect(isFullHeatmap(createMatrixForGarageQuestions(cache))).toBe(false);
    cache[factIndex(13, 4)] = [900];
    cache[factIndex(13, 5)] = [900];
    expect(isFullHeatmap(createMatrixForGarageQuestions(cache))).toBe(true);
  });

  it('break down into tables, measured by the year group and by the beginning', () => {
    const words = { colorOfSpeed: String, colorOfChange: String, speedText: String };
    // The pupil's beginning, 5 s for every fact, against which `progress` is measured below.
    const first = tableBreakdown(
      flatOf(() => 5000),
      String,
    );
    const now = measured(
      tableBreakdown(
        flatOf((left, right) => (left === 7 && right === 7 ? 0 : 2000)),
        String,
      ),
      4,
      words,
      first,
    );
    // The unanswered 7 × 7 doesn't count towards the speed; as a 0 among the 21 values it would
    // lower the mean to about 1.9 s. The standard of 3 s less 2 s gives the difference of 1, and 5
    // s less 2 s the progress of 3.
    expect(now['7']).toMatchObject({
      speed: 2,
      yearStandard: 3,
      yearStandardMet: true,
      yearStandardDiff: 1,
      progress: 3,
    });
    // × 2 to × 12 in both orders, with 7 × 7 only once
    expect(now['7'].vals).toHaveLength(21);
    expect(now['all'].speed).toBe(2);
    // The standards end with year 8 and the 12 times table.
    expect(getSpeedStandard(11, 15)).toBe(2.5);
  });

  it('are green only when every fact of 2 to 12 was fast, in both orders', () => {
    // Facts picked by `slow` take 4000 ms, which is already too long for green; the rest take 1500
    // ms.
    const green = (slow: (left: number, right: number) => boolean) =>
      isGreen(
        tableBreakdown(
          flatOf((left, right) => (slow(left, right) ? 4000 : 1500)),
          String,
        ),
      );
    expect(green(() => false)).toBe(true);
    expect(green((left, right) => left === 12 && right === 12)).toBe(false);
    // 11 × 2 stays fast here, so this fails only if both orders are looked at.
    expect(green((left, right) => left === 2 && right === 11)).toBe(false);
  });
});

describe('a class', () => {
  it('lends its year group to pupils without one', () => {
    const groups = (...texts: (string | null)[]) =>
      yearGroupsOf(texts.map((user_yeargroup, id) => ({ id, user_yeargroup })));
    // "Year 0" counts as no year group, just like null, and both pupils borrow 4. Where nobody has
    // one, the fallback is 6.
    expect(groups('Year 4', 'Year 0', 'Year 5', 'Year 4', null)).toEqual([4, 4, 5, 4, 4]);
    expect(groups('Year 0', null)).toEqual([6, 6]);
  });

  it('is measured by the school year of the day', () => {
    // Months in `Date` count from 0, so this is 15 October 2026, while `getSchoolYearStart` takes
    // 9 for September. The helper `at` subtracts 1 to accept ordinary month numbers.
    const start = getSchoolYearStart(9, 1, new Date(2026, 9, 15));
    const at = (year: number, month: number, day: number) =>
      getYearGroupOffsetOfTimestamp(new Date(year, month - 1, day).getTime() / 1000, start);
    // The number says how many school years back a day lies: 31 August 2026 is still in the
    // previous one, and 1 August 2025 in the one before that.
    expect([at(2026, 9, 5), at(2026, 8, 31), at(2025, 8, 1)]).toEqual([0, 1, 2]);
    expect(getSchoolYearStart(9, 1, new Date(2027, 7, 1))).toBe(start);
  });
});

describe('effort', () => {
  it('of a pupil is worked out for the period, the day and the week', () => {
    const reply = { secondsPlayed: '3725', days: 5, correctAnswers: 45, wrongAnswers: 5, coinsEarned: '-' };
    // 3725 s are 62 min 5 s. Over 5 days that makes 745 s, or 12 min 25 s, and over a week 532 s,
    // or 8 min 52 s. The "-" for coins becomes 0.
    expect(effortStudent(reply)).toMatchObject({
      minutesPlayed: 62,
      remainingSecondsPlayed: 5,
      minutesPlayedPerDay: 12,
      remainingSecondsPlayedPerDay: 25,
      weekMinutesPlayedPerDay: 8,
      remainingWeekSecondsPlayedPerDay: 52,
      accuracy: 90,
      coinsEarned: 0,
    });
    // Without days or answers the divisions must still give 0 and not NaN.
    expect(effortStudent({})).toMatchObject({ accuracy: 0, minutesPlayedPerDay: 0 });
  });

  // A given period replaces the days played as divisor: 600 / 7 rounds to 86, where 600 / 3 gives
  // 200. Days of "-" divide by 1.
  it.each([
    [600, 3, undefined, 200],
    [600, 3, 7, 86],
    [120, '-', undefined, 120],
    ['-', '-', undefined, 0],
  ] as const)('of a class row: %s s on %s days in %s days are %i a day', (seconds_played, days, period, expected) => {
    const row = {
      id: 1,
      correct_answers: '-',
      wrong_answers: 1,
      coins_earned: 5,
      total_coins: 9,
      seconds_played,
      days,
    };
    expect(normaliseEffort(row as EffortClassRow, period)).toMatchObject({
      seconds_played: expected,
      correct_answers: 0,
    });
  });

  it('gains what was played today', () => {
    const row = { id: 1, coins_earned: 5, wrong_answers: '-' } as EffortClassRow;
    addToday(row, { id: 1, coins_earned: 3, wrong_answers: 2, total_coins: '-' } as EffortClassRow);
    // The row itself is changed. Its own "-" counts as 0 before today's 2 is added, and today's
    // "-" brings no total.
    expect(row).toEqual({ id: 1, coins_earned: 8, wrong_answers: 2 });
  });
});

describe('gigs of a pupil', () => {
  const gig = (created: number, correct: number) => ({
    id: created,
    game_created_at: created,
    correct_count: correct,
    wrong_count: 10,
    avg_time_correct: 2345,
  });

  it('run from the baseline to the last one', () => {
    const now = Math.floor(Date.now() / 1000);
    // The games are passed newest first, yet the baseline must be the oldest, with 30 correct.
    const row = summariseGigs({ games: [gig(now, 40), gig(1_700_000_000, 30)] });
    expect(row).toMatchObject({
      games_count: 2,
      first_score: 30,
      last_score: 40,
      progress: 10,
      high_score: 40,
      average_score: 35,
    });
    // 30 correct and 10 wrong make 75 %, and 2345 ms are shown as 2.3 s. The space at the end of
    // "Gig 2 " is part of the expected name.
    expect(row.games).toMatchObject([
      { name: 'Gig 1 (Baseline)', accuracy: '75%', avgSpeed: '2.3' },
      { name: 'Gig 2 ' },
    ]);
    // The last gig was played just now, so the next one is due on the first of next month. With
    // `force` it is offered at the next login instead.
    expect(row.next_gig).toMatch(/^1st /);
    expect(summariseGigs({ games: [gig(now, 40)], force: true }).next_gig).toBe('Next log in');
    expect(summariseGigs({ games: [] })).toMatchObject({ games_count: 0, next_gig: null });
  });
});

// Speeds up to 10 s round up to whole levels, so 1.01 is already level 2. Everything else,
// including 0, null, text and negative numbers, falls into level 11.
it.each([
  [1, 1],
  [1.01, 2],
  [10, 10],
  [10.01, 11],
  [42, 11],
  [0, 11],
  [null, 11],
  ['10s+', 11],
  [-1, 11],
])('a speed of %s s is level %i', (speed, level) => expect(statusLevel(speed)).toBe(level));
