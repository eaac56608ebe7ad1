/*
 * Checks the exact requests that the staff and feature endpoints send, and how a refused scan is
 * reported. Each case starts a call against Angular's testing backend, which holds the request
 * until the test inspects or answers it. The table compares method, address and body without
 * answering; the scan cases flush a 404 and look at the rejection.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { NoticesService } from '#app/core/display/notices.service';
import { FeatureApi } from '#app/core/net/endpoints/feature.api';
import { AdminApi } from './admin.api';

describe('the staff’s calls', () => {
  // A function, because the table below is built before `beforeEach` has configured the providers.
  const admin = () => TestBed.inject(AdminApi);
  const features = () => TestBed.inject(FeatureApi);
  // `expectOne` throws unless exactly one request is open, so `waitFor` repeats it for up to five
  // seconds, which allows for requests that leave asynchronously.
  const sent = () => vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(() => true), 5000);

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslateService(),
        { provide: NoticesService, useValue: { failure: vi.fn() } },
      ],
    });
  });

  // Filters drop empty values, so a start date of 0 leaves no query at all, yet `yearGroups: [0]`
  // stays because lists are judged by length.
  it.each<[string, () => Promise<unknown>, object?]>([
    [
      'GET seat-purchase/admin/pending-purchases?page=1&pageSize=50',
      () => admin().getPendingPurchases(1, 50, { statuses: [], product: '' }),
    ],
    [
      'GET seat-purchase/admin/pending-purchases?page=2&pageSize=5&statuses=paid%2Cfailed&product=a+b',
      () => admin().getPendingPurchases(2, 5, { product: 'a b', statuses: ['paid', 'failed'] }),
    ],
    ['GET seat-purchase/admin/search?q=a%20b%26c&page=1&pageSize=50', () => admin().searchPurchases('a b&c')],
    ['GET avatar/admin/stats/user-ids/5', () => admin().getAvatarStatUserIds(5, 0)],
    ['GET queues/persisted-failures?limit=10&offset=0', () => admin().getPersistedFailuresPaginated(null)],
    [
      'GET queues/persisted-failures?limit=5&offset=0&queue=mail&excludeRedis=false',
      () => admin().getPersistedFailuresPaginated('mail', 5, 0, false),
    ],
    ['GET queues/a%2Fb/failed-jobs?limit=10', () => admin().getQueueFailedJobs('a/b')],
    ['POST queues/persisted-failures/retry-all', () => admin().retryAllPersistedFailures(null), {}],
    [
      'GET adm/digital-wellbeing/classes?yearGroups=0&window=90',
      () => admin().getClassesWellbeing({ bands: [], yearGroups: [0] }),
    ],
    ['GET features/org/7/beta', () => features().betaFeatures(7)],
    ['GET features/org/7/beta?adminOverride=false', () => features().betaFeatures(7, false)],
    ['DELETE features/org/7/beta/x', () => features().unenrollFromBetaFeature(7, 'x', 'Slow'), { feedback: 'Slow' }],
    ['GET features/debug/a%2Fb%3Fc', () => features().debug('a/b?c')],
  ])('%s', async (line, call, body) => {
    // Not awaited: the request is never answered, so waiting here would hang.
    void call();
    const { request } = await sent();
    expect(`${request.method} ${request.urlWithParams.replace(`${environment.userAPI}/`, '')}`).toBe(line);
    expect(request.body).toEqual(body ?? null);
  });

  // The second body has no message, so the fallback text must appear.
  it.each([
    [{ message: 'No such school' }, 'No such school'],
    [{}, 'Failed to scan organization'],
  ])('a scan refused with %o fails with "%s"', async (body, message) => {
    // The expectation is attached before the flush, so the rejection already has a handler when it
    // comes.
    const failed = expect(admin().scanCertificateIssues({ orgId: 7 })).rejects.toThrow(message);
    (await sent()).flush(body, { status: 404, statusText: 'Not Found' });
    await failed;
  });
});
