/*
 * Checks the question makers with long seeded runs and with exact examples. The first suite drives
 * QuestionMaker in its three ways, by index, as a prepared list and level by level, and mostly
 * compares pairs of factors, because the same fact can be asked turned round or as a division. The
 * second suite builds Soundcheck sets and judges them with their own validate method, which is in
 * turn tried on damaged sets. Each test creates its own makers, so the draws of one test don't
 * shift those of another.
 */
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { seededRandom, settingsOf } from '#testing/headless-game';
import type { Question } from './question';
import { QuestionMaker } from './question-maker';
import { SoundcheckQuestions } from './soundcheck-questions';

/**
 * Both ends are included: range(2, 12) gives eleven numbers.
 */
const range = (min: number, max: number) => Array.from({ length: max - min + 1 }, (_, i) => min + i);
const count = 10_000;

/** The pair of factors behind a question, the one from the left tables first where the form keeps the order. */
const factors = ({ left, right, answer, operator }: Question): [number, number] =>
  operator === '*' ? [left, right] : [answer, right];

describe('questions', () => {
  // A seed of 0 makes the maker fall back on this random source, so two runs give equal questions
  // only when each starts with a fresh maker.
  const make = (largeTables = false) =>
    new QuestionMaker({ random: seededRandom(5), now: () => 1, largeTables: () => largeTables });
  const many = (settings: GameModeSettings, largeTables = false) => {
    const maker = make(largeTables);
    return range(0, count - 1).map((index) => maker.generateNewQuestion(settings, index));
  };

  // Here `others` is the expected range of the second factor. It ends at 12 unless the highest
  // table is 13 to 19, as with 15, or is above 20 and large tables are allowed, as with 25 in a
  // family.
  const modes: { name: string; settings: GameModeSettings; large?: boolean; tables: number[]; others: number[] }[] = [
    { name: 'Garage', settings: settingsOf('garage'), tables: range(1, 12), others: range(2, 12) },
    {
      name: 'Arena with tables',
      settings: settingsOf('arena', { tables: [3, 7] }),
      tables: [3, 7],
      others: range(2, 12),
    },
    { name: 'Studio', settings: settingsOf('studio'), tables: range(2, 12), others: range(2, 12) },
    { name: 'Festival', settings: settingsOf('festival'), tables: range(2, 12), others: range(2, 12) },
    { name: 'Vorl Slam', settings: settingsOf('vorlslam'), tables: range(2, 12), others: range(2, 12) },
    { name: 'tables to 15', settings: settingsOf('garage', { tables: [15] }), tables: [15], others: range(2, 15) },
    {
      name: 'tables to 25 at school',
      settings: settingsOf('garage', { tables: [25] }),
      tables: [25],
      others: range(2, 12),
    },
    {
      name: 'tables to 25 in a family',
      settings: settingsOf('garage', { tables: [25] }),
      large: true,
      tables: [25],
      others: range(2, 25),
    },
  ];

  it.each(modes)('of $name keep to their tables, three multiplications to a division', (mode) => {
    const questions = many(mode.settings, mode.large);
    const seen = new Set<number>();
    for (const question of questions) {
      const [a, b] = factors(question);
      const inOrder = mode.tables.includes(a) && mode.others.includes(b);
      // The direction of the settings may swap the factors, so the pair is accepted either way
      // round.
      const turned = mode.tables.includes(b) && mode.others.includes(a);
      if (!inOrder && !turned) expect.fail(`${question.left} ${question.operator} ${question.right}`);
      seen.add(a).add(b);
      const { left, right, answer } = question;
      expect(question.operator === '*' ? left * right : left / right).toBe(answer);
    }
    // Staying within the tables isn't enough: every table and every factor must also turn up at
    // least once.
    expect([...seen].toSorted((a, b) => a - b)).toEqual(
      [...new Set([...mode.tables, ...mode.others])].toSorted((a, b) => a - b),
    );
    const multiplications = questions.filter(({ operator }) => operator === '*').length / count;
    // One decimal means a tolerance of 0.05, so shares between 0.70 and 0.80 pass.
    expect(multiplications).toBeCloseTo(0.75, 1);
    expect(many(mode.settings, mode.large)).toEqual(questions);
  });

  it('of a pupil with weak facts are those facts, in their own order', () => {
    const weakestFacts = [
      { left: 7, right: 8, operator: '*' },
      { left: 56, right: 7, operator: '/' },
    ] as const;
    const questions = many(settingsOf('garage', { weakestFacts: [...weakestFacts] }));
    // The whole text is compared, so a turned 8*7 would show up as a third entry and fail.
    const shown = new Set(questions.map(({ left, operator, right, answer }) => `${left}${operator}${right}=${answer}`));
    expect([...shown].toSorted()).toEqual(['56/7=8', '7*8=56']);
  });

  it('come from the weakest tables pair by pair for the asked share of the game', () => {
    const settings = settingsOf('garage', {
      weakestLeftTables: [6, 12],
      weakestRightTables: [7, 9],
      weakRatio: 0.5,
      pairedIndexTables: true,
      multiplicationRatio: 3,
      divisionRatio: 1,
      direction: 'forward',
    });
    const questions = make().generatePreQuestions(settings);
    // Four for each second of the game
    expect(questions).toHaveLength(240);
    // The ratio of 3 to 1 splits 240 questions into 180 multiplications and 60 divisions.
    expect(questions.filter(({ operator }) => operator === '/')).toHaveLength(60);
    // With a weakRatio of 0.5, the indexes below 240 × 0.5 = 120 draw from the weakest tables.
    const pairs = questions.slice(0, 120).map((question) => factors(question).join('x'));
    // One draw picks the place in both lists, so 6 only meets 7 and 12 only meets 9; 6x9 would
    // mean separate draws. The order is that of text, which puts 12 before 6.
    expect([...new Set(pairs)].toSorted()).toEqual(['12x9', '6x7']);
  });

  it('take one of these forms', () => {
    const form = (...args: Parameters<QuestionMaker['createQuestionStructure']>) => {
      const { left, right, answer, internal, operator } = make().createQuestionStructure(...args);
      return [left, operator, right, answer, internal];
    };
    expect(form(3, 4, '*', 1, 'forward')).toEqual([3, '*', 4, 12, 0]);
    expect(form(3, 4, '*', 1, 'backward')).toEqual([4, '*', 3, 12, 0]);
    expect(form(3, 4, '/', 1, 'forward')).toEqual([12, '/', 4, 3, 0]);
    expect(form(3, 4, '/', 1, 'backward')).toEqual([12, '/', 3, 4, 0]);
    // With an internalRatio the product moves into `right` and the answer is the missing factor: 3
    // × ? = 12 gives 4, and `internal` 2 marks the second number as hidden.
    expect(form(3, 4, '*', 1, 'forward', 1)).toEqual([3, 'm', 12, 4, 2]);
    expect(form(3, 4, '/', 1, 'backward', 1)).toEqual([12, 'd', 4, 3, 2]);
  });

  it('of a level never repeat a fact and never exceed its count', () => {
    const level = { leftTables: [2, 3], rightTables: [4, 5, 6], multiplicationRatio: 1, divisionRatio: 1 };
    // For 5 questions each operator's share of 2.5 is rounded up to 3, and the sixth question is
    // cut off. For 16 the shares are 8 each, but each pool runs dry after 6.
    const lengths = [5, 10, 16].map((questionCount) => {
      const settings = settingsOf('gig', { levels: [{ ...level, questionCount }] });
      const questions = make().generateBaselineQuestions(settings);
      // Sorting the factors makes a turned pair count as the same fact, while the operator keeps a
      // multiplication apart from its division.
      const facts = questions.map((question) => `${question.operator}${factors(question).toSorted()}`);
      expect(new Set(facts).size).toBe(facts.length);
      return questions.length;
    });
    // There are six facts, each as a multiplication and a division.
    expect(lengths).toEqual([5, 10, 12]);
  });
});

