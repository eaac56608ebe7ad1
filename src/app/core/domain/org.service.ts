import { inject, Service } from '@angular/core';
import { BehaviorSubject, defer, map, type Observable, tap } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { DataService } from '#app/core/net/clients/data.service';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import type {
  ManagerRecord,
  NameDisplayFormat,
  StatsSettings,
  StatsSettingsChange,
  YesNo,
} from '#app/core/net/endpoints/school/org-records';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { WordedCallsService, type CallTexts } from '#app/core/net/endpoints/worded-calls.service';
import { roleList } from '#app/core/session/account/build-records';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { ConfirmationService } from './confirmation.service';
import { withBothNames } from './names/with-both-names';

type Row = Record<string, unknown>;

interface ManagerInvitation {
  email: string;
  role: string;
}

const holidaysKey = 'qlvo-school-holidays';
const defaultHolidaysKey = 'qlvo-default-school-holidays';
const addressFields = ['address1', 'address2', 'town', 'region', 'postcode', 'country', 'phone_number'] as const;

const nameOf = (manager: ManagerRecord) => `${manager.first_name} ${manager.last_name}`;

/**
 * Keys for the texts of a failed call. They follow one pattern: the title's key, and the same with "Error" for the
 * message.
 */
const failureTexts = (name: string): CallTexts => ({
  title: `serviceMessage.${name}`,
  error: `serviceMessage.${name}Error`,
});
const allTexts = (name: string): CallTexts => ({ ...failureTexts(name), success: `serviceMessage.${name}Success` });

