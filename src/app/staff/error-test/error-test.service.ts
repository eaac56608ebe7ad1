/* eslint-disable no-console -- the lines lead to the failure in a report */
import { inject, Service } from '@angular/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';

/**
 * The shape the pipeline expects. The answer of the API is cast to it unchecked;
 * `validateAndSanitizeData` then looks at `users`, but not at `config`.
 */
interface ComplexMockData {
  users: { id: number; name: string; scores: number[] }[];
  config: { multiplier: number };
}

interface AdjustedUserScores {
  id: number;
  name: string;
  adjustedScores: number[];
  originalScores: number[];
}

interface UserScoreMetrics {
  userId: number;
  average: number;
  /**
   * The average divided by the standard deviation, times 100. It isn't a rank and can exceed 100;
   * equal scores with a positive average give Infinity.
   */
  percentile: number;
  /** "excellent", "good" or "needs-improvement"; null if a test has removed it. */
  category: string | null;
}

interface SystemScoreStats {
  totalProcessed: number;
  averageScore: number;
  /** Number of users in each category. */
  distribution: Record<string, number>;
}

interface ChaosPipelineResult {
  userMetrics: UserScoreMetrics[];
  systemStats: SystemScoreStats;
}

/**
 * An empty list gives NaN (0 / 0), not an error.
 */
