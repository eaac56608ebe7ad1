/*
 * Sends requests about one user through three clients: `DvApi`, which can take a `legacy`
 * description of the same call beside the newer path, `QlvoApi` for calls named by namespace and
 * function, and `NestService`. The organisation comes from the store or from the caller, depending
 * on the method. Some methods also keep local state in step: pupil details go into the store,
 * while tables and settings go into the summary cache. The first argument of a write tells the
 * client its effect: `set`, `once` or `remove`, often chosen by whether the record already has an
 * id.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { decoratePupil, type PupilRecord } from '#app/core/domain/users/pupil-record';
import { answerOf, answerOrNull, isUnreachable } from '#app/core/net/clients/answer-of';
import { DvApi, type DvCall } from '#app/core/net/clients/dv.api';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AppStore } from '#app/core/state/app.store';
import type { UserSettings } from '#app/core/state/user-settings';
import { Play2Store } from '#app/core/storage/play2.store';
import { PlayDataCache } from '#app/core/net/endpoints/play-data-cache';
import type { ProfileAssignmentRequest } from './profile-records';
import type { SwitchUserPair, SwitchUserRecord } from './switch-user-record';
import { WordedCallsService, type CallTexts } from '#app/core/net/endpoints/worded-calls.service';

type Row = Record<string, unknown>;
/** A user, as forms send it. */
type UserForm = Row & { id?: number | null; first_name?: string; last_name?: string; name?: string };
/**
 * The values are sent to the server as they are, and `parentLettersPdf2` also uses them as keys
 * for its file names.
 */
export type ProductChoice = 'qlvo' | 'cogwick' | 'both';

/**
 * Endpoints about a single user. A write that fails rejects. A read gives null where there is no answer, as without a
 * connection, and otherwise rejects when it fails.
 */
@Service()
export class UserApi {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly dvApi = inject(DvApi);
  private readonly nest = inject(NestService);
  private readonly calls = inject(WordedCallsService);
  private readonly summaryCache = inject(SummaryCache);
  private readonly playData = inject(PlayDataCache);
  private readonly play2Store = inject(Play2Store);
  private readonly translate = inject(TranslateService);
  /**
   * Holds the answer of `formData` for as long as this service lives; null means that nothing has
   * been loaded.
   */
  private formDataReply: unknown = null;

  async studentDetail(userId: number): Promise<PupilRecord | null> {
    // Describes the same request for the legacy API, where the user id goes in the payload and not
    // in the path.
    const legacy = { namespace: 'User', func: 'studentDetail', payload: { userId } };
    const path = `school/${this.orgId}/pupil/${userId}`;
    const reply = await this.dvApi.call<PupilRecord | null>('read', 'GET', path, { legacy });
    // Without an answer the store keeps whatever it had for this pupil.
    if (!reply) return null;
    const pupil = decoratePupil(reply);
    // Builds a new object instead of changing the old one. Other pupils stay in it, and an earlier
    // entry with the same id is replaced.
    this.store.usersFull = { ...this.store.usersFull, [userId]: pupil };
    return pupil;
  }

  /** Saves a pupil. The caller tells the user of a failure: the pupil may have been saved, and only the answer lost. */
  editStudent(user: UserForm): Promise<unknown> {
    // An id decides both path and effect: a user with id 12 goes to `pupil/edit` as `set`, one
    // without an id to `pupil/add` as `once`. Null and 0 count as no id.
    const path = `school/${this.orgId}/pupil/${user.id ? 'edit' : 'add'}`;
    const legacy = { namespace: 'User', func: 'editStudent', payload: { user, orgId: this.orgId } };
    // Only the success text is passed on, because reporting a failure is left to the caller.
    return this.dvApi.call(user.id ? 'set' : 'once', 'POST', path, {
      body: user,
      legacy,
      success: pupilTexts(user).success,
    });
  }

