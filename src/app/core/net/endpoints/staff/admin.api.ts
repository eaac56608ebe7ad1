import { inject, Service } from '@angular/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { Effect } from '#app/core/net/clients/effect';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { queryTexts } from '#app/core/net/clients/query-texts';
import { serverText } from '#app/core/net/clients/server-text';
import type {
  AdminMenuItem,
  AdminPage,
  AdminUserSummary,
  AvatarStatRow,
  AvatarStatsFilter,
  DefaultTerms,
  DstFixResult,
  JammingPupilRow,
  JammingTableRow,
  ServerLogEntry,
  TestErrorType,
} from './admin-records';
import type {
  CertAutoFixResult,
  CertRecalcConfirmation,
  CertRecalcPreview,
  CertScanBand,
  CertScanRequest,
  CertScanResult,
} from './certificate-records';
import type {
  EmailPreviewLocale,
  EmailPreviewTemplate,
  FailedFamilyPayment,
  FailedPaymentOutcome,
  PurchaseDailyStat,
  PurchaseLogEntry,
  SeatPurchaseFilter,
  SeatPurchasePage,
  TestEmailResult,
} from './purchase-records';
import type {
  BackfillResult,
  FailedQueueJob,
  JobSelector,
  LastBackfillRecord,
  PersistedFailure,
  PersistedFailureCount,
  PersistedFailurePage,
  PersistedRetryResult,
  QueueRemoveResult,
  QueueRetryResult,
  QueueStatus,
} from './queue-records';
import type { UserHealthReport } from './user-health-report';
import type {
  ClassWellbeingComparison,
  OrgWellbeingControls,
  OrgWellbeingSummary,
  UserWellbeingReport,
  WellbeingGroups,
  WellbeingSelection,
} from './wellbeing-records';

/** The days that the wellbeing figures cover, unless another number is asked for. */
const WINDOW_DAYS = 90;

/**
 * Endpoints for the service's own staff. Times are in unix seconds. Every call rejects when it fails. When the user API
 * gives a reason for refusing a POST or PATCH, the user has already been told, except where the screen does that itself.
 */
