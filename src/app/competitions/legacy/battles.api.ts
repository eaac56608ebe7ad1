/*
 * Sends the requests for band battles to the legacy API under one namespace, reads the players'
 * leaderboard through `NestService` instead, and turns raw records into ones with numbers and
 * translated names. Battles pass through `processBotbs`, which builds the title with `ruzaTitle`
 * and sends the groups on through `cleanBandResults` to `groupTitle`. Rows of a leaderboard enter
 * that path at `cleanBandResults`, or at `cleanUserResults` if they are players. Fields can come
 * as numbers or as text, so they are converted before they are compared. The class holds no data
 * of its own: the ids of the user and the school come from `AppStore` at the time of a request.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { CertificateCategory } from '#app/core/net/endpoints/log/log-categories';
import { TeacherActionsLogService } from '#app/core/net/endpoints/log/teacher-actions-log.service';
import { checkRestrictedActive } from '#app/core/net/endpoints/tournament/viru-cleaning';
import { AppStore } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import type { BandBattlePage, BattleStatus, Numeric, RawBattle, ResultRow, SideFields } from './band-battle';

const namespace = 'Battle';

/**
 * "08:30:00" becomes "08:30". A missing time gives an empty text.
 */
const withoutSeconds = (time = '') => time.split(':').slice(0, 2).join(':');
/**
 * Just the value "multiple" leads to a zip. Any other value, and missing settings too, count as a
 * pdf.
 */
const fileTypeOf = (settings?: { fileType?: string }) => (settings?.fileType === 'multiple' ? 'zip' : 'pdf');

/**
 * The legacy API's calls for band battles, which schools ran before there was the builder. Cleans the rows that they
 * give.
 */