  /** Sets a pupil's times tables. Without a connection it gives the settings that this device knows instead. */
  async setTables(tables: number[], userId: number): Promise<unknown> {
    try {
      // The `await` is needed: without it a rejection would pass by the `catch` below, and the
      // fallback would not be used.
      return await this.sendTables(tables, userId);
    } catch (failure) {
      // A refusal by the server must reach the caller, or it would look as if the tables were
      // merely waiting for a connection.
      if (!isUnreachable(failure)) throw failure;
      return this.play2Store.userGigSettings;
    }
  }

  /** Sets a pupil's times tables. Unlike `setTables`, it rejects without a connection. */
  async sendTables(tables: number[], userId: number): Promise<unknown> {
    // Runs before the request, so the play data is invalidated even when the call then fails.
    this.playData.invalidate();
    // Rejects on a failure and also on an empty stream, so the two local updates below happen only
    // after an answer.
    const reply = await answerOf(this.qlvoApi.post('set', { tables, userId }, 'User', 'setTables'));
    await this.summaryCache.updateActiveTables(Number(userId), tables);
    // Follows the summary cache, so that a failure there leaves these stored tables as they were.
    this.play2Store.setUserActiveTables(tables, userId);
    return reply;
  }

  /** Invites a parent. If that fails, the user reads the server's own reason. */
  inviteParent(user: UserForm, orgId: number): Promise<unknown> {
    const legacy = { namespace: 'User', func: 'inviteParent', payload: { user, orgId } };
    // The path uses the organisation given by the caller, not the one in the store.
    return this.dvApi.call('once', 'POST', `school/${orgId}/teacher/invite`, { body: { user }, legacy, failure: true });
  }

  editTeacher(user: UserForm, orgId: number): Promise<unknown> {
    // The spread at the end adds both the `success` and the `failure` text, with the user's name
    // filled in.
    return this.dvApi.call(user.id ? 'set' : 'once', 'POST', `school/${orgId}/teacher`, {
      body: user,
      legacy: { namespace: 'Teacher', func: 'edit', payload: { user, orgId } },
      ...textsAbout(user, 'serviceMessage.editTeacher', 'serviceMessage.teacherNotUpdated'),
    });
  }

  /** Loads the rows of the export of users. */
  usersDataCsv(userIds: number[], service: ProductChoice): Promise<Row[] | null> {
    // Gives null where no answer comes, so a caller must tell that apart from an empty list of
    // rows.
    return this.legacy('read', 'usersDataCsv2', { userIds, service });
  }

  editSetting(userId: number, setting: unknown): Promise<unknown> {
    return this.qlvoApi.call('set', 'User', 'editSetting', { userId, setting });
  }

  exists<T = unknown>(email: string): Promise<T> {
    // Goes through `answerOf`, not `answerOrNull`: an empty stream rejects, and so can't be taken
    // for a statement about the address.
    return answerOf(this.qlvoApi.dvPugsGet<T>('userexists', { email }));
  }

  existsFull<T = unknown>(email: string): Promise<T> {
    return answerOf(this.qlvoApi.dvPugsGet<T>('userexistsFull', { email }));
  }

  changeBand(bandId: number, studentIds: number[]): Promise<unknown> {
    return this.qlvoApi.call('set', 'User', 'changeBand', { bandId, studentIds });
  }

  /**
   * Loads all usernames of an organisation. It rejects when it fails: without the list, a new user could get a name
   * that is taken.
   */
  getUsernames(orgId: number): Promise<string[]> {
    // Deliberately takes no fallback: callers must not treat a failure as an empty list.
    return this.dvApi.call('read', 'GET', `org/${orgId}/userNames`);
  }

