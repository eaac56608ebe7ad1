import type { Question } from '#app/game/engine/questions/question';
import { shuffle } from '#app/game/engine/questions/question-maker';

/** How many questions of a Soundcheck set may have the table as their first factor. */
const soundcheckTableRules: Readonly<Record<number, { minCount: number; maxCount: number }>> = {
  2: { minCount: 0, maxCount: 2 },
  3: { minCount: 1, maxCount: 3 },
  4: { minCount: 1, maxCount: 3 },
  5: { minCount: 1, maxCount: 3 },
  6: { minCount: 2, maxCount: 4 },
  7: { minCount: 2, maxCount: 4 },
  8: { minCount: 2, maxCount: 4 },
  9: { minCount: 2, maxCount: 4 },
  10: { minCount: 0, maxCount: 2 },
  11: { minCount: 1, maxCount: 3 },
  12: { minCount: 2, maxCount: 4 },
};

interface TableCounts {
  first: Record<number, number>;
  second: Record<number, number>;
  total: number;
}

export const soundcheckSetSize = 25;

/** The rules as a list. As the second factor a table may come once less and once more than as the first. */
const rules = Object.entries(soundcheckTableRules).map(([table, rule]) => ({ table: Number(table), ...rule }));
const tables = Array.from({ length: 11 }, (_, i) => i + 2);
const factKey = ({ left, right }: Question): string => `${left}x${right}`;
const commutativeKey = ({ left, right }: Question): string => `${Math.min(left, right)}x${Math.max(left, right)}`;
const leastAsSecond = (rule: { minCount: number }): number => Math.max(0, rule.minCount - 1);
const noCounts = (): Record<number, number> => Object.fromEntries(tables.map((table) => [table, 0]));

/** Draws the facts of a Soundcheck game under rules that say how often each table comes. */
export class SoundcheckQuestions {
  private readonly random: () => number;

  constructor(random: () => number) {
    this.random = random;
  }

  /** A shuffled set that keeps all rules; null when no attempt has found one. */
  build(attempts: number): Question[] | null {
    const facts = this.allFacts();
    for (let attempt = 0; attempt < attempts; attempt++) {
      const set = this.tryBuildQuestionSet(facts);
      if (set && this.validate(set).valid) return this.shuffled(set);
    }
    return null;
  }

  /** @returns null when the facts that were picked first leave no way to complete the set */
  tryBuildQuestionSet(facts: readonly Question[]): Question[] | null {
    const picker = new Picker(this.random);
    for (const { table, minCount } of rules) {
      const candidates = facts.filter(({ left }) => left === table);
      while (picker.first[table] < minCount) if (!picker.pickRandomCandidate(candidates)) return null;
    }
    for (const rule of rules) {
      const candidates = facts.filter(({ right }) => right === rule.table);
      while (picker.second[rule.table] < leastAsSecond(rule)) if (!picker.pickRandomCandidate(candidates)) return null;
    }
    while (picker.picked.length < soundcheckSetSize) if (!picker.pickRandomCandidate(facts)) return null;
    return picker.picked;
  }

  validate(questions: readonly Question[]): { valid: boolean; errors: string[] } {
    const errors: string[] = [];
    if (questions.length !== soundcheckSetSize) {
      errors.push(`expected ${soundcheckSetSize} questions, got ${questions.length}`);
    }
    const seen = new Set<string>();
    const seenEitherWay = new Set<string>();
    for (const question of questions) {
      const { left, right, answer } = question;
      const key = factKey(question);
      if (Math.min(left, right) < 2 || Math.max(left, right) > 12) errors.push(`${key} is outside the 2-12 range`);
      if (answer !== left * right) errors.push(`${key} has wrong answer`);
      if (seen.has(key)) errors.push(`${key} appears more than once`);
      else if (seenEitherWay.has(commutativeKey(question))) errors.push(`${key} has a commutative duplicate`);
      seen.add(key);
      seenEitherWay.add(commutativeKey(question));
    }
    const { first, second } = this.countQuestionsPerTable(questions);
    for (const rule of rules) {
      const check = (count: number, place: string, min: number, max: number) => {
        if (count >= min && count <= max) return;
        errors.push(`table ${rule.table} appears ${count} times as ${place} number, allowed ${min}-${max}`);
      };
      check(first[rule.table], 'first', rule.minCount, rule.maxCount);
      check(second[rule.table], 'second', leastAsSecond(rule), rule.maxCount + 1);
    }
    return { valid: !errors.length, errors };
  }

  countQuestionsPerTable(questions: readonly Question[]): TableCounts {
    const counts: TableCounts = { first: noCounts(), second: noCounts(), total: questions.length };
    for (const { left, right } of questions) {
      if (left in counts.first) counts.first[left]++;
      if (right in counts.second) counts.second[right]++;
    }
    return counts;
  }

  /** A short, shuffled set for a warm-up, with one fact of each of the first tables that every full set must hold. */
  generateWarmup(count: number): Question[] {
    const facts = this.allFacts();
    const picker = new Picker(this.random);
    for (const { table, minCount } of rules) {
      if (picker.picked.length >= count) break;
      if (minCount > 0) picker.pickRandomCandidate(facts.filter(({ left }) => left === table));
    }
    return this.shuffled(picker.picked);
  }

  /** Draws a set under looser rules, which always succeeds: only the first factor's table has its limit. */
  draw(count: number): Question[] {
    const facts = this.allFacts();
    let pool = rules.flatMap(({ table, maxCount }) =>
      this.shuffled(facts.filter(({ left }) => left === table)).slice(0, maxCount),
    );
    const set: Question[] = [];
    const take = (question: Question): void => {
      set.push(question);
      pool = pool.filter((other) => other !== question);
    };
    for (const { table, minCount } of rules.filter((rule) => rule.minCount > 0).slice(0, count)) {
      this.shuffled(pool.filter(({ left }) => left === table))
        .slice(0, minCount)
        .forEach(take);
    }
    while (set.length < count && pool.length) take(pool[Math.floor(this.random() * pool.length)]);
    return this.shuffled(set);
  }

  private allFacts(): Question[] {
    return tables.flatMap((left) =>
      tables.map((right): Question => ({
        left,
        right,
        answer: left * right,
        operator: '*',
        internal: false,
        timestamp: 0,
        status: 'pending',
      })),
    );
  }

  private shuffled<T>(list: readonly T[]): T[] {
    return shuffle([...list], this.random);
  }
}

/** The facts that were picked for one set, and the rules on what may still be picked. */
class Picker {
  readonly picked: Question[] = [];
  readonly first = noCounts();
  readonly second = noCounts();
  private readonly used = new Set<string>();
  private readonly random: () => number;

  constructor(random: () => number) {
    this.random = random;
  }

  pickRandomCandidate(candidates: readonly Question[]): boolean {
    const open = candidates.filter((fact) => this.canPick(fact));
    if (!open.length) return false;
    const fact = open[Math.floor(this.random() * open.length)];
    this.picked.push(fact);
    this.first[fact.left]++;
    this.second[fact.right]++;
    this.used.add(commutativeKey(fact));
    return true;
  }

  private canPick(fact: Question): boolean {
    return (
      this.picked.length < soundcheckSetSize &&
      !this.used.has(commutativeKey(fact)) &&
      this.first[fact.left] < soundcheckTableRules[fact.left].maxCount &&
      this.second[fact.right] < soundcheckTableRules[fact.right].maxCount + 1
    );
  }
}