@Service()
export class BattlesApi {
  private readonly actionLog = inject(TeacherActionsLogService);
  private readonly legacy = inject(QlvoApi);
  private readonly nest = inject(NestService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  async botbs(active = true, showResults = false, limit: number | null = null): Promise<RawBattle[]> {
    return this.processBotbs(await this.call('read', 'botbs', { ...this.who, active, limit, showResults }));
  }

  async paginatedBotbs2(
    filter: BattleStatus,
    limit: number,
    page: number,
    showResults = false,
  ): Promise<BandBattlePage<RawBattle>> {
    const body = { ...this.who, filter, limit, page, showResults };
    const answer = await this.call<BandBattlePage<RawBattle>>('read', 'paginatedBotbs2', body);
    // Keeps the other fields of the page as they came and replaces the list alone.
    return { ...answer, botbs: this.processBotbs(answer.botbs) };
  }

  async battleSummary(battleId: number): Promise<RawBattle> {
    // Wraps the single record in a list so that it gets the same cleaning as a page of battles,
    // then takes it out again.
    return this.processBotbs([await this.call('read', 'battleSummary', { battleId })])[0];
  }

  /** Saves a battle, or makes a new one. It worked only if the answer has an `id`. */
  editRuza(battle: object, battleId: number | null = null): Promise<{ id?: Numeric } | null> {
    // Both null and 0 count as "no id yet", here and in the choice of the effect below, so the
    // message and the effect agree on whether the battle is new.
    const saved = this.text(battleId ? 'battleEdit.battleHasBeenUpdated' : 'battleEdit.battleHasBeenSaved');
    const effect = battleId ? 'set' : 'once';
    return answerOf(this.legacy.post(effect, { battle, battleId }, namespace, 'editRuza', null, saved));
  }

  delete(battleId: number): Promise<unknown> {
    return this.call('remove', 'delete', { battleId });
  }

  async groupResults(userId: number, battleId: number): Promise<ResultRow[]> {
    return this.cleanBandResults(await this.call('read', 'groupResults', { userId, battleId }));
  }

  /** The players' results. Pupils ask for them at another address than adults. */
  async pupilResults(isStudent: boolean, userId: number, battleId: number): Promise<ResultRow[]> {
    const path = `battle/${this.who.orgId}/leaderboard/${isStudent ? 'pupils' : 'teachers'}/${battleId}`;
    // `userId` isn't part of the request. It serves to mark the user's own row as `active` once
    // the rows are there.
    return this.cleanUserResults((await this.nest.get<{ data: ResultRow[] }>(path)).data, userId);
  }

  /**
   * These records, like those of `finished`, skip `processBotbs`: their numbers may still be text,
   * and they get no title from here.
   */
  active(): Promise<Record<string, unknown>[]> {
    return this.call('read', 'active', this.who);
  }

  finished(): Promise<Record<string, unknown>[]> {
    return this.call('read', 'completed', this.who);
  }

  /** Completes battles that came from the service. It changes the records in place. */
  processBotbs(battles: RawBattle[]): RawBattle[] {
    // A missing year, an empty text and the number 0 become null, but the text "0" is truthy and
    // becomes the number 0.
    const year = (value?: Numeric | null) => (value ? Number(value) : null);
    for (const battle of battles) {
      battle.battle_type = Number(battle.battle_type);
      battle.yeargroups = battle.yeargroups?.map(Number) ?? null;
      battle.yeargroup1 = year(battle.yeargroup1);
      battle.yeargroup2 = year(battle.yeargroup2);
      // Must come after the years are converted. `ruzaTitle` tests the year for truth, and the
      // text "0" would pass as a year where the number 0 doesn't. A title that came with the
      // record is overwritten.
      battle.title = this.ruzaTitle(battle);
      // `Number` matters here, as the text "0" would count as true without it. Battles without
      // restricted times get none of the three fields below.
      if (Number(battle.restrictedTimes)) {
        battle.startTime = withoutSeconds(battle.restricted_start_time);
        battle.endTime = withoutSeconds(battle.restricted_end_time);
        battle.restrictedActive = this.checkRestrictedActive(battle.startTime, battle.endTime);
      }
      // From here on there is a list, even if an empty one, so code that sorts the groups needs no
      // check. The rows in it are copies, although the battle itself is changed in place.
      battle.groupResults = this.cleanBandResults(battle.groupResults ?? []);
      battle.userResult ??= null;
    }
    return battles;
  }

  /**
   * Whether the school's clock lies outside the hours from `start` to `end`, which are "HH:mm". Both these minutes
   * count as outside.
   */
  checkRestrictedActive(start: string, end: string): boolean {
    // The hours are meant in the school's time zone, so the clock of the device may show another
    // hour than the one compared here.
    const now = DateFactory.now(this.store.org?.timezone);
    const today = (time: string) => {
      const [hour, minute] = time.split(':').map(Number);
      // Shifts the present moment by the difference in minutes. At 10:20, "08:30" gives (8 - 10) *
      // 60 + 30 - 20 = -110 minutes, which is 08:30 today. The seconds stay those of `now`, so
      // throughout the minute 08:30 the result equals `now`.
      return now.add((hour - now.hour()) * 60 + minute - now.minute(), 'minute');
    };
    return checkRestrictedActive(today(start), today(end), now);
  }

  /** Names a side of a battle. Gives an empty text when the row lacks a part of the name. */
  groupTitle({ battle_type, band_name, gender, yeargroup, role_id }: SideFields): string {
    const band = band_name ?? '';
    // Year 0 comes as the text "0". The number 0 means that there is no year.
    const year = !yeargroup || /^Year/.test(`${yeargroup}`) ? `${yeargroup || ''}` : this.getYeargroupName(yeargroup);
    // Without a side or a gender there is no sensible name, so the text stays empty. Any gender
    // other than "m" is named as girls.
    const withGender = (side: string) =>
      side && gender ? this.text(gender === 'm' ? 'BATTLES.boysOf' : 'BATTLES.girlsOf', { side }) : '';
    // In battles against teachers the role tells the two sides apart. A row that isn't the
    // teachers' gets the name of its class, its year or the pupils.
    const teachersOr = (side: string) => (Number(role_id) === RoleId.Teacher ? this.text('BATTLES.teachers') : side);
    switch (Number(battle_type)) {
      case BattleType.YEARGROUP:
        // The number 7 has become the text for year 7 by now, while a text that already begins
        // with "Year" was kept as it came.
        return year;
      case BattleType.GENDERMATHS:
      case BattleType.GENDERPASTORAL:
        return withGender(band);
      case BattleType.GENDERYEARGROUP:
        return withGender(year);
      case BattleType.GENDERWHOLESCHOOL:
        return gender ? this.text(gender === 'm' ? 'BATTLES.allBoys' : 'BATTLES.allGirls') : '';
      case BattleType.TEACHERWHOLESCHOOL:
        return teachersOr(this.text('BATTLES.students'));
      case BattleType.TEACHERMATHS:
      case BattleType.TEACHERPASTORAL:
        return teachersOr(band);
      case BattleType.TEACHERYEARGROUP:
        return teachersOr(year);
      default:
        // Covers battles between classes as well as kinds that aren't listed above, including a
        // missing one, which `Number` turns into NaN.
        return band;
    }
  }

  /** Names a battle after its kind and, where it is within one class or year, after that. */
  ruzaTitle({ battle_type, band1, yeargroup1: year }: Pick<RawBattle, 'battle_type' | 'band1' | 'yeargroup1'>): string {
    const band = band1?.name;
    // Choose between two keys because a sentence with a place for the class name would have a gap
    // when the name is missing.
    const gendersInClass = band ? 'BATTLES.girlsVsBoysBandNameBattle' : 'BATTLES.girlsVsBoysBandBattle';
    const teachersAndClass = band ? 'BATTLES.teachersVsBandNameBattle' : 'BATTLES.teachersVsBandBattle';
    const keys: Record<number, string> = {
      [BattleType.MATHS]: 'BATTLES.mathsBandsBattle',
      [BattleType.PASTORAL]: 'BATTLES.pastoralBandsBattle',
      [BattleType.YEARGROUP]: 'BATTLES.yeargroupGroupsBattle',
      [BattleType.GENDERMATHS]: gendersInClass,
      [BattleType.GENDERPASTORAL]: gendersInClass,
      [BattleType.GENDERWHOLESCHOOL]: 'BATTLES.girlsVsBoysBattle',
      [BattleType.GENDERYEARGROUP]: year ? 'BATTLES.girlsVsBoysYearBattle' : 'BATTLES.girlsVsBoysYearGroupBattle',
      [BattleType.TEACHERWHOLESCHOOL]: 'BATTLES.teachersVsStudentsBattle',
      [BattleType.TEACHERMATHS]: teachersAndClass,
      [BattleType.TEACHERPASTORAL]: teachersAndClass,
      [BattleType.TEACHERYEARGROUP]: year ? 'BATTLES.teachersVsYearBattle' : 'BATTLES.teachersVsYearGroupBattle',
    };
    // `band` and `year` go along with every key, and a text without a place for them ignores them.
    // A battle of teachers against year 9 uses `teachersVsYearBattle` with 9, and without a year
    // it uses `teachersVsYearGroupBattle`. An unknown kind gets the general name.
    return this.text(keys[Number(battle_type)] ?? 'BATTLES.battle', { band, year });
  }

  getYeargroupName(year: Numeric): string {
    const number = Number(year);
    // Years 0, 12 and 13 don't show their number: 0 has a text of its own, and 12 and 13 share
    // one. The others go into the common text, so 7 is put in as `year`.
    if (number === 0) return this.text('BATTLES.beforeYear1');
    return number === 12 || number === 13
      ? this.text('BATTLES.fromYear12')
      : this.text('COMMON.yearNum', { year: number });
  }

  /**
   * Averages are rounded here, before groups are compared. Groups with 66.6 and 67.2 both get 67,
   * so `BattlesService.setWinner` treats them as equal.
   */
  cleanBandResults(rows: readonly ResultRow[]): ResultRow[] {
    return rows.map((row) => ({
      ...this.cleanRow(row),
      id: Number(row.id),
      user_avg: Math.round(Number(row.user_avg)),
      type: 'band',
    }));
  }

  /**
   * Unlike the groups' rows, these keep `user_avg` as it came. Both ids are converted for the
   * comparison, since "12" and 12 mean the same user.
   */
  cleanUserResults(rows: readonly ResultRow[], userId: number): ResultRow[] {
    return rows.map((row) => ({
      ...this.cleanRow(row),
      bandbattle_id: Number(row.bandbattle_id),
      user_id: Number(row.user_id),
      type: 'user',
      active: Number(row.user_id) === Number(userId),
    }));
  }

  private cleanRow(row: ResultRow): ResultRow {
    // The name is written to the same field that `groupTitle` reads. A row must therefore pass
    // through here once: a second pass would put "boys of" around a name that already has it.
    return { ...row, band_name: this.groupTitle(row), band_id: Number(row.band_id), total: Number(row.total) };
  }

  /**
   * A getter, so that each request uses the user and school of that moment. Both ids are undefined
   * while the store has none.
   */
  private get who() {
    return { userId: this.store.user?.id, orgId: this.store.org?.id };
  }

  /**
   * `T` is the caller's word for the shape of the answer. Nothing checks it at run time, which is
   * why the rows are cleaned afterwards.
   */
  private call<T>(effect: Effect, func: string, body: object): Promise<T> {
    return this.legacy.call(effect, namespace, func, body);
  }

  /**
   * `type` serves twice, as the end of the MIME type and as the file's extension: "pdf" gives
   * `application/pdf` and a name that ends in ".pdf".
   */
  private file(func: string, body: object, name: string, type: string): Promise<Blob> {
    return answerOf(this.legacy.getFile(body, namespace, func, `application/${type}`, `${name}.${type}`));
  }

  /**
   * `instant` gives the text in the language of this moment. Names and titles built with it are
   * plain strings and stay as they are if the language changes later.
   */
  private text(key: string, params?: object): string {
    return this.translate.instant(key, params);
  }

  // No screen asks for what follows yet

  customGroups(): Promise<unknown> {
    return this.call('read', 'customGroups', { orgId: this.who.orgId });
  }

  addCustomGroupUsers(userIds: number[], groupId: number): Promise<unknown> {
    return this.call('set', 'addCustomGroupUsers', { userIds, groupId });
  }

  /** Downloads the certificates of the most valuable players. */
  async certificates(battleId: number, settings: Record<'fileType' | 'colorType' | 'nameType', string>): Promise<Blob> {
    // Awaited before the log entry, so a download that fails throws here and isn't logged.
    const file = await this.file(
      'certificates',
      { battleId, settings },
      'MVP Battle Certificates',
      fileTypeOf(settings),
    );
    const { fileType, colorType, nameType } = settings;
    // Not awaited, so the caller gets the file without waiting for the log.
    void this.actionLog.logCertificateDownload(CertificateCategory.BattleMvp, {
      fileType,
      colorType,
      nameType,
      battleId,
    });
    return file;
  }

  downloadCertificates(
    battleId: number,
    settings: Record<'fileType' | 'type' | 'grouping', string> | undefined,
    orgId: number,
  ): Promise<Blob> {
    // Leaves out parts that are missing, so the name has no double spaces. Without settings the
    // first and the last part remain, and the file is a pdf.
    const name = ['Vivovo vo vuz Udore', settings?.type, settings?.grouping, 'Certificates'].filter(Boolean).join(' ');
    return this.file('downloadCertificates', { battleId, settings, orgId }, name, fileTypeOf(settings));
  }

  classPupils(battleId: number): Promise<unknown> {
    return this.call('read', 'classPupils', { battleId });
  }

  customGroupUsers(groupId: number): Promise<unknown> {
    return this.call('read', 'customGroupUsers', { groupId });
  }

  addCustomGroup(name: string, orgId: number): Promise<unknown> {
    return this.call('once', 'addCustomGroup', { name, orgId });
  }

  addCustomGroupToBattle(groupId: number): Promise<unknown> {
    return this.call('once', 'addCustomGroupToBattle', { groupId });
  }

  renameCustomGroups(groups: object[]): Promise<unknown> {
    return this.call('set', 'renameCustomGroups', { groups });
  }

  /**
   * Takes the school from the store, whereas `addCustomGroup` gets it from its caller.
   */
  deleteCustomGroups(groupIds: number[]): Promise<unknown> {
    return this.call('remove', 'deleteCustomGroups', { groupIds, orgId: this.who.orgId });
  }

  removeCustomGroupUsers(userIds: number[], groupId: number): Promise<unknown> {
    return this.call('remove', 'removeCustomGroupUsers', { userIds, groupId, orgId: this.who.orgId });
  }
}
