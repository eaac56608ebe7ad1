/*
 * Checks at a frozen time that the status, the tooltip and the warning in the cell agree or differ
 * as they should around the limits of 0 and 30 days.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { TrustSchoolsTableService } from './trust-schools-table.service';
import { SubStatus, TrustTableService } from './trust-table.service';

describe("the expiry of a trust's school", () => {
  // Noon tells whole days from calendar days: 1.5 days later is midnight, one whole day but two
  // dates ahead, and 0.25 days later is still the same date.
  const noon = Date.UTC(2027, 2, 10, 12);

  beforeEach(() => {
    vi.useFakeTimers({ now: noon, toFake: ['Date'] });
    TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] });
    const texts = { subscriptionTrust: { daysRemaining: '{{ days }} left' } };
    TestBed.inject(TranslateService).setTranslation('en', texts);
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    [-1, SubStatus.Expired, undefined, false],
    [0, SubStatus.Expired, undefined, false],
    [0.25, SubStatus.Active, undefined, false],
    [1.5, SubStatus.Active, '1 left', true],
    [30, SubStatus.Active, '30 left', true],
    [31, SubStatus.Active, undefined, false],
  ])('%s days from now', (days, status, tooltip, warns) => {
    const columns = TestBed.inject(TrustSchoolsTableService);
    // The code under test takes Unix seconds, hence the division by 1000 and 86,400 seconds a day.
    const expiry = noon / 1000 + days * 86_400;
    expect(TrustTableService.getSubStatus('subscription', expiry)).toBe(status);
    expect(columns.getDaysReminingTooltip(expiry)).toBe(tooltip);
    expect(columns.getDateWithErrorCell(expiry).includes('expiresSoon')).toBe(warns);
  });
});