describe('Soundcheck sets', () => {
  it('obey the rules for each table, ten thousand questions long', () => {
    const maker = new SoundcheckQuestions(seededRandom(9));
    // 400 sets of 25 questions each.
    for (let i = 0; i < count / 25; i++) {
      const set = maker.build(1000);
      // A null set fails here too, since null doesn't equal an empty list.
      expect(set && maker.validate(set).errors).toEqual([]);
    }
  });

  it('say what is wrong with a set', () => {
    const maker = new SoundcheckQuestions(seededRandom(9));
    const set = maker.build(1000) ?? [];
    // The first question becomes the second one turned round, such as 4x3 before 3x4. If the
    // second is a square like 5x5, turning changes nothing and it is reported as a plain repeat,
    // hence the two accepted messages.
    const twisted = set.map((question, i) => (i ? question : { ...set[1], left: set[1].right, right: set[1].left }));
    expect(maker.validate(twisted).errors).toContainEqual(
      expect.stringMatching(/has a commutative duplicate|more than once/),
    );
    // Only the first error is compared: the length is checked before anything else, and the
    // missing question may also push a table below its minimum.
    expect(maker.validate(set.slice(1)).errors[0]).toBe('expected 25 questions, got 24');
  });

  it('are drawn more loosely where no rules apply, with the limits of the first number', () => {
    const maker = new SoundcheckQuestions(seededRandom(3));
    for (let i = 0; i < 200; i++) {
      const set = maker.draw(25);
      const { first } = maker.countQuestionsPerTable(set);
      // The key keeps the order of the factors, because this way of drawing may put both 3x4 and
      // 4x3 into one set.
      expect(new Set(set.map(({ left, right }) => `${left}x${right}`)).size).toBe(25);
      // At most two questions of the tables 2 and 10, and two to four of the 7 times table
      expect(first[2] <= 2 && first[7] >= 2 && first[7] <= 4 && first[10] <= 2).toBe(true);
    }
  });
});