  /**
   * Makes the service send an e-mail for a forgotten password. The user is only told of a success.
   * @param silent makes the user API send it even where the legacy API still does so otherwise
   */
  async forgottenPw(body: { email: string; isCogwick?: boolean }, silent = false): Promise<void> {
    const path = 'auth/forgottenPassword';
    const sentText = 'serviceMessage.emailSent';
    // All three conditions must hold for the `DvApi` route. With the old API in use, `isCogwick`
    // missing and `silent` false, the request goes there; if `isCogwick` or `silent` is true, it
    // goes through `NestService`.
    if (this.dvApi.useOldApi() && !body.isCogwick && !silent) {
      const legacy = { namespace: 'Auth', func: 'forgottenPw', payload: body };
      // Both routes get the same translation key, but `DvApi` expects it wrapped in an object,
      // whereas `NestService` takes the plain key. The option `silent: true` on the second route
      // is set in any case; the parameter of that name only picks the route.
      await this.dvApi.call('once', 'POST', path, { body, legacy, success: { key: sentText } });
    } else await this.nest.post('once', path, body, undefined, { successMsg: sentText, silent: true });
  }

  setProfile(assignment: ProfileAssignmentRequest): Promise<void> {
    // An assignment with an id is changed in place, so it is a `set`. Without one the server makes
    // new assignments, hence `once`.
    return this.dvApi.call(assignment.id ? 'set' : 'once', 'POST', 'profile/assign', { body: assignment });
  }

  editStudentFamily(userId: number, orgId: number, user: unknown): Promise<unknown> {
    return this.dvApi.call('set', 'PUT', `family2/${orgId}/student/${userId}`, { body: user });
  }

  editTeacherFamily(userId: number, orgId: number, user: unknown): Promise<unknown> {
    return this.dvApi.call('set', 'PUT', `family2/${orgId}/teacher/${userId}`, { body: user });
  }

  /** @param _userId is not sent: a new learner has no id */
  addStudentFamily(_userId: unknown, orgId: number, user: unknown): Promise<unknown> {
    // There is no id in the path, and the call is marked `once`, as repeating it could add a
    // second learner.
    return this.dvApi.call('once', 'POST', `family2/${orgId}/student`, { body: user });
  }

  deleteStudentFamily(userId: number, orgId: number): Promise<void> {
    return this.dvApi.call('remove', 'DELETE', `family2/${orgId}/student/${userId}`);
  }

  deleteTeacherFamily(userId: number, orgId: number): Promise<void> {
    return this.dvApi.call('remove', 'DELETE', `family2/${orgId}/teacher/${userId}`);
  }

  /**
   * Saves settings of the signed-in user.
   * @param viaNest sends them through `NestService`. The two texts are then translation keys
   */
  async saveSettings(
    settings: Partial<UserSettings>,
    errorText: string | null = null,
    successText: string | null = null,
    viaNest = false,
  ): Promise<unknown> {
    // The cached summary changes before the request is sent, on both routes below. It keeps the
    // new settings when the request fails.
    await this.summaryCache.updateUserSettings(Number(this.store.user?.id), settings);
    if (!viaNest) {
      // This route hands on null where the caller gave no text.
      return this.dvApi.call('set', 'POST', 'user/saveSettings', {
        body: settings,
        failure: errorText,
        success: successText,
      });
    }
    // The parameters use null for "no text", while these options use undefined, so null is
    // converted.
    const options = { successMsg: successText ?? undefined, errorMsg: errorText ?? undefined };
    return this.nest.post('set', 'user/saveSettings', settings, undefined, options);
  }

  /** Saves settings without telling the user anything. Rejects when that fails. */
  async saveSettingsQuietly(settings: Partial<UserSettings>): Promise<unknown> {
    // As in `saveSettings`, the cache comes first and isn't turned back if the request fails.
    await this.summaryCache.updateUserSettings(Number(this.store.user?.id), settings);
    return this.nest.post('set', 'user/saveSettings', settings, undefined, { silent: true });
  }

  saveSettingsForUser(userId: number, settings: Partial<UserSettings>): Promise<unknown> {
    // Leaves the summary cache alone, unlike the methods that save for the signed-in user.
    return this.nest.post('set', `user/saveSettingsForUser/${userId}`, settings);
  }

