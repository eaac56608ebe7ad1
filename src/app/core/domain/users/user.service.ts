import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import {
  defer,
  EMPTY,
  finalize,
  firstValueFrom,
  from,
  map,
  type Observable,
  of,
  shareReplay,
  Subject,
  switchMap,
  tap,
} from 'rxjs';
import { TimeService } from '#app/core/display/time.service';
import { asMarkup } from '#app/core/display/wording';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DataService } from '#app/core/net/clients/data.service';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { Effect } from '#app/core/net/clients/effect';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { isRefusal } from '#app/core/net/clients/server-text';
import { CwUserApi } from '#app/core/net/endpoints/cogwick/cw-user.api';
import { type OrgStudentStats, OrgStatsApi } from '#app/core/net/endpoints/school/org-stats.api';
import { type ProductChoice, UserApi } from '#app/core/net/endpoints/account/user.api';
import { UsersApi } from '#app/core/net/endpoints/account/users.api';
import { WordedCallsService, type CallTexts } from '#app/core/net/endpoints/worded-calls.service';
import { CsvExport } from '#app/core/platform/csv-export';
import { injectAsync } from '#app/core/platform/inject-async';
import { studioGames } from '#app/core/session/account/build-records';
import type { BandType, StudioGameEntry, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import { pinKeys, type KeypadKey } from '#app/core/state/picture-keys';
import type { UserSettings } from '#app/core/state/user-settings';
import { type YearGroup, yearGroups } from '#app/core/state/year-groups';
import type { BandRecord } from '#app/core/domain/band-record';
import { ConfirmationService, type Question } from '#app/core/domain/confirmation.service';
import { decoratePupil, type PupilRecord } from './pupil-record';
import { UserExportService, yearSpellings } from './user-export.service';
import * as names from './user-names';

type Row = Record<string, unknown>;
type GameHistory = Record<string, number | string>;
type Gender = 'm' | 'f' | 'n' | null;
type PupilName = Pick<PupilRecord, 'id' | 'first_name' | 'last_name'>;

interface YearGroupRow extends YearGroup {
  // Nothing reads the following fields yet

  /** How imported data write the year group, in lower case. */
  matches: readonly string[];
  nameMatch?: string;
  /** For screens on which the user chooses rows. */
  selected?: boolean;
}

const fullName = (user: PupilName) => `${user.first_name} ${user.last_name}`;
const idsOf = (users: readonly PupilName[]) => users.map((user) => Number(user.id));

/** Reads, changes and exports the organisation's pupils and staff, and saves some of the user's own settings. */
@Service()
export class UserService {
  private readonly store = inject(AppStore);
  private readonly data = inject(DataService);
  private readonly dvApi = inject(DvApi);
  private readonly orgStatsApi = inject(OrgStatsApi);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly cwUserApi = inject(CwUserApi);
  private readonly userApi = inject(UserApi);
  private readonly usersApi = inject(UsersApi);
  private readonly calls = inject(WordedCallsService);
  private readonly time = inject(TimeService);
  private readonly userStats = injectAsync(() =>
    import('#app/game/stats/user-stats.service').then((module) => module.UserStatsService),
  );
  private readonly translate = inject(TranslateService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly csv = inject(CsvExport);
  private readonly userExport = inject(UserExportService);

  /** Emits when the number pads are to be turned upside down, or back. */
  readonly numpadInverted$ = new Subject<boolean>();
  /** The year groups, named in the language of the interface. */
  readonly yeargroups: YearGroupRow[] = yearGroups().map((year) => ({
    ...year,
    matches: yearSpellings[year.value],
    ...(year.value === 0 ? { nameMatch: 'reception' } : {}),
  }));
  private studentsRequest: { orgId: number; answer: Observable<PupilRecord[]> } | null = null;

  // No screen asks for these here yet: they are functions of their own, in `user-names.ts`.
  readonly usernameGenerator = names.usernameGenerator;
  readonly usernamePreFormat = names.usernamePreFormat;
  readonly uniqueUn = names.uniqueUn;
  readonly passwordGenerator = names.passwordGenerator;
  readonly randomChars = names.randomChars;
  readonly starPassword = names.starPassword;
  readonly toTitleCase = names.toTitleCase;
  readonly camelCase = names.camelCase;

  constructor() {
    for (const year of this.yeargroups) {
      const number = this.getYearNumber(year.name);
      this.translate
        .stream('COMMON.yearNum', { year: number })
        .pipe(takeUntilDestroyed())
        .subscribe((name: string) => {
          if (name !== 'COMMON.yearNum') year.name = name;
        });
    }
  }

  getUserDetail$(userId: number): Observable<PupilRecord> {
    return this.data.post<{ user: PupilRecord }>('read', { uid: userId }, 'user').pipe(
      map((reply) => decoratePupil(reply.user)),
      tap((user) => (this.store.usersFull = { ...this.store.usersFull, [userId]: user })),
    );
  }

  /** Loads the organisation's users with their figures, and keeps them in the store. */
  getUsers$(orgId = this.orgId): Observable<OrgStudentStats> {
    return defer(() => this.orgStatsApi.studentStats(orgId)).pipe(tap((stats) => (this.store.orgUsers = stats)));
  }

  /** Loads every username of the organisation. */
  getUsernames$(): Observable<string[]> {
    return defer(() =>
      this.dvApi.useOldApi()
        ? this.data
            .post<{ org_usernames?: string[] }>('read', { orgid: this.orgId }, 'org_usernames')
            .pipe(map((reply) => reply?.org_usernames ?? []))
        : from(this.userApi.getUsernames(this.orgId)),
    );
  }

  /** Loads a pupil's first ten Studio games, the oldest first. The signed-in user's own are kept in the store. */
  getUserFirst10Studio(userId: number): Observable<StudioGameEntry[]> {
    return this.getFirst10Studio$(userId).pipe(
      switchMap(async (history) => {
        const userStats = await this.userStats();
        if (Number(userId) === this.store.user?.id) userStats.updateFirst10StudioFromStatsApi(history);
        return this.oldestFirst(history);
      }),
    );
  }

  /** Loads the scores of a pupil's first Studio games, by unix seconds. */
  getFirst10Studio$(userId: number): Observable<GameHistory> {
    return this.qlvoApi.post('read', { userId }, 'UserStats', 'first10Studio');
  }

  saveUser(user: PupilRecord | UserRecord): Observable<unknown> {
    return this.calls.data2('set', { orgid: this.orgId, user }, 'user_edit', {
      success: 'serviceMessage.userEditSuccess',
      title: 'serviceMessage.userEditTitle',
      error: 'serviceMessage.userEditError',
    });
  }

  /**
   * Deletes users after asking. Like all methods here that change several users, it completes without a value when the
   * user does not agree.
   */
  deleteUsers(users: readonly PupilRecord[]): Observable<unknown> {
    const ask = {
      title: 'studentEdit.permanentlyDelete',
      message:
        users.length > 1
          ? 'studentEdit.permanentlyDeleteMessageMultiple'
          : 'studentEdit.permanentlyDeleteMessageSingle',
      action: 'studentEdit.permanentlyDeleteConfirm',
    };
    const look = { redToolbar: true, warnAction: true };
    return this.agreed(true, ask, users, {}, look).pipe(switchMap(() => this.deleteEverywhere(users)));
  }

  /** Deletes users without asking, and gives the ids of those who are deleted. */
  async actualDeleteUsers(users: readonly PupilRecord[]): Promise<number[]> {
    const ids = idsOf(users);
    if (!this.store.isFamily) {
      await this.userApi.deleteUsers(ids);
      return ids;
    }
    const deleted: number[] = [];
    for (const id of ids) {
      try {
        await this.userApi.deleteStudentFamily(id, this.orgId);
        deleted.push(id);
      } catch (failure) {
        console.warn('A learner was not deleted:', errorToText(failure));
      }
    }
    return deleted;
  }

  /**
   * Asks for the e-mail that helps with a forgotten password. Emits once whether it is on its way: the service may
   * refuse the address, and the user has been told so then. Rejects when it fails for another reason.
   */
  forgottenPw(email: string, isCogwick = false, silent = false): Observable<boolean> {
    return defer(async () => {
      try {
        await this.userApi.forgottenPw({ email, isCogwick }, silent);
        return true;
      } catch (failure) {
        if (!isRefusal(failure)) throw failure;
        await this.confirmation.alert('', { key: 'LOGIN.forgottenPwDialog.notValidEmail' });
        return false;
      }
    });
  }

  /**
   * Turns the number pads and saves that. While nobody is signed in, it emits "resave": the caller then saves again
   * after the sign-in.
   * @param silent saves the setting, but leaves the pads on the screen as they are
   */
  saveNumpadSetting(inverted: boolean, silent?: boolean): Observable<unknown> {
    if (!silent) this.numpadInverted$.next(inverted);
    return defer(() => {
      if (this.store.user?.id) return this.saveSetting('invertedNumpad', inverted);
      this.mirror('invertedNumpad', inverted);
      return of('resave');
    });
  }

  saveTeacherDayPosterSetting(): Observable<unknown> {
    return this.saveSetting('teacherDayPosterShown5', true, false);
  }

  saveGarageTooltipsSettings(): Observable<unknown> {
    return this.saveSetting('garageTooltipsShown', true, false);
  }

  /** Saves one setting on the server, but doesn't change it in the store. */
  saveGeneralSetting(key: string, value: unknown): Promise<unknown> {
    return this.userApi.saveSettingsQuietly({ [key]: value });
  }

  /** Takes the number out of a year group's name: "4" of "Year 4". */
  getYearNumber(name: string): string {
    return (name.split(/year/i)[1] ?? name).trim();
  }

  private get orgId(): number {
    return this.store.org?.id as number;
  }

  private students(body: Row, func: string): Observable<PupilRecord[]> {
    return this.data.post<{ students?: PupilRecord[] }>('read', body, func).pipe(map((reply) => reply?.students ?? []));
  }

  private changeUser(
    effect: Effect,
    user: PupilRecord,
    func: string,
    name: 'userUpdate' | 'userCreate',
  ): Observable<unknown> {
    return this.calls.data2(
      effect,
      { orgid: this.orgId, user },
      func,
      {
        success: `serviceMessage.${name}Success`,
        title: `serviceMessage.${name}ErrorTitle`,
        error: `serviceMessage.${name}Error`,
      },
      { user: fullName(user) },
    );
  }

  /** Deletes users here and in the sibling product. That product only loses the accounts that were deleted here. */
  private async deleteEverywhere(users: readonly PupilRecord[]): Promise<unknown> {
    const ids = await this.actualDeleteUsers(users);
    const left = users.filter((user) => !ids.includes(Number(user.id)));
    if (left.length) {
      const params = { count: left.length, users: left.map(fullName).join(', ') };
      await this.confirmation.alert('', { key: 'serviceMessage.usersNotDeleted', params });
    }
    return ids.length ? this.cwUserApi.bulkDeleteUsers(ids) : null;
  }

  private question(name: string, users: readonly PupilRecord[], action: string) {
    const message = `serviceMessage.${name}Message${users.length > 1 ? '' : 'SingleUser'}`;
    return { title: `serviceMessage.${name}Title`, message, action };
  }

  private paramsOf(users: readonly PupilName[]): { user: string; usersLength: number } {
    return { user: users[0] ? fullName(users[0]) : '', usersLength: users.length };
  }

  /**
   * Asks the user before several accounts are changed. Emits once if the user agrees or nothing is to be asked;
   * otherwise it completes without a value.
   * @param keys keys of the question's texts
   * @param finish adds to the translated message
   */
  private agreed(
    ask: boolean,
    keys: { title: string; message: string; action: string },
    users: readonly PupilName[],
    further: Record<string, string>,
    look: Partial<Question> = {},
    finish = (message: string) => message,
  ): Observable<true> {
    if (!ask) return of(true);
    const params = { ...further, ...this.paramsOf(users) };
    return defer(() =>
      this.confirmation.ask({
        ...look,
        title: { key: keys.title, params },
        message: finish(asMarkup(this.translate, { key: keys.message, params })),
        action: { key: keys.action, params },
      }),
    ).pipe(switchMap((agreed) => (agreed ? of(true as const) : EMPTY)));
  }

  /** @param worded false for what the client saves by itself: the user is then told of no failure */
  private saveSetting<K extends keyof UserSettings>(
    key: K,
    value: UserSettings[K],
    worded = true,
  ): Observable<unknown> {
    return defer(async () => {
      const error = 'serviceMessage.userSettingError';
      const text: string | null = worded ? await firstValueFrom(this.translate.get(error)) : null;
      // The choice holds on this device, even if it can't be saved.
      this.mirror(key, value);
      return this.userApi.saveSettings({ [key]: value }, text);
    });
  }

  private mirror(key: keyof UserSettings, value: unknown): void {
    this.store.settings = { ...this.store.settings, [key]: value };
  }

  private oldestFirst(history: GameHistory | null | undefined): StudioGameEntry[] {
    return studioGames(history, (seconds) => this.time.timeFromNow(seconds)).reverse();
  }

  // No screen asks for what follows yet

  setTables(tables: number[], userId: number): Promise<unknown> {
    return this.userApi.setTables(tables, userId);
  }

  updateUser(user: PupilRecord): Observable<unknown> {
    return this.changeUser('set', user, 'user_edit', 'userUpdate');
  }

  newUser(user: PupilRecord): Observable<unknown> {
    return this.changeUser('once', user, 'user_new', 'userCreate');
  }

  downloadCsv(text: string): Promise<void> {
    return this.csv.downloadBlob(text, 'exported_users.csv');
  }

  getUserDetail(userId: number) {
    return this.getUserDetail$(userId).subscribe({ error: (reason) => console.warn('No user detail', reason) });
  }

  /** Loads the organisation's pupils. Callers that come while the list is loading share the same request. */
  getStudents$(): Observable<PupilRecord[]> {
    return defer(() => {
      if (this.store.orgStudents) return of(this.store.orgStudents);
      const orgId = this.orgId;
      if (this.studentsRequest?.orgId === orgId) return this.studentsRequest.answer;
      const answer = this.data
        .post<{ students?: PupilRecord[] }>('read', { orgid: orgId }, 'students_from_org_for_vorlslams')
        .pipe(
          map((reply) => reply?.students ?? []),
          tap((students) => {
            if (this.orgId === orgId) this.store.orgStudents = students;
          }),
          finalize(() => {
            if (this.studentsRequest?.answer === answer) this.studentsRequest = null;
          }),
          shareReplay(1),
        );
      this.studentsRequest = { orgId, answer };
      return answer;
    });
  }

  getActiveUser(): Observable<Row> {
    return this.data.post('read', {}, 'currentuser');
  }

  getStudentsByYear(yeargroup: string): Observable<PupilRecord[]> {
    return this.students({ yeargroup, orgid: this.orgId }, 'students_from_year');
  }

  usersFromSearch$(search: string, orgId = this.orgId): Observable<Row[] | null> {
    return defer(() => this.dvApi.get<Row[]>(`org/${orgId}/userSearch`, { search }));
  }

  studentsFromSearch$(search: string, orgId = this.orgId): Observable<PupilRecord[]> {
    return this.students({ orgid: orgId, search }, 'students_search2');
  }

  managersFromSearch$(search: string, orgId = this.orgId): Observable<Row[]> {
    return this.data
      .post<{ managers?: Row[] }>('read', { orgid: orgId, search }, 'managers_search')
      .pipe(map((reply) => reply?.managers ?? []));
  }

  usersUploading$(): Observable<Row> {
    return this.data.post('read', { orgid: this.orgId }, 'users_uploading');
  }

  moveUsersToBand(
    users: readonly PupilRecord[],
    band: Pick<BandRecord, 'id' | 'name'>,
    ask = true,
  ): Observable<unknown> {
    return this.agreed(ask, this.question('moveUsersToBand', users, 'COMMON.move'), users, {
      bandName: band.name,
    }).pipe(switchMap(() => this.userApi.changeBand(band.id, idsOf(users))));
  }

  /** @param year the year group as the server stores it */
  moveUsersToYear(users: readonly PupilRecord[], year: string, ask = true): Observable<unknown> {
    const texts: CallTexts = {
      success: `serviceMessage.moveUsersToYearSuccess${users.length === 1 ? 'SingleUser' : ''}`,
      title: 'serviceMessage.moveUsersToYearErrorTitle',
      error: 'serviceMessage.moveUsersToYearError',
    };
    return this.agreed(ask, this.question('moveUsersToYear', users, 'COMMON.move'), users, { year }).pipe(
      switchMap(() =>
        this.calls.data2('set', { orgid: this.orgId, year, studentids: idsOf(users) }, 'change_year', texts, {
          ...this.paramsOf(users),
          year,
        }),
      ),
    );
  }

  assignUsersGender(users: readonly PupilRecord[], gender: Gender, ask = true): Observable<true> {
    const unset =
      users.length > 1 ? 'serviceMessage.assignUsersGenderUnset' : 'serviceMessage.assignUsersGenderUnsetSingleUser';
    const words = { m: 'COMMON.male', f: 'COMMON.female', n: 'assignGenderDialog.nonBinary' };
    const question = {
      ...this.question('assignUsersGender', users, 'COMMON.update'),
      ...(gender ? {} : { message: unset }),
    };
    const finish = (message: string) => (gender ? `${message} ${this.translate.instant(words[gender])}?` : message);
    return this.agreed(ask, question, users, {}, {}, finish).pipe(
      switchMap(() => this.usersApi.changeGender(idsOf(users), gender)),
      map(() => true as const),
    );
  }

  incrementYeargroup(users: readonly PupilRecord[]): Observable<true> {
    const confirmIntercomAtt = 'qlvo_account_classes_update_incrementyeargroup_update_confirm';
    const question = this.question('incrementYeargroup', users, 'COMMON.update');
    return this.agreed(true, question, users, {}, { confirmIntercomAtt }).pipe(
      switchMap(() => this.usersApi.incrementYrGroup(idsOf(users))),
      map(() => true as const),
    );
  }

  withdrawUsersFromBandType(users: readonly PupilRecord[], bandType: BandType): Observable<unknown> {
    const question = this.question('withdrawUsersFromBandType', users, 'COMMON.withdraw');
    const worded = (text: string) => this.getWithdrawUsersPopupMessage(text);
    return this.agreed(true, question, users, { bandType }, {}, worded).pipe(
      switchMap(async () => {
        if (this.dvApi.useOldApi()) return this.withdrawUsers(users, bandType);
        const params = { ...this.paramsOf(users), bandType };
        // This text tells of success, though its key says "error"; the key with "SingleUser" holds the text for several
        // users.
        const success = `serviceMessage.withdrawUsersErrorMessage${users.length > 1 ? 'SingleUser' : ''}`;
        await this.usersApi.withdrawUsers(
          idsOf(users),
          bandType,
          worded(asMarkup(this.translate, { key: 'serviceMessage.withdrawUsersErrorTitle', params })),
          worded(this.translate.instant(success, params)),
        );
        return true;
      }),
    );
  }

  /** Puts the type of class into the text, in the language of the interface. */
  getWithdrawUsersPopupMessage(text: string): string {
    return text
      .replace('maths', this.translate.instant('COMMON.maths'))
      .replace('pastoral', this.translate.instant('COMMON.pastoral'));
  }

  withdrawUsers(users: readonly PupilRecord[], bandType: BandType): Promise<unknown> {
    const body = { orgid: this.orgId, userids: idsOf(users), band_type: bandType };
    return answerOf(this.data.post('remove', body, 'withdraw_users'));
  }

  restoreDeletedUsers(userIds: number[]): Promise<unknown> {
    return this.usersApi.restoreDeletedUsers(userIds);
  }

  resetData(userIds: number[], reset: unknown): Promise<unknown> {
    return this.usersApi.resetUsers(userIds, reset);
  }

  exportUsers(users: readonly PupilRecord[], service: ProductChoice): Promise<void> {
    return this.userExport.exportUsers(
      users,
      service,
      this.yeargroups.map((year) => year.name),
    );
  }

  saveClockSettings(hide: boolean): Observable<unknown> {
    return this.saveSetting('hideClock', hide);
  }

  saveScoringSettings(hide: boolean): Observable<unknown> {
    return this.saveSetting('hideScoring', hide);
  }

  saveNumpadDialogSetting(): Observable<unknown> {
    return this.saveSetting('isNumpadSet', true);
  }

  saveNotificationStatus(value: unknown): Observable<unknown> {
    return this.saveSetting('notification', value, false);
  }

  saveHeatmapTheme(themeId: string): Observable<unknown> {
    return this.saveSetting('heatmapTheme', themeId, false);
  }

  filterUsersByRole<T extends { role?: number | string }>(users: readonly T[], kind: 'students' | 'managers'): T[] {
    return users.filter((user) => (Number(user.role) === RoleId.Student) === (kind === 'students'));
  }

  changeYearGroup(users: readonly PupilRecord[], year: string): void {
    for (const user of users) user.user_yeargroup = year;
  }

  /** Turns the history of each user's first Studio games into a list. */
  processFirst10Studio<T extends { first10_studio?: GameHistory; first10?: StudioGameEntry[] }>(user: T): T {
    if (user.first10_studio) user.first10 = this.oldestFirst(user.first10_studio);
    return user;
  }

  setPinNumberToObj(pin: string | number | null | undefined): KeypadKey[] {
    return pinKeys(pin);
  }

  setPinsToNumbers(keys: readonly Pick<KeypadKey, 'num'>[]): string {
    return keys.map((key) => key.num).join('');
  }
}
