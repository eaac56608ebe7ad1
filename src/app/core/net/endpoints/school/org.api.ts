/*
 * Offers the app's calls for reading and changing an organisation: its calendar, settings, avatar
 * purchases, exports, curfews and daily limits. Many methods hand their body to the private
 * `post`, which sends it through QlvoApi under one namespace; the calendar setters go through
 * `setCalendar` instead, so that success and failure can each have a wording. Others call
 * NestService or DvApi directly, which is why some methods return observables and others promises.
 * The class keeps no data of its own. Callers usually pass the organisation's id, but a few
 * methods take it from the store and therefore act on the organisation held there.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { catchError, from, type Observable, tap } from 'rxjs';
import type { Wording } from '#app/core/display/wording';
import { answerOrNull } from '#app/core/net/clients/answer-of';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi, type ExportReply } from '#app/core/net/clients/qlvo.api';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import type {
  AvatarPurchaseFilter,
  AvatarPurchasePage,
  CurfewSettings,
  DailyLimitSettings,
  OrgFilter,
  OrgSearchQuery,
  SchoolCalendar,
  SchoolHours,
  SchoolUnderTrust,
  StatsSettings,
  StatsSettingsChange,
  TrustSchoolAccess,
} from './org-records';
import { WordedCallsService, type CallTexts } from '#app/core/net/endpoints/worded-calls.service';

type Row = Record<string, unknown>;
/**
 * The union with `string` accepts any text, so the two literals only document known values and a
 * misspelt slug still compiles.
 */
type ProductSlug = 'qlvo' | 'cogwick' | string;

const namespace = 'Org';

/**
 * Translation keys for the calendar setters: `success` is for a call that worked, `title` and
 * `error` for one that failed.
 */
const hoursTexts: CallTexts = {
  success: 'serviceMessage.setSchoolHours',
  title: 'serviceMessage.setSchoolHoursError',
  error: 'serviceMessage.setSchoolHoursErrorMessage',
};
const termsTexts: CallTexts = {
  success: 'serviceMessage.setSchoolTerms',
  title: 'serviceMessage.setSchoolTermsError',
  error: 'serviceMessage.setSchoolTermsErrorMessage',
};
const timezoneTexts: CallTexts = {
  success: 'serviceMessage.setSchoolTimezone',
  title: 'serviceMessage.setSchoolTimezoneError',
  error: 'serviceMessage.setSchoolTimezoneErrorMessage',
};
/**
 * Shared by the setters of statistics and Cogwick settings, which confirm with the same message.
 */
const settingSaved = { key: 'serviceMessage.settingSaved' };