  getSwitchUserInfo(id1: number, id2: number): Promise<SwitchUserPair> {
    // Keep the records whole: `switchUsers` sends back exactly what it is given, including fields
    // that the type doesn't list.
    return this.nest.get(`user/switch/${id1}/${id2}/info`);
  }

  /** Writes the given details into both accounts. */
  switchUsers(id1: number, id2: number, user1: SwitchUserRecord, user2: SwitchUserRecord): Promise<void> {
    return this.nest.post('set', `user/switch/${id1}/${id2}`, { user1, user2 }, undefined, { silent: true });
  }

  gameLog<T = unknown>(query: object): Promise<T> {
    // A POST only because the query travels in the body; the effect is still `read`.
    return this.nest.post('read', 'user/gameLog', query);
  }

  updateUserGender(userId: number, gender: string): Promise<unknown> {
    return this.nest.post('set', `user/updateGender/${userId}`, { gender }, undefined, { silent: true });
  }

  deleteUsers(userIds: number[]): Promise<unknown> {
    return this.nest.post('remove', 'user/deleteUsers', { userIds });
  }

  savePromoSettings(settings: Row): Promise<unknown> {
    return this.nest.post('set', 'user/savePromoSettings', settings);
  }

  private get orgId(): number | undefined {
    // Read anew at each use, so a change of organisation counts from the next call. Methods that
    // put it in a path need an organisation in the store, or the path would contain the word
    // "undefined".
    return this.store.org?.id;
  }

  /**
   * Sends a call to the `User` namespace. With `texts` it goes through `WordedCallsService`,
   * otherwise straight through `QlvoApi`; `answerOrNull` then turns a missing answer into null.
   * `T` is the caller's claim about the answer and isn't checked here.
   */
  private legacy<T>(effect: Effect, func: string, body: object, texts?: CallTexts): Promise<T | null> {
    const call = texts
      ? this.calls.post<T | null>(effect, body, 'User', func, texts)
      : this.qlvoApi.post<T | null>(effect, body, 'User', func);
    return answerOrNull(call);
  }

  // No screen asks for what follows yet

  /** Loads the choices that the forms offer. Once they have come, they are kept. */
  async formData<T = unknown>(): Promise<T | null> {
    // Null isn't kept, so the next call asks again. Calls made before the first answer has come
    // each send their own request.
    this.formDataReply ??= await this.dvApi.get('user/formData', {}, 'User', 'formData', {});
    return this.formDataReply as T | null;
  }

  updateUser(user: UserForm, orgId: number): Promise<unknown> {
    return this.qlvoApi.call('set', 'User', 'updateUser', { user, orgId });
  }

  private get prefix(): string {
    return this.store.isMerrowin ? 'MRW' : 'QLVO';
  }

  private file(func: string, body: object, name: string, type = 'application/pdf'): Promise<Blob> {
    // Uses `answerOf`, so a missing file rejects and callers needn't check for null.
    return answerOf(this.qlvoApi.getFile(body, 'User', func, type, name));
  }

  /** Saves a learner of a family. The user is told how that went. */
  editStudent2(user: UserForm): Promise<unknown> {
    // Only the edit has a suffix here: id 12 gives `student/edit`, a new learner plain `student`.
    // `editStudent` has a suffix for both cases.
    const path = `family/${this.orgId}/student${user.id ? '/edit' : ''}`;
    return this.dvApi.call(user.id ? 'set' : 'once', 'POST', path, { body: user, ...pupilTexts(user) });
  }

  props(userId: number): Promise<number[] | null> {
    return this.legacy('read', 'props', { userId });
  }

  passwordReset(userId: number, orgId: number): Promise<unknown> {
    return this.qlvoApi.call('once', 'User', 'passwordReset', { userId, orgId });
  }

  authInfo(userId: number): Promise<unknown> {
    return this.legacy('read', 'authInfo', { userId });
  }