const mean = (numbers: readonly number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length;

/**
 * Decides by chance whether to cause an error, and says so in the console.
 * @param chance from 0 to 1
 */
function strikes(chance: number, what: string): boolean {
  // `Math.random()` stays below 1, so a chance of 0 never strikes and 1 always does. Each call
  // uses up one draw, whether it strikes or not.
  if (Math.random() >= chance) return false;
  console.log(`💀 Chaos Strike: ${what}...`);
  return true;
}

/** Calculates with made-up data and fails at random, so that reports show an error from deep inside the code. */
@Service()
export class ErrorTestService {
  private readonly adminApi = inject(AdminApi);

  async processComplexDataWithChaos(): Promise<ChaosPipelineResult> {
    console.log('🎲 Starting complex data processing with random chaos...');
    // Only the fetch is asynchronous. What the later steps throw rejects the promise of this
    // method.
    return this.processDataThroughPipeline(await this.fetchComplexMockData());
  }

  async fetchComplexMockData(): Promise<ComplexMockData> {
    console.log('📡 Fetching complex mock data from backend...');
    return (await this.adminApi.fetchComplexMockData()) as unknown as ComplexMockData;
  }

  private processDataThroughPipeline(data: ComplexMockData): ChaosPipelineResult {
    console.log('⚙️ Running data through processing pipeline...');
    // Validation has to come first, because the transformation calls `map` on `users` without
    // looking.
    const users = this.transformDataStructure(this.validateAndSanitizeData(data));
    const userMetrics = this.calculateUserMetrics(users);
    // The statistics are worked out before `finalizeResults` runs, and they share the metric
    // objects: a category removed there is missing from this result too.
    return this.finalizeResults({ userMetrics, systemStats: this.aggregateSystemStatistics(userMetrics) });
  }

  private validateAndSanitizeData(received: ComplexMockData): ComplexMockData {
    console.log('🔍 Validating data structure...');
    const data = this.corrupted(received, Math.random());
    // Has to stand before the loop: a text in place of the list has no `forEach` and would fail
    // with another message.
    if (!Array.isArray(data.users)) throw new Error('🚨 Data validation failed: users array is missing or corrupted');
    data.users.forEach(({ scores }, index) => this.validateUserStructure(scores, index));
    return data;
  }

  /**
   * A single draw decides both whether to corrupt and how: below 0.05 the scores, below 0.1 the
   * configuration, below 0.15 the list of users. A draw of 0.07 therefore removes `config`.
   */
  private corrupted(data: ComplexMockData, draw: number): ComplexMockData {
    if (draw >= 0.15) return data;
    console.log('💀 Chaos Strike: Corrupting data structure...');
    // 7 becomes "corrupted_7", which `Number` turns into NaN, so validation finds it.
    const spoilt = (scores: number[]) => scores.map((score) => `corrupted_${score}`);
    const changes =
      draw < 0.05
        ? { users: data.users.map((user) => ({ ...user, scores: spoilt(user.scores) })) }
        : draw < 0.1
          ? { config: undefined }
          : { users: 'not_an_array' };
    // The changes are spread last and so win over the original keys. The received object stays as
    // it was. A missing `config` passes validation and fails only in `transformDataStructure`.
    return { ...data, ...changes } as unknown as ComplexMockData;
  }

  private validateUserStructure(scores: unknown, index: number): void {
    if (!Array.isArray(scores)) throw new Error(`💥 User ${index} has invalid scores structure: ${typeof scores}`);
    // Tests whether a score can be converted, not its type: the text "12" would pass. The search
    // stops at the first wrong score, and -1 means there is none.
    const wrong = scores.findIndex((score) => Number.isNaN(Number(score)));
    if (wrong >= 0) throw new Error(`🔢 Invalid score at user ${index}, score ${wrong}: "${scores[wrong]}"`);
  }

  private transformDataStructure({ users, config }: ComplexMockData): AdjustedUserScores[] {
    console.log('🔄 Transforming data structure...');
    return users.map(({ id, name, scores }) => {
      // Drawn anew for each user. Taking `multiplier` out of undefined throws a TypeError, and so
      // does a `config` that was lost earlier.
      const { multiplier } = strikes(0.1, 'Transformation error') ? (undefined as never) : config;
      return { id, name, adjustedScores: scores.map((score) => score * multiplier), originalScores: scores };
    });
  }

  private calculateUserMetrics(users: readonly AdjustedUserScores[]): UserScoreMetrics[] {
    console.log('📊 Calculating user metrics...');
    return users.map(({ id, adjustedScores }) => {
      const average = this.calculateAverage(adjustedScores);
      const percentile = this.calculatePercentile(adjustedScores, average);
      return { userId: id, average, percentile, category: this.categorizeUser(average) };
    });
  }

  private calculateAverage(given: readonly number[]): number {
    // The strike only swaps the list; the error comes from the ordinary check below, which a user
    // without scores would fail as well.
    const scores = strikes(0.08, 'Empty scores array') ? [] : given;
    if (!scores.length) throw new Error('📊 Cannot calculate average of empty scores array');
    return mean(scores);
  }

  private calculatePercentile(scores: readonly number[], average: number): number {
    // The scores 10 and 14 have the average 12 and squared distances of 4 and 4, so the deviation
    // is 2 and the result 12 / 2 * 100 = 600.
    const deviation = Math.sqrt(mean(scores.map((score) => (score - average) ** 2)));
    return strikes(0.06, 'Math corruption') ? average / 0 : (average / deviation) * 100;
  }

  /** The categories mean nothing. A lost average fails where its text is read. */
  private categorizeUser(given: number): string {
    const average = strikes(0.07, 'Undefined values') ? (undefined as never as number) : given;
    // Must come before the comparison: `undefined > 80` is merely false and would hide the lost
    // average.
    const text = average.toString();
    // Tested first, so 150.5 is excellent although its text contains "50".
    if (average > 80) return 'excellent';
    return text.includes('50') ? 'good' : 'needs-improvement';
  }

  private aggregateSystemStatistics(metrics: UserScoreMetrics[]): SystemScoreStats {
    console.log('📈 Aggregating system statistics...');
    const averageScore = this.calculateSystemAverage(metrics);
    return { totalProcessed: metrics.length, averageScore, distribution: this.calculateDistribution(metrics) };
  }

  private calculateSystemAverage(metrics: readonly UserScoreMetrics[]): number {
    const isCorrupted = strikes(0.05, 'Metrics corruption');
    // One draw applies to all users. Adding the text to 0 gives "0corrupted", and dividing that
    // gives NaN, so the average is spoilt without an exception.
    return mean(metrics.map(({ average }) => (isCorrupted ? ('corrupted' as never as number) : average)));
  }

  /** If an error removes a user's category here, it is gone from `metrics` as well. */
  private calculateDistribution(metrics: readonly UserScoreMetrics[]): Record<string, number> {
    const distribution: Record<string, number> = {};
    for (const metric of metrics) {
      if (strikes(0.04, 'Lost category')) metric.category = null;
      // A removed category is counted under the key "null", so the counts still add up to the
      // number of users.
      const category = String(metric.category);
      distribution[category] = (distribution[category] ?? 0) + 1;
    }
    return distribution;
  }

  private finalizeResults(result: ChaosPipelineResult): ChaosPipelineResult {
    console.log('✨ Finalizing results...');
    if (!strikes(0.03, 'Final corruption')) return result;
    // Nothing is thrown here: the caller gets a fulfilled promise with a result of the wrong
    // shape.
    return { userMetrics: 'corrupted', systemStats: null } as never;
  }
}