/** Works on the organisation: its records, its managers, its calendar and its settings. */
@Service()
export class OrgService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly orgApi = inject(OrgApi);
  private readonly userApi = inject(UserApi);
  private readonly data = inject(DataService);
  private readonly calls = inject(WordedCallsService);
  private readonly confirmation = inject(ConfirmationService);

  /** Emits the organisation that the user has switched to. Nothing listens yet. */
  readonly changeOrg$ = new BehaviorSubject<OrgRecord | null>(null);

  /** Loads an organisation's public record; visitors may do so too. The user is told of nothing. */
  getOrgBasic(orgId: number): Observable<OrgRecord | undefined> {
    return this.data.post<{ org?: OrgRecord }>('read', { id: orgId }, 'org_basic').pipe(map((reply) => reply?.org));
  }

  /** Loads the staff, with one record for each person, and keeps them in the store. */
  getManagers$(orgId: number): Observable<ManagerRecord[]> {
    return this.calls
      .data2<{ managers?: ManagerRecord[] }>('read', { orgid: orgId }, 'managers_from_org', failureTexts('getManagers'))
      .pipe(
        map((reply) => this.addManagerRoles(reply?.managers ?? []).filter((manager) => manager !== null)),
        tap((managers) => (this.store.managers = managers)),
      );
  }

  /**
   * The server sends a row for each role of a manager. This gathers the roles in the manager's first row, and puts null
   * for the others.
   */
  addManagerRoles<T extends ManagerRecord>(rows: readonly T[]): ((T & { roles: Record<string, true> }) | null)[] {
    const kept = new Map<number, Record<string, true>>();
    return rows.map((row) => {
      const role = roleList.find((role) => role.id === Number(row.role_id))?.role;
      const known = kept.get(Number(row.id));
      const roles = known ?? {};
      if (role) roles[role] = true;
      if (known) return null;
      kept.set(Number(row.id), roles);
      return { ...withBothNames(row), roles };
    });
  }

  inviteManagers(invitations: ManagerInvitation[]): Observable<unknown> {
    const texts = allTexts('inviteManagers');
    const success = invitations.length > 1 ? texts.success : `${texts.success}SingleManager`;
    return this.calls.data2(
      'once',
      { managers: invitations, orgid: this.orgId, merrowin: this.store.isMerrowin },
      'managers_invite',
      { ...texts, success },
      { managersLength: invitations.length },
    );
  }

  /** Deletes a manager after asking the user. Gives false when the user does not agree. */
  async deleteManager(manager: ManagerRecord): Promise<boolean> {
    const params = { user: nameOf(manager) };
    const agreed = await this.confirmation.ask({
      title: { key: 'studentEdit.permanentlyDelete', params },
      message: { key: 'studentEdit.permanentlyDeleteMessageSingle', params },
      action: { key: 'studentEdit.permanentlyDeleteConfirm', params },
      redToolbar: true,
      warnAction: true,
    });
    if (!agreed) return false;
    if (this.store.isFamily) {
      await this.userApi.deleteTeacherFamily(manager.id, this.orgId);
      return true;
    }
    const call = this.calls.data2(
      'remove',
      { userid: manager.id, orgid: this.orgId },
      'manager_uninvite',
      allTexts('deleteManager'),
      {
        manager: nameOf(manager),
      },
    );
    await answerOf(call);
    return true;
  }

  /** Saves the organisation's address. `success` in the answer says whether the server has accepted it. */
  update(org: OrgRecord): Observable<{ success?: boolean }> {
    const orgdata = Object.fromEntries(addressFields.map((field) => [field, org[field]]));
    return this.calls.data2('set', { orgid: org.id, orgdata }, 'org_edit', allTexts('updateOrg'));
  }

  /** @param starts first days of the holidays as "DD-MM-YYYY"; `ends` holds their last days */
  saveSchoolHolidays(orgId: number, starts: string[], ends: string[]): Promise<unknown> {
    return answerOf(this.orgApi.setSchoolHolidays(orgId, starts, ends));
  }

  /**
   * Whether pupils have the old set tables: they do while the status is active, whatever its name says. An organisation
   * that can't switch between old and new never has the old ones.
   */
  async getNewSetTablesStatus(): Promise<{ active: boolean } | null> {
    const status = await this.orgApi.atmActiveStatus();
    if (!status) return null;
    if (status.active && !this.canSwitchSetTables) {
      await this.setNewSetTablesStatus(false);
      return { ...status, active: false };
    }
    this.noteSetTables(status.active);
    return status;
  }

  /** @param active true switches to the old set tables, false to the new ones */
  async setNewSetTablesStatus(active: boolean): Promise<void> {
    await this.orgApi.switchBackAtm(active);
    // Where the organisation can't switch, nothing was sent, so nothing has changed.
    if (!active || this.canSwitchSetTables) this.noteSetTables(active);
  }

  /** Whether all terms of the school year are over. */
  schoolTermEnded(): boolean {
    const now = DateFactory.new().unix();
    return (this.store.org?.termEndDates ?? []).every((end) => DateFactory.new(end, 'DD-MM-YYYY').unix() < now);
  }

  getStatsSettings(): Observable<StatsSettings> {
    return this.orgApi.statsSettings(this.orgId);
  }

  chartsToggle(showChart: YesNo): Observable<unknown> {
    return this.setStats({ showChart });
  }

  private get orgId(): number {
    return this.store.org?.id as number;
  }

  private get canSwitchSetTables(): boolean {
    return Boolean(this.store.featureToggles?.['tableSettings2']);
  }

  private noteSetTables(active: boolean): void {
    if (this.store.org) this.store.org = { ...this.store.org, atmSwitchBack: active };
    this.store.allowAtmMode = active;
  }

  private setStats(settings: StatsSettingsChange): Observable<unknown> {
    return this.orgApi.setStatsSettings(settings, this.orgId);
  }

  // No screen asks for what follows yet

  getSubscription(orgId: number): Observable<Row> {
    return this.data.post('read', { orgid: orgId }, 'subscription');
  }

  changeOrg(orgId: number): Observable<{ organisation?: OrgRecord }> {
    return this.calls
      .data2<{ organisation?: OrgRecord }>('set', { orgid: orgId }, 'org_change', allTexts('changeOrg'))
      .pipe(tap((reply) => this.changeOrg$.next(reply?.organisation ?? null)));
  }

  getOrg$(): Observable<OrgRecord | undefined> {
    return this.orgCall({ id: this.orgId }, 'org', 'getOrg');
  }

  searchOrgs(search: string): Observable<OrgRecord[]> {
    return this.orgsCall({ search }, 'org_search', 'searchOrgs');
  }

  searchEdubase(search: string): Observable<OrgRecord[]> {
    return this.orgsCall({ search }, 'org_edubase_search', 'searchEdubase');
  }

  getEdubaseOrg(orgId: number | string): Observable<OrgRecord | undefined> {
    return this.orgCall({ orgid: orgId }, 'org_edubase_get', 'getEdubaseOrg');
  }

  listOrgs(): Observable<OrgRecord[]> {
    return this.data
      .post<{ organisations?: OrgRecord[] }>('read', {}, 'orglist')
      .pipe(map((reply) => reply?.organisations ?? []));
  }

  findOrg<T extends { name?: string }>(orgs: readonly T[], name: string): T | undefined {
    return orgs.find((org) => org.name === name);
  }

  formatType(type: string): string {
    const types: Record<string, string> = { record_label: 'Record Label', production_company: 'Production Company' };
    return types[type] ?? type;
  }

  getStudents(orgId: number): Observable<Row> {
    return this.data.post('read', { orgid: orgId }, 'students');
  }

  getManagers(orgId: number): void {
    this.getManagers$(orgId).subscribe({ error: () => undefined });
  }

  setManagerRole$(manager: ManagerRecord, role: string): Observable<unknown> {
    return this.calls
      .data2('set', { userid: manager.id, orgid: this.orgId, role }, 'manager_set_role', allTexts('setManagerRole'), {
        manager: nameOf(manager),
        role: role.toLowerCase(),
      })
      .pipe(tap(() => this.getManagers(this.orgId)));
  }

  setManagerRole(manager: ManagerRecord, role: string): void {
    this.setManagerRole$(manager, role).subscribe({ error: () => undefined });
  }

  updateManager(manager: ManagerRecord): Observable<unknown> {
    return this.calls
      .data2('set', { orgid: this.orgId, user: manager }, 'user_edit', allTexts('updateManager'), {
        manager: nameOf(manager),
      })
      .pipe(tap(() => this.getManagers(this.orgId)));
  }

  getSchoolHolidays(): Promise<unknown> {
    return this.storage.getItem(holidaysKey);
  }

  getDefaultSchoolHolidays(): Promise<unknown> {
    return this.storage.getItem(defaultHolidaysKey);
  }

  saveDefaultSchoolHolidays(holidays: unknown): Promise<void> {
    return this.storage.setItem(defaultHolidaysKey, holidays);
  }

  setStatsNameView(chartShowNames: NameDisplayFormat): Observable<unknown> {
    return this.setNameView({ chartShowNames });
  }

  setGameResultsView(gameNameFormat: NameDisplayFormat): Observable<unknown> {
    return this.setNameView({ gameNameFormat });
  }

  schoolLeaderboardToggle(schoolLeaderboard: unknown): Observable<unknown> {
    return this.setStats({ schoolLeaderboard });
  }

  schoolLeaderboardShowTo(schoolLeaderboardShowTo: unknown): Observable<unknown> {
    return this.setStats({ schoolLeaderboardShowTo });
  }

  getCogwickSettings(): Observable<Row> {
    return this.orgApi.getCogwickSettings(this.orgId);
  }

  cogwickLeaderboardsToggle(showCogwickLeaderboards: unknown): Observable<unknown> {
    return this.orgApi.setCogwickSettings({ showCogwickLeaderboards }, this.orgId);
  }

  /** Saves the name format for one place. A combined format for all places would override it, so that goes. */
  private setNameView(settings: StatsSettingsChange): Observable<unknown> {
    return defer(() => {
      const { org } = this.store;
      if (!org?.chart_settings?.nameDisplayFormat) return this.setStats(settings);
      this.store.org = { ...org, chart_settings: { ...org.chart_settings, nameDisplayFormat: null } };
      return this.setStats({ ...settings, nameDisplayFormat: null });
    });
  }

  private orgCall(body: Row, func: string, texts: string): Observable<OrgRecord | undefined> {
    return this.calls
      .data2<{ org?: OrgRecord }>('read', body, func, failureTexts(texts))
      .pipe(map((reply) => reply?.org));
  }

  private orgsCall(body: Row, func: string, texts: string): Observable<OrgRecord[]> {
    return this.calls
      .data2<{ orgs?: OrgRecord[] }>('read', body, func, failureTexts(texts))
      .pipe(map((reply) => reply?.orgs ?? []));
  }
}