  bestStatusCert(userId: number, colour: string, nameType = 'real'): Promise<Blob> {
    return this.file('bestStatusCert', { userId, colour, nameType }, 'certificate.pdf');
  }

  parentLettersPdf2(
    users: readonly { id: number }[],
    service: ProductChoice,
    outputFormat: string,
    passwordType: string,
  ): Promise<void> {
    // File names by product. The prefix depends on the edition in the store, so `qlvo` gives
    // either `QLVO_Parent_Letters` or `MRW_Parent_Letters`.
    const names = {
      both: `${this.prefix}_Cogwick_parent_letters`,
      qlvo: `${this.prefix}_Parent_Letters`,
      cogwick: 'Cogwick_parent_letters',
    };
    // Serves as both the file ending and the second half of the media type. With `single` and
    // `cogwick` the file is `Cogwick_parent_letters.pdf` of type `application/pdf`; any other
    // format gives a `zip`.
    const type = outputFormat === 'single' ? 'pdf' : 'zip';
    // Reduces the users to their ids, so no other details of them are sent.
    const body = { userIds: users.map((user) => user.id), service, passwordType, outputFormat };
    return this.nest.downloadFilePost('user/parentLetters', `${names[service]}.${type}`, `application/${type}`, body);
  }

  userAvatars(users: readonly { id: number }[]): Promise<Blob> {
    return this.file('userAvatars', { userIds: users.map((user) => user.id) }, `${this.prefix} User Avatars.pdf`);
  }

  printHeatmap(user: UserForm, type: string): Promise<Blob> {
    const name = `${this.prefix} Heatmap - ${user.first_name} ${user.last_name}.jpg`;
    return this.file('printHeatmap', { userId: user.id, type }, name, 'image/jpeg');
  }

  deleteAccount(userId: number): Promise<unknown> {
    return this.qlvoApi.call('remove', 'User', 'deleteAccount', { userId });
  }

  recalcBaselineScore(userId: number): Promise<unknown> {
    // Marked `once`, not `set`: the call carries no value to be set, only the order to calculate
    // again.
    return this.qlvoApi.call('once', 'User', 'recalcBaselineScore', { userId });
  }

  editGender(user: UserForm, orgId: number): Promise<unknown> {
    // Sends the whole user to the function that `editStudent` names for the legacy API, but with
    // texts that speak of the gender alone.
    return this.legacy(
      'set',
      'editStudent',
      { user, orgId },
      {
        success: 'serviceMessage.editGender',
        title: 'serviceMessage.editGenderError',
        error: 'serviceMessage.editGenderErrorMessage',
      },
    );
  }

  emailSubscriptions(userId: number): Promise<unknown> {
    return this.legacy('read', 'emailSubscriptions', { userId });
  }

  currentLocale(): string {
    // `||` also skips an empty language code, then takes the configured default.
    return this.translate.getCurrentLang() || this.appInfo.config.i18n.default.code;
  }

  aggregatedGameLog<T = unknown>(query: object): Promise<T> {
    return this.nest.post('read', 'user/aggregatedGameLog', query);
  }
}

/**
 * Picks the texts by the same test on `id` that `editStudent` and `editStudent2` use for the
 * effect, so that an added pupil isn't reported as edited.
 */
function pupilTexts(user: UserForm): DvCall {
  return user.id
    ? textsAbout(user, 'serviceMessage.pupilEditSuccess', 'serviceMessage.pupilEditError')
    : textsAbout(user, 'serviceMessage.pupilAddedSuccess', 'serviceMessage.pupilAddedError');
}

function textsAbout(user: UserForm, success: string, failure: string): DvCall {
  // Joins the parts of the name that exist: "Ann" and "Lee" give "Ann Lee", "Ann" alone gives
  // "Ann" without a trailing space. If both are missing, the join is an empty string, and `||`
  // falls back to `name`.
  const params = { user: [user.first_name, user.last_name].filter(Boolean).join(' ') || user.name };
  return { success: { key: success, params }, failure: { key: failure, params } };
}
