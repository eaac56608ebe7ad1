import { inject, Service } from '@angular/core';
import { DateFactory, type DateValue } from '#app/core/display/date-factory';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { cwQuery, type QueryArguments, TEACHER_PATH } from './cw-query';

/** A report of the sibling product, with that product's own field names. */
type CwReport = Record<string, unknown>;

/** An answer, which holds one list under the name of the query. */
type CwAnswer<Name extends string, Row = CwReport> = Partial<Record<Name, Row[]>>;

/** How far a pupil has come in the story. `dranvel_id` is the id that the pupil or class has in this product. */
export interface StoryReport extends CwReport {
  player: { dranvel_id: number | string; player_name?: string };
  last_play_date?: DateValue;
  recent_stage?: { name?: string } | null;
  recent_level?: { order?: number } | null;
}

/** Whom a report covers, and which days. Dates are "YYYY-MM-DD", both included. */
interface CwReportScope {
  type?: string;
  classType?: string;
  dranvelId: number;
  fromDate?: string;
  toDate?: string;
  includeChallenge?: boolean;
  yearGroup?: string;
}

/**
 * The pupils that certificates are for: those of the maths or pastoral classes or, for any other `population_switch`,
 * of the year groups.
 */
interface CwPopulation {
  population_switch: string;
  population_maths_bands?: readonly (number | string)[];
  population_pastoral_bands?: readonly (number | string)[];
  population_yeargroups?: readonly string[];
}

const challengeTexts = 'challenge_text1 challenge_text2 challenge_text3';
const details = `progress_details { level { id description order ${challengeTexts} } first_score last_score
  first_correct_answers last_correct_answers first_incorrect_answers last_incorrect_answers
  first_accuracy last_accuracy }`;
const groupFigures = `progress levels_passed max_rating_levels_percentage correct_answers_total incorrect_answers_total
  accuracy avg_level_attempts number_of_days_played`;
const challengeGroup = `report { ${groupFigures} plays_count score_total ${details} }`;
const pupilFigures = `last_play_date max_pause_exceeded max_attempts_exceeded score_total correct_answers_total
  incorrect_answers_total accuracy number_of_minutes_played levels_passed`;
const aClass = 'class_id class_name class_dranvel_id year';
const itsClass = 'class { id name dranvel_id }';
const aUser = 'user { dranvel_id player_name first_name last_name }';
/** Each of these figures, and how it has changed. */
const withChanges = `progress levels_passed max_rating_levels_percentage accuracy number_of_minutes_played
  correct_answers_max score_max plays_count correct_answers_total score_total`.replace(/\w+/g, '$& $&_change');

const selections = {
  storyModeIndividualReports: `player { ${itsClass} player_name first_name last_name year dranvel_id id }
    progress avg_level_attempts recent_stage { id name levels_count }
    recent_level { id description order stage { id name order } } ${pupilFigures}
    plays_count story_completed max_rating_levels_percentage number_of_days_played current_level_attempts rating_total`,
  storyModeClassReports: `${aClass} report { ${groupFigures} number_of_minutes_played plays_count score_total rating_total }`,
  storyModeYearGroupReports: `year report { ${groupFigures} number_of_minutes_played score_total rating_total }`,
  challengeModeIndividualReports: `player { ${itsClass} dranvel_id player_name first_name last_name year id }
    progress avg_level_attempts recent_level { id description ${challengeTexts} } ${pupilFigures}
    max_rating_levels_percentage number_of_days_played ${details}`,
  challengeModeClassReports: `${aClass} ${challengeGroup}`,
  challengeModeYearGroupReports: `year ${challengeGroup}`,
  certificates: `${withChanges} ${itsClass} ${aUser}`,
  stageAchievements: `${aUser} stage { id name } achievedAt class { dranvel_id }`,
};

/**
 * The sibling product's reports for teachers. Every call rejects when it fails, and tells the user nothing. No screen
 * shows these reports yet; only the export of users asks for the first.
 */
@Service()
export class CwStatsApi {
  private readonly qlvoApi = inject(QlvoApi);