@Service()
export class AdminApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly nest = inject(NestService);

  /** Signs staff in once more, by their password. The answer renews the session, which the legacy client sees to. */
  login(val: string): Promise<void> {
    return this.qlvoApi.call('read', 'Admin', 'login', { val });
  }

  defaultTerms(): Promise<DefaultTerms> {
    return this.qlvoApi.call('read', 'Admin', 'defaultTerms', {});
  }

  jammingGames(orgId: number | string): Promise<JammingPupilRow[]> {
    return this.qlvoApi.call('read', 'Admin', 'jammingGames', { orgId });
  }

  jammingTables(userId: number, orgId: number | string): Promise<JammingTableRow[]> {
    return this.qlvoApi.call('read', 'Admin', 'jammingTables', { userId, orgId });
  }

  unblockJammingGames(tables: readonly number[], userId: number): Promise<void> {
    return this.nest.post('remove', 'adm/unblockJamming', { tables, userId });
  }

  /** @param timestamp the midnight with which the day begins, in unix seconds */
  recalcDaystatDayUser(userId: number, timestamp: number): Promise<void> {
    return this.qlvoApi.call('once', 'Admin', 'recalcDaystatDayUser', { userId, timestamp });
  }

  /** @param orgIds separated by commas */
  fillDaystatQueue(startTs: number, endTs: number, orgIds: string): Promise<{ output?: string } | null> {
    return this.qlvoApi.call('once', 'OrgStats', 'fillDaystatQueue', { startTs, endTs, orgIds });
  }

  /** Gives the reply as raw text, even when it tells of a refusal. */
  rebuildUserHeatmaps(userId: number): Promise<string> {
    return answerOf(this.qlvoApi.adminPost('once', { userId }, 'Admin', 'rebuildUserHeatmaps'));
  }

  deleteGames(userId: number, gameIds: readonly number[]): Promise<void> {
    return this.post('remove', 'game/admin/deleteGames', { userId, gameIds });
  }

  /** Gives one element for each battle whose scores were cached. */
  cacheCompetitionScores(ids: readonly number[]): Promise<unknown[]> {
    return this.post('once', 'competitions/admin/cacheCompetitionScores', { ids });
  }

  /**
   * Repairs recurring battles whose times are off after a change of clocks.
   * @param ids ids of the recurring battles themselves
   */
  fixDstExceptionEntities(ids: readonly number[]): Promise<DstFixResult> {
    return this.post('once', 'competitions/admin/fixDstExceptionEntities', { ids });
  }

  getFailedFamilyPayments(): Promise<FailedFamilyPayment[]> {
    return this.nest.get('purchase/family/failures');
  }

  retryFailedFamilyPayment(id: number, form: object): Promise<FailedPaymentOutcome> {
    return this.post('once', `purchase/family/fix/${id}`, form);
  }

  resolveFailedFamilyPayment(id: number): Promise<FailedPaymentOutcome> {
    return this.nest.patch('remove', `purchase/family/resolve/${id}`, null, undefined, { silent: true });
  }

  getPendingPurchases(page = 1, pageSize = 50, filters: SeatPurchaseFilter = {}): Promise<SeatPurchasePage> {
    const { statuses, product, orgType, provider, providerAccount, dateFrom, dateTo } = filters;
    const chosen = onlySet({ statuses, product, orgType, provider, providerAccount, dateFrom, dateTo });
    return this.nest.get(withQuery('seat-purchase/admin/pending-purchases', { page, pageSize, ...chosen }));
  }

  searchPurchases(q: string, page = 1, pageSize = 50): Promise<SeatPurchasePage> {
    return this.nest.get(`seat-purchase/admin/search?q=${encodeURIComponent(q)}&page=${page}&pageSize=${pageSize}`);
  }

  getPurchaseLogs(id: number): Promise<PurchaseLogEntry[]> {
    return this.nest.get(`seat-purchase/admin/logs/${id}`);
  }

  getPurchaseDailyStats(days = 30): Promise<PurchaseDailyStat[]> {
    return this.nest.get(`seat-purchase/admin/stats/daily?days=${days}`);
  }

  /** Confirms a purchase without a payment. */
  confirmPendingPurchase(id: number): Promise<void> {
    return this.quietly('once', `confirm/${id}`, {});
  }

  processAccountCreation(id: number): Promise<{ orgId: number; userId: number }> {
    return this.quietly('once', `process-account/${id}`, {});
  }

  sendTestWelcomeEmail(id: number, toEmail: string): Promise<TestEmailResult> {
    return this.quietly('once', `test-welcome-email/${id}`, { toEmail });
  }

  sendTestAdminEmail(id: number, toEmail: string): Promise<TestEmailResult> {
    return this.quietly('once', `test-admin-email/${id}`, { toEmail });
  }

  listEmailPreviewTemplates(): Promise<EmailPreviewTemplate[]> {
    return this.nest.get('seat-purchase/admin/email-preview/templates');
  }

  listEmailPreviewLocales(): Promise<EmailPreviewLocale[]> {
    return this.nest.get('seat-purchase/admin/email-preview/locales');
  }

  renderEmailPreview(template: string, props: object, locale: string): Promise<{ html: string }> {
    return this.quietly('read', 'email-preview/render', { template, props, locale });
  }

  sendEmailPreview(
    template: string,
    props: object,
    toEmail: string,
    subject?: string,
    locale?: string,
  ): Promise<TestEmailResult> {
    return this.quietly('once', 'email-preview/send', { template, props, toEmail, subject, locale });
  }

  generateTrustMtcResults(trustId: number, year?: number): Promise<void> {
    return this.post('once', 'trustAdmin/generateTrustMtcResults', { trustId, year });
  }

  generateOrgMtcResults(orgId: number, year?: number): Promise<void> {
    return this.post('once', 'trustAdmin/generateOrgMtcResults', { orgId, year });
  }

  scanCertificateIssues(request: CertScanRequest): Promise<CertScanResult> {
    return explained(this.post('read', 'user/certificate-recalc/scan', request), 'Failed to scan organization');
  }

  /** Says in the console what it asks for, as the two calls for testing do. */
  getOrgBands(orgId: number): Promise<CertScanBand[]> {
    console.warn('Fetching the classes of organisation', orgId);
    return explained(this.nest.get(`user/certificate-recalc/org/${orgId}/bands`), 'Failed to fetch bands');
  }

  async batchAutoFixCertificates(userIds: readonly number[]): Promise<CertAutoFixResult> {
    try {
      return await this.post('once', 'user/certificate-recalc/batch-autofix', { userIds });
    } catch (failure) {
      console.warn('Failed to fix certificates:', errorToText(failure));
      throw failure;
    }
  }

  getCertificateRecalcPreview(userId: number): Promise<CertRecalcPreview> {
    return explained(this.nest.get(`user/certificate-recalc/${userId}/preview`), 'Failed to fetch preview');
  }

  confirmCertificateRecalc(userId: number, confirmation: CertRecalcConfirmation): Promise<void> {
    return explained(
      this.post('once', `user/certificate-recalc/${userId}/confirm`, confirmation),
      'Failed to confirm updates',
    );
  }

  getAvatarStats(page = 1, pageSize = 50, filters: AvatarStatsFilter = {}): Promise<AdminPage<AvatarStatRow>> {
    const { propName, propIds, startDate, endDate, sortBy, sortOrder } = filters;
    const chosen = onlySet({ propName, propIds, startDate, endDate, sortBy, sortOrder });
    return this.nest.get(withQuery('avatar/admin/stats', { page, pageSize, ...chosen }));
  }

  /** Loads the ids of the users who have bought an item. */
  getAvatarStatUserIds(propId: number, startDate?: number, endDate?: number): Promise<number[]> {
    return this.nest.get(withQuery(`avatar/admin/stats/user-ids/${propId}`, onlySet({ startDate, endDate })));
  }

  refreshPropsCache(): Promise<void> {
    return this.nest.delete('remove', 'adm/cache/k/PROPS_CACHE');
  }

  getQueueStatus(): Promise<QueueStatus[]> {
    return explained(this.nest.get('queues/all/status'), 'Failed to fetch queue status');
  }

  getQueueFailedJobs(queue: string, limit = 10): Promise<FailedQueueJob[]> {
    return explained(this.nest.get(`${pathOf(queue)}/failed-jobs?limit=${limit}`), 'Failed to fetch failed jobs');
  }

  searchQueueFailedJobs(queue: string, q: string, limit = 50): Promise<FailedQueueJob[]> {
    return explained(
      this.nest.get(`${pathOf(queue)}/failed-jobs/search?q=${encodeURIComponent(q)}&limit=${limit}`),
      'Failed to search failed jobs',
    );
  }

  retryQueueJobs(queue: string, selection: JobSelector): Promise<QueueRetryResult> {
    return explained(this.post('once', `${pathOf(queue)}/retry`, selection), 'Failed to retry jobs');
  }

  /** Tells how many jobs it has removed, which a second sending couldn't. */
  removeQueueJobs(queue: string, selection: JobSelector): Promise<QueueRemoveResult> {
    return explained(this.post('once', `${pathOf(queue)}/remove-jobs`, selection), 'Failed to remove jobs');
  }

  getMysqlFailedJobCount(): Promise<PersistedFailureCount> {
    return this.nest.get('queues/persisted-failures/count');
  }

  /** @param excludeRedis leaves out the jobs that the live store still has */
  getPersistedFailuresPaginated(
    queue?: string | null,
    limit = 10,
    offset = 0,
    excludeRedis = true,
  ): Promise<PersistedFailurePage> {
    const query = { limit, offset, ...onlySet({ queue }), ...(!excludeRedis && { excludeRedis }) };
    return this.nest.get(withQuery('queues/persisted-failures', query));
  }

  getLastBackfill(): Promise<LastBackfillRecord> {
    return this.nest.get('queues/persisted-failures/last-backfill');
  }

  backfillPersistedFailures(queue = 'all'): Promise<BackfillResult> {
    return explained(
      this.nest.post('once', `${pathOf(queue)}/persisted-failures/backfill`, {}),
      'Failed to backfill persisted failures',
    );
  }

  retryPersistedFailure(id: PersistedFailure['id']): Promise<void> {
    return explained(
      this.nest.post('once', `queues/persisted-failures/${encodeURIComponent(id)}/retry`, {}),
      'Failed to retry persisted failure',
    );
  }

  bulkRetryPersistedFailures(ids: readonly PersistedFailure['id'][]): Promise<PersistedRetryResult> {
    return explained(
      this.nest.post('once', 'queues/persisted-failures/bulk-retry', { ids }),
      'Failed to bulk retry persisted failures',
    );
  }

  retryAllPersistedFailures(queue?: string | null): Promise<PersistedRetryResult> {
    return explained(
      this.nest.post('once', 'queues/persisted-failures/retry-all', onlySet({ queue })),
      'Failed to retry all persisted failures',
    );
  }

  getUserHealth(userId: number): Promise<UserHealthReport> {
    return this.nest.get(`adm/user-health/${userId}`);
  }

  getDigitalWellbeing(userId: number, window = WINDOW_DAYS): Promise<UserWellbeingReport> {
    return this.nest.get(`adm/digital-wellbeing/user/${userId}?window=${window}`);
  }

  getWellbeingGroups(orgId: number): Promise<WellbeingGroups> {
    return this.nest.get(`adm/digital-wellbeing/groups?orgId=${orgId}`);
  }

  /**
   * Compares the play of classes and year groups. When a group is too large, the failure's body is a
   * `GroupTooLargeError`.
   */
  getClassesWellbeing(
    { bands, yearGroups }: WellbeingSelection,
    window = WINDOW_DAYS,
  ): Promise<ClassWellbeingComparison> {
    return this.nest.get(withQuery('adm/digital-wellbeing/classes', { ...onlySet({ bands, yearGroups }), window }));
  }

  getOrgWellbeing(orgId: number, window = WINDOW_DAYS): Promise<OrgWellbeingSummary> {
    return this.nest.get(`adm/digital-wellbeing/org/${orgId}?window=${window}`);
  }

  getOrgControls(orgId: number): Promise<OrgWellbeingControls> {
    return this.nest.get(`adm/digital-wellbeing/org/${orgId}/controls`);
  }

  getAdminUserSummary(userId: number): Promise<AdminUserSummary> {
    return this.nest.get(`user/admin/${userId}`);
  }

  updateAdminUserBasic(userId: number, changes: { firstName: string; lastName: string }): Promise<AdminUserSummary> {
    return this.post('set', `user/admin/${userId}`, changes);
  }

  setAdminUserWondeId(userId: number, wondeId: string): Promise<AdminUserSummary> {
    return this.post('set', `user/admin/${userId}/wonde`, { wondeId });
  }

  deleteAdminUserWondeId(userId: number): Promise<AdminUserSummary> {
    return this.nest.delete('remove', `user/admin/${userId}/wonde`);
  }

  /** The latest entries, in the service's order. */
  async getServerLog(): Promise<ServerLogEntry[]> {
    const { dailyRotateFile } = await this.nest.get<{ dailyRotateFile?: ServerLogEntry[] }>('adm/log');
    return dailyRotateFile ?? [];
  }

  /** Asks the service to fail, to test the error reports. */
  triggerSentryError(type: TestErrorType): Promise<unknown> {
    console.warn(`🎯 API: Calling backend to trigger ${type}...`);
    return this.nest.get(`adm/sentry-test/${type}`);
  }

  /** Loads a deeply nested example, to see how error reports show such data. */
  fetchComplexMockData(): Promise<Record<string, unknown>> {
    console.warn('🎯 API: Fetching complex mock data...');
    return this.nest.get('adm/complex-mock-data');
  }

  /** Sends a request for a screen that tells of failures itself. */
  private post<T>(effect: Effect, path: string, body: object): Promise<T> {
    return this.nest.post(effect, path, body, undefined, { silent: true });
  }

  /** Sends a request for a screen that tells of failures itself. A failure rejects with the service's own words. */
  private quietly<T>(effect: Effect, path: string, body: object): Promise<T> {
    const reply = this.nest.post<T>(effect, `seat-purchase/admin/${path}`, body, undefined, { silent: true });
    return explained(reply, 'The service did not answer');
  }

  // No screen asks for what follows yet

  async menuItems(): Promise<AdminMenuItem[]> {
    const items = await this.qlvoApi.call<AdminMenuItem[]>('read', 'Admin', 'menuItems', {});
    return items.map((item) => ({ ...item, link: `/admin/legacy/${item.link}` }));
  }

  convertOrgBattles(orgId: number): Promise<void> {
    return this.qlvoApi.call('once', 'Admin', 'convertOrgBattles', { orgId });
  }

  rebuildBattle(battleId: number, test = false): Promise<void> {
    return this.announced('once', 'rebuildBattle', { battleId, test }, 'Battle has been successfully rebuilt!');
  }

  battleStats(battleId: number): Promise<unknown> {
    return this.qlvoApi.call('read', 'Admin', 'battleStats', { battleId });
  }

  battleJammingTables(battleId: number, userId: number): Promise<unknown> {
    return this.qlvoApi.call('read', 'Admin', 'battleJammingTables', { battleId, userId });
  }

  soundcheckThrottle(throttle: boolean): Promise<void> {
    return this.announced(
      'set',
      'soundcheckThrottle',
      { throttle },
      throttle ? 'Soundcheck Throttle has been updated!' : null,
    );
  }

  getPersistedFailures(queue: string, limit = 50, offset = 0): Promise<PersistedFailure[]> {
    return explained(
      this.nest.get(`${pathOf(queue)}/persisted-failures?limit=${limit}&offset=${offset}`),
      'Failed to fetch persisted failures',
    );
  }

  private announced(effect: Effect, func: string, payload: object, success: string | null): Promise<void> {
    return answerOf(this.qlvoApi.post<void>(effect, payload, 'Admin', func, null, success));
  }
}

type Values = Record<string, string | number | boolean | readonly (string | number)[] | null | undefined>;

const pathOf = (queue: string) => `queues/${encodeURIComponent(queue)}`;

/** Leaves out values that are empty, zero or false. */
function onlySet(values: Values): Values {
  return Object.fromEntries(
    Object.entries(values).filter(([, value]) => (Array.isArray(value) ? value.length : value)),
  );
}

/**
 * Adds query parameters to a path, encoded as a form would send them; the HTTP client encodes them otherwise. Lists are
 * joined by commas.
 */
function withQuery(path: string, values: Values): string {
  const query = new URLSearchParams(queryTexts(values)).toString();
  return query ? `${path}?${query}` : path;
}

/** Waits for a reply. If it fails, the error has the service's own message, or the given one where there is none. */
async function explained<T>(reply: Promise<T>, fallback: string): Promise<T> {
  try {
    return await reply;
  } catch (failure) {
    console.warn(`${fallback}:`, errorToText(failure));
    throw new Error(serverText(failure) || fallback, { cause: failure });
  }
}