/** The endpoints about organisations. Dates of terms and holidays are "DD-MM-YYYY". */
@Service()
export class OrgApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly dvApi = inject(DvApi);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly calls = inject(WordedCallsService);
  private readonly translate = inject(TranslateService);

  /**
   * Reads through the same server function, `school_hours`, that `setCalendar` writes to; the
   * effect and the body tell the two apart.
   */
  schoolHours(orgId: number): Observable<SchoolCalendar> {
    return this.post('read', 'school_hours', { orgId });
  }

  setSchoolTerms(orgId: number, starts: string[], ends: string[]): Observable<SchoolCalendar> {
    return this.setCalendar({ orgId, term_dates: starts, term_end_dates: ends }, termsTexts);
  }

  setSchoolHolidays(orgId: number, starts: string[], ends: string[]): Observable<SchoolCalendar> {
    // The page tells of a failure itself.
    return this.setCalendar({ orgId, holidayDates: starts, holidayDatesEnd: ends }, { success: termsTexts.success });
  }

  /**
   * Sends a location under `tzLocation`, whereas `setSchoolTimezone` sends `timezone`. Both use
   * the same messages.
   */
  setSchoolTimezoneLocation(orgId: number, tzLocation: string): Observable<SchoolCalendar> {
    return this.setCalendar({ tzLocation, orgId }, timezoneTexts);
  }

  /**
   * Picks out five fields, so anything else on the query object is not sent. The promise is made
   * when the method is called, not on subscription: subscribing again gives the same answer and
   * doesn't search anew.
   */
  search({ search, orgtype, schooltype, activeonly, limit }: OrgSearchQuery): Observable<OrgRecord[] | null> {
    return from(this.dvApi.get<OrgRecord[]>('orgs/search', { search, orgtype, schooltype, activeonly, limit }));
  }

  /** Searches the register of schools of a country. */
  orgCountrySearch(query: OrgSearchQuery & { country: string }): Observable<OrgRecord[] | null> {
    // The country becomes part of the path, so it is sanitised first. The spread below still sends
    // it, as it was given, among the query's fields.
    const country = this.nest.sanitizeUrlSegment(query.country);
    return from(this.dvApi.get<OrgRecord[]>(`orgs/search/school/${country}`, { ...query }));
  }

  orgCountryDetail(urn: string | number, did?: string | number | null): Observable<OrgRecord | null> {
    return this.qlvoApi.dvPugsGet('org/countryDetail', { urn, did });
  }

  details(orgId: number): Observable<OrgRecord> {
    return this.post('read', 'details', { orgId });
  }

  statsSettings(orgId: number): Observable<StatsSettings> {
    // Asks the Nest endpoint first and turns to the older `post` call on any failure, whatever the
    // reason. The subscriber sees an error only if the second call fails too, and then it is that
    // call's error.
    return from(this.nest.get<StatsSettings>(`org/${orgId}/statsSettings`)).pipe(
      catchError(() => this.post<StatsSettings>('read', 'statsSettings', { orgId })),
    );
  }

  setStatsSettings(settings: StatsSettingsChange, orgId: number): Observable<unknown> {
    return this.post('set', 'setStatsSettings', { settings, orgId }, settingSaved);
  }

  getCogwickSettings(orgId: number): Observable<Row> {
    return this.post('read', 'cogwickSettings', { orgId });
  }

  setCogwickSettings(settings: { showCogwickLeaderboards: unknown }, orgId: number): Observable<unknown> {
    return this.post('set', 'setCogwickSettings', { settings, orgId }, settingSaved);
  }

  requestLoginDetails(request: Row): Observable<unknown> {
    return this.post('once', 'requestLoginDetails', request);
  }

  gigConfig(orgId: number): Observable<Row> {
    return this.post('read', 'gigConfig', { orgId });
  }

  /**
   * Loads what pupils have bought in the avatar shop.
   * @param page counted from 0, or "all"
   * @param filter `start` and `end` are in unix seconds
   */
  getAvatarPurchases(
    orgId: number,
    page: number | 'all',
    sort?: string,
    dir?: string,
    { bandIds, start, end, firstName, lastName, yeargroup }: AvatarPurchaseFilter = {},
  ): Observable<AvatarPurchasePage> {
    // Callers count pages from 0 but the request counts from 1, so page 0 goes out as 1 and page 4
    // as 5. "all" must skip the addition, which would otherwise make the text "all1".
    const query = { orgId, page: page === 'all' ? page : page + 1, sort, dir, bandIds, start, end, yeargroup };
    const all = Object.entries({ ...query, first_name: firstName, last_name: lastName });
    // Drops what is undefined, null, false or empty text, so that unset filters don't reach the
    // service. Zero is kept on purpose, since `start: 0` is a valid time. An empty `bandIds` list
    // is truthy and is therefore sent.
    return this.post('read', 'avatarPurchases', Object.fromEntries(all.filter(([, value]) => value || value === 0)));
  }

  /** Loads the filter that the organisation has set. Rejects when it fails. */
  getFilter(): Promise<OrgFilter> {
    return this.dvApi.call('read', 'GET', 'org/filter');
  }

  /**
   * Switches pupils to the old set tables (true) or the new ones. An organisation without the feature toggle for the
   * new ones can't switch back to the old, so nothing is sent.
   */
  switchBackAtm(activated: boolean): Promise<unknown> {
    // Resolves to true without a request, so a caller can't tell this case from a call that was
    // made. Switching to the new tables (`activated` false) never stops here.
    if (activated && !this.store.featureToggles?.['tableSettings2']) return Promise.resolve(true);
    const success = { key: activated ? 'serviceMessage.setTablesOld' : 'serviceMessage.setTablesNew' };
    return answerOrNull(this.post('set', 'switchBackAtm', { activated, orgId: this.orgId }, success));
  }

  atmActiveStatus(): Promise<{ active: boolean } | null> {
    return answerOrNull(this.post<{ active: boolean }>('read', 'atmActiveStatus', { orgId: this.orgId }));
  }

  /** Loads the trusts and schools that the signed-in teacher can reach. */
  getTrustsAndSchools(): Promise<TrustSchoolAccess[]> {
    return this.nest.get('org/trustsAndSchools');
  }

  getSchoolsUnderTrust(orgId: number): Promise<SchoolUnderTrust[]> {
    return this.nest.get(`org/${orgId}/schoolsUnderTrust`);
  }

  getTeleportationSetting(orgId: number): Promise<{ disabled: boolean }> {
    return this.nest.get(`org/${orgId}/teleportation`);
  }

  /**
   * Read afresh at each call, so it follows a change of organisation in the store. It is undefined
   * while the store has none.
   */
  private get orgId(): number | undefined {
    return this.store.org?.id;
  }

  /**
   * Puts the arguments in the order that QlvoApi expects and adds the namespace. Without a
   * `success` wording it passes null, as the reading methods do.
   */
  private post<T>(effect: Effect, func: string, body: unknown, success: Wording | null = null): Observable<T> {
    return this.qlvoApi.post<T>(effect, body, namespace, func, null, success);
  }

  /**
   * The body may hold just a part of the calendar: each setter sends only the fields that it is
   * about. The type of `texts` lets a caller leave out the failure wording, as `setSchoolHolidays`
   * does.
   */
  private setCalendar(body: SchoolCalendar & { orgId: number }, texts: CallTexts): Observable<SchoolCalendar> {
    return this.calls.post('set', body, namespace, 'school_hours', texts);
  }

  // No screen asks for what follows yet

  billingDetails(orgId: number): Observable<Row> {
    return this.post('read', 'billingDetails', { orgId });
  }

  setSchoolHours(orgId: number, hours: SchoolHours, startDay: number | string): Observable<SchoolCalendar> {
    return this.setCalendar({ school_hours: hours, start_day: startDay, orgId }, hoursTexts);
  }

  /**
   * Sends terms and holidays in one request, under the same field names as the two separate
   * setters. The user reads the wording for terms, also about the holidays.
   */
  setSchoolTermsAndHolidays(
    orgId: number,
    termStarts: string[],
    termEnds: string[],
    holidayStarts: string[],
    holidayEnds: string[],
    termNames?: string[] | null,
  ): Observable<SchoolCalendar> {
    const terms = { term_dates: termStarts, term_end_dates: termEnds };
    const holidays = { holidayDates: holidayStarts, holidayDatesEnd: holidayEnds };
    // `term_names` is left out altogether when it is null or undefined. An empty list is truthy,
    // so it is sent as an empty list.
    return this.setCalendar(
      { orgId, ...terms, ...holidays, ...(termNames ? { term_names: termNames } : {}) },
      termsTexts,
    );
  }

  setSchoolTimezone(orgId: number, timezone: string): Observable<SchoolCalendar> {
    return this.setCalendar({ timezone, orgId }, timezoneTexts);
  }

  /** Searches the national register of schools. */
  searchEdubase(query: Row): Observable<OrgRecord[]> {
    return this.qlvoApi.dvPugsGet('edubase', query);
  }

  edubaseDetail(urn: string | number): Observable<OrgRecord> {
    return this.qlvoApi.dvPugsGet('edubase-detail', { urn });
  }

  chiefBandManagers(orgIds: number[]): Observable<Row[]> {
    return this.post('read', 'chiefBandManagers', { orgIds });
  }

  deleteOrg(orgId: number): Observable<unknown> {
    return this.post('remove', 'deleteOrg', { orgId });
  }

  getFluencySettings(orgId: number): Observable<Row> {
    return this.post('read', 'getFluencySettings', { orgId });
  }

  setFluencySetting(orgId: number, bandId: number | null, passRate: number): Observable<unknown> {
    // The wording is a finished English sentence here, not a translation key as in the other
    // setters.
    return this.post('set', 'setFluencySetting', { orgId, bandId, passRate }, 'Table pass speed has been updated');
  }

  /** Waits until the server has made the export of all the organisation's data, and then saves the file. */
  orgcsv(orgId: number): Observable<ExportReply> {
    return this.qlvoApi.delayedFileDownload({ orgId }, namespace, 'orgcsv').pipe(
      tap((reply) => {
        // Replies come in while the export is being made, and anything below 100, or an empty
        // reply, only passes through to the subscriber.
        if (reply?.progress !== 100) return;
        // Fetching the file is a subscription of its own. The outer observable neither waits for
        // it nor reports its failure, which goes to the console, and unsubscribing from the outer
        // one doesn't stop it.
        this.orgcsvFile(orgId).subscribe({ error: (reason) => console.warn('The export was not fetched', reason) });
      }),
    );
  }

  /**
   * Calls the same server function as `orgcsv`; `download: 1` is what sets this request for the
   * file apart. The last argument is the file's name.
   */
  orgcsvFile(orgId: number): Observable<unknown> {
    return this.qlvoApi.getFile({ orgId, download: 1 }, namespace, 'orgcsv', 'text/csv', 'QLVO_all_data.csv');
  }

  /**
   * Takes no organisation id. Without an argument the path ends in 7.
   */
  outdatedPlayers(days = 7): Promise<Row[] | null> {
    return this.dvApi.get(`org/outdatedPlayers/${days}`);
  }

  /** @param timeOnly whether only the times have changed; the message to the user then says so */
  setCurfewSettings(
    orgId: number,
    service: ProductSlug,
    settings: CurfewSettings,
    timeOnly = false,
  ): Observable<unknown> {
    const success = timeOnly ? 'manageOrg.curfewTimeHasBeenUpdated' : 'manageOrg.curfewSettingsHasBeenSaved';
    // Translated before the call, so the message keeps the language that was active when the
    // settings were sent.
    return this.post('set', 'curfewSettings', { orgId, service, settings }, this.translate.instant(success));
  }

  getCurfewSettings(orgId: number, service: ProductSlug): Observable<CurfewSettings> {
    return this.post('read', 'curfewSettings', { orgId, service });
  }

  getCurfewHistory(orgId: number, service: ProductSlug): Observable<Row[]> {
    return this.post('read', 'curfewHistory', { orgId, service });
  }

  getDailyLimitSettings(orgId: number, service: ProductSlug): Promise<DailyLimitSettings> {
    return this.nest.get(`org/${orgId}/daily-limit`, { service });
  }

  getDailyLimitHistory(orgId: number, service: ProductSlug): Promise<Row[]> {
    return this.nest.get(`org/${orgId}/daily-limit/history`, { service });
  }

  setDailyLimitSettings(orgId: number, service: ProductSlug, settings: DailyLimitSettings): Promise<unknown> {
    const successMsg = 'manageOrg.dailyLimitSettingsSaved';
    // `service` comes after the spread, so it wins over a field of that name in the settings. The
    // message is passed as a key, unlike the curfew's, which is translated first.
    return this.nest.post('set', `org/${orgId}/daily-limit`, { ...settings, service }, undefined, { successMsg });
  }

  /**
   * Belongs to no organisation, hence the empty body.
   */
  defaultAtmPassRate(): Observable<number> {
    return this.post('read', 'defaultAtmPassRate', {});
  }

  /**
   * Acts on the store's organisation, as `getSetting` does; the neighbouring setters take an id
   * instead.
   */
  changeSetting(setting: Row): Promise<unknown> {
    return this.nest.post('set', `org/${this.orgId}/changeSetting`, setting);
  }

  getSetting<T = unknown>(key: string): Promise<T> {
    return this.nest.get(`org/${this.orgId}/setting/${key}`);
  }

  /**
   * The flag is a negative one: true turns teleportation off.
   */
  setTeleportationSetting(orgId: number, disabled: boolean): Promise<unknown> {
    return this.nest.post('set', `org/${orgId}/teleportation`, { disabled });
  }
}
