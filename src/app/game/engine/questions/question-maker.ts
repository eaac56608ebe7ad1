import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Direction, GigLevel, Question, WeakestFact } from '#app/game/engine/questions/question';

/** Questions for each second of play in a list that is made before the game. */
const questionLengthMultiplier = 4;

interface QuestionSources {
  /** Gives a number in [0, 1), uniformly distributed. */
  random: () => number;
  /** The device's time, in milliseconds. */
  now: () => number;
  /** Families and tutors practise tables above 20 against factors as large as the table. */
  largeTables: () => boolean;
}

type Form = Pick<Question, 'left' | 'right' | 'answer' | 'internal' | 'operator'>;
type Pair = { left: number; right: number };

const range = (min: number, max: number): number[] => Array.from({ length: max - min + 1 }, (_, i) => min + i);
const filled = <T>(list: readonly T[] | null | undefined): list is readonly T[] => !!list?.length;

/** Shuffles the list in place and uniformly. */
export function shuffle<T>(list: T[], random: () => number): T[] {
  for (let i = list.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1));
    [list[i], list[j]] = [list[j], list[i]];
  }
  return list;
}

/** Makes the questions of a game from its settings: one by one from a seed, as a whole list, or level by level. */
export class QuestionMaker {
  private readonly sources: QuestionSources;

  constructor(sources: QuestionSources) {
    this.sources = sources;
  }

  /** A number in [0, 1): always the same one for the same seed, any number without a seed. */
  random(seed?: number | null): number {
    if (!seed) return this.sources.random();
    const x = Math.sin(seed) * 10_000;
    return x - Math.floor(x);
  }

  /** Three multiplications to one division on average, where both or neither are asked for. */
  getRandomOperator(multiplication?: boolean, division?: boolean, seed?: number): '*' | '/' {
    if (multiplication && !division) return '*';
    if (division && !multiplication) return '/';
    return this.random(seed) > 0.25 ? '*' : '/';
  }

  /** The largest factor of the facts that are asked: 20 where the highest table is one from 13 to 19, else 12. */
  getMaxTable(tables?: readonly number[] | null): 12 | 20 {
    const max = filled(tables) ? Math.max(...tables) : 12;
    return max > 12 && max < 20 ? 20 : 12;
  }

  /** Whether the question at this place in the game is still taken from the weakest tables. */
  weakQuestionsRange(settings: GameModeSettings, index: number): boolean {
    return index < settings.length * questionLengthMultiplier * (settings.weakRatio ?? 0);
  }

  /** Makes one question, which the settings' seed and the index decide. Only weakest facts are drawn freely. */
  generateNewQuestion(settings: GameModeSettings, index = 1, operator?: '*' | '/'): Question {
    const seed = (settings.seed ?? 0) + index;
    const weakTables = filled(settings.weakestLeftTables) && filled(settings.weakestRightTables);
    const weak = weakTables && this.weakQuestionsRange(settings, index);
    if (!weak && filled(settings.weakestFacts)) return this.weakQuestion(settings, settings.weakestFacts, seed);

    const { lefts, rights } = this.tablesOf(settings, weak);
    const paired = weak && !!settings.pairedIndexTables;
    // Each draw has a multiple of its own, or they would all give the same number.
    const pair = Math.floor(this.random(2 * seed) * lefts.length);
    const left = lefts[paired ? pair : Math.floor(this.random(6 * seed) * lefts.length)];
    const right = rights[paired ? pair : Math.floor(this.random(24 * seed + left) * rights.length)];
    const asked = operator ?? this.getRandomOperator(settings.multiplication, settings.division, seed);
    return this.pending(
      this.createQuestionStructure(left, right, asked, 120 * seed, settings.direction, settings.internalRatio),
    );
  }

  /**
   * Puts a pair of factors into the form in which it is asked.
   * @param direction for "mix" the seed decides on the order of the factors; without a seed a pair always has the same
   * order
   * @param internalRatio anything but 0 hides one of the two numbers instead of the result
   * @param weakFact the pair is a fact to practise, so in a division it holds the dividend and the divisor
   */
  createQuestionStructure(
    a: number,
    b: number,
    operator: '*' | '/',
    seed?: number,
    direction: Direction = 'mix',
    internalRatio = 0,
    weakFact = false,
  ): Form {
    if (weakFact && operator === '/') return { left: a, right: b, answer: round2(a / b), internal: 0, operator };
    const product = round2(a * b);
    const turned =
      direction === 'backward' || (direction !== 'forward' && Math.round(this.seededOrder(seed, product)) === 1);
    const [x, y] = turned ? [b, a] : [a, b];
    if (!internalRatio) {
      return operator === '*'
        ? { left: x, right: y, answer: product, internal: 0, operator }
        : { left: product, right: y, answer: x, internal: 0, operator };
    }
    const hidden = direction === 'forward' || (turned && operator === '/') ? 2 : 1;
    return operator === '*'
      ? { left: x, right: product, answer: y, internal: hidden, operator: 'm' }
      : { left: product, right: x, answer: y, internal: hidden, operator: 'd' };
  }