  /**
   * Loads the story reports of the pupils of a class, of a year group, or of a list. Only the given fields are sent.
   */
  storyModeIndividualReports(scope: Partial<CwReportScope> & { playerIds?: readonly number[] }) {
    return this.report<'storyModeIndividualReports', StoryReport>('storyModeIndividualReports', {
      type: scope.type || undefined,
      player_dranvel_ids: scope.playerIds?.map(Number),
      classType: scope.classType || undefined,
      dranvel_id: Number(scope.dranvelId) || undefined,
      includeChallenge: scope.includeChallenge || undefined,
      fromDate: scope.fromDate || undefined,
      toDate: dayAfter(scope.toDate) || undefined,
      yearGroup: scope.yearGroup || undefined,
    });
  }

  private report<Name extends keyof typeof selections, Row = CwReport>(
    name: Name,
    values: QueryArguments,
    further?: string,
  ): Promise<CwAnswer<Name, Row>> {
    return this.qlvoApi.cwGraphQL(cwQuery(name, values, selections[name], further), TEACHER_PATH);
  }

  // No screen asks for what follows yet

  /** Loads when each pupil of a class has last played. */
  async lastPlayed(dranvelId: number): Promise<StoryReport[]> {
    const name = 'storyModeIndividualReports';
    const values = { dranvel_id: Number(dranvelId), includeChallenge: true, type: 'class' };
    const query = cwQuery(name, values, 'player { id dranvel_id player_name } last_play_date');
    const answer = await this.qlvoApi.cwGraphQL<CwAnswer<typeof name, StoryReport> | null>(query, TEACHER_PATH);
    return answer?.[name] ?? [];
  }

  storyModeClassReports(scope: CwReportScope) {
    const { classType = '', includeChallenge = false, yearGroup = '' } = scope;
    const values = { classType, ...owner(scope), includeChallenge, ...period(scope), yearGroup };
    return this.report('storyModeClassReports', values);
  }

  storyModeYearReports(scope: CwReportScope) {
    const { includeChallenge = false } = scope;
    return this.report('storyModeYearGroupReports', { ...owner(scope), includeChallenge, ...period(scope) });
  }

  challengeModeIndividualReports(scope: CwReportScope) {
    const { type = '', classType = '', yearGroup = '' } = scope;
    const values = { type, classType, ...owner(scope), ...period(scope), yearGroup };
    return this.report('challengeModeIndividualReports', values);
  }

  challengeModeClassReports(scope: CwReportScope) {
    const { classType = '', yearGroup = '' } = scope;
    return this.report('challengeModeClassReports', { classType, ...owner(scope), ...period(scope), yearGroup });
  }

  challengeModeYearReports(scope: CwReportScope) {
    return this.report('challengeModeYearGroupReports', { ...owner(scope), ...period(scope) });
  }

  /** @param further arguments that are already written as query text */
  getCertificates(orgId: number, mode: string, population: CwPopulation, fromDate = '', toDate = '', further = '') {
    const values = { orgId: Number(orgId), ...whom(population), mode, fromDate, toDate };
    return this.report('certificates', values, further);
  }

  getStageAchievements(orgId: number, population: CwPopulation, fromDate = '', toDate = '') {
    return this.report('stageAchievements', { orgId: Number(orgId), ...whom(population), fromDate, toDate });
  }

  getBulkGoalReports(ids: readonly number[]): Promise<unknown> {
    return this.qlvoApi.cwPost('read', 'users/bulk-goal-reports', { ids }, true);
  }
}

const owner = ({ dranvelId }: CwReportScope) => ({ dranvel_id: Number(dranvelId) });

/** The days of a report. The sibling product leaves out the last day, so the day after it is sent. */
const period = ({ fromDate = '', toDate }: CwReportScope) => ({ fromDate, toDate: dayAfter(toDate) });

function dayAfter(date?: string): string {
  return date ? DateFactory.new(date, 'YYYY-MM-DD').add(1, 'day').locale('en').format('YYYY-MM-DD') : '';
}

function whom(population: CwPopulation): QueryArguments {
  const { population_switch: kind, population_yeargroups: years } = population;
  if (kind === 'maths') return { classIds: population.population_maths_bands?.map(Number) ?? [] };
  if (kind === 'pastoral') return { classIds: population.population_pastoral_bands?.map(Number) ?? [] };
  return { yearGroups: years?.length ? years : [''] };
}