  /** Operators in the given ratio, shuffled. Each share is rounded up, so there may be one more than asked for. */
  questionTypes(multiplicationRatio = 0, divisionRatio = 0, count = 0): ('*' | '/')[] {
    const total = Number(multiplicationRatio) + Number(divisionRatio);
    if (!total) return [];
    const share = (ratio: number) => Math.ceil((Number(ratio) * count) / total);
    return this.shuffle([
      ...Array<'*'>(share(multiplicationRatio)).fill('*'),
      ...Array<'/'>(share(divisionRatio)).fill('/'),
    ]);
  }

  /** The questions of a game against one clock that has fixed ratios: more than anybody can answer in its time. */
  generatePreQuestions(settings: GameModeSettings): Question[] {
    return this.questionTypes(
      settings.multiplicationRatio,
      settings.divisionRatio,
      settings.length * questionLengthMultiplier,
    ).map((operator, index) => this.generateNewQuestion(settings, index, operator));
  }

  /**
   * The questions of a gig or of a Jamming game, level after level. Within a level no fact comes twice with the same
   * operator, so a level may hold fewer questions than asked for. It never holds more, since levels are judged by their
   * count.
   */
  generateBaselineQuestions(settings: GameModeSettings, count?: number): Question[] {
    return (settings.levels ?? []).flatMap((level) => this.levelQuestions(level, count ?? level.questionCount));
  }

  shuffle<T>(list: T[]): T[] {
    return shuffle(list, this.sources.random);
  }

  private levelQuestions(level: GigLevel, count: number): Question[] {
    const pools = { '*': this.generateQuestionPool(level), '/': this.generateQuestionPool(level) };
    return this.questionTypes(level.multiplicationRatio, level.divisionRatio, count)
      .flatMap((operator) => {
        const pair = pools[operator].shift();
        return pair
          ? this.pending(
              this.createQuestionStructure(
                pair.left,
                pair.right,
                operator,
                undefined,
                level.direction,
                level.internalRatio,
              ),
            )
          : [];
      })
      .slice(0, count);
  }

  private generateQuestionPool(level: GigLevel): Pair[] {
    return this.shuffle(level.leftTables.flatMap((left) => level.rightTables.map((right) => ({ left, right }))));
  }

  private weakQuestion(settings: GameModeSettings, facts: readonly WeakestFact[], seed: number): Question {
    const fact = facts[Math.floor(this.sources.random() * facts.length)];
    settings.direction = 'forward';
    return this.pending(
      this.createQuestionStructure(fact.left, fact.right, fact.operator, seed, 'forward', settings.internalRatio, true),
    );
  }

  private tablesOf(settings: GameModeSettings, weak: boolean): { lefts: readonly number[]; rights: readonly number[] } {
    if (weak) return { lefts: settings.weakestLeftTables ?? [], rights: settings.weakestRightTables ?? [] };
    const { leftTables, rightTables, tables } = settings;
    let max: number = this.getMaxTable(tables);
    if (filled(leftTables)) return { lefts: leftTables, rights: filled(rightTables) ? rightTables : range(2, max) };
    if (filled(tables)) {
      const largest = Math.max(...tables);
      if (largest > 12 && (largest < 20 || this.sources.largeTables())) max = largest;
      return { lefts: tables, rights: range(2, max) };
    }
    return { lefts: range(2, max), rights: filled(rightTables) ? rightTables : range(2, max) };
  }

  /** Decides on the order of two factors. Without a seed it depends on their product alone. */
  private seededOrder(seed: number | undefined, product: number): number {
    return this.random((seed ?? 0) + product);
  }

  private pending(form: Form): Question {
    return { ...form, timestamp: this.sources.now(), status: 'pending' };
  }

  // No screen asks for what follows yet

  generateDefaultTables(max = 12, min = 2): number[] {
    return range(min, max);
  }
}

const round2 = (value: number): number => Math.round(value * 100) / 100;
