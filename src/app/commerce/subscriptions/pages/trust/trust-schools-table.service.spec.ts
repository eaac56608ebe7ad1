import { TrustSchoolsTableService } from './trust-schools-table.service';
import { SubStatus, TrustTableService } from './trust-table.service';

describe("the expiry of a trust's school", () => {
  const noon = Date.UTC(2027, 2, 10, 12);
  const columns = new TrustSchoolsTableService();

  beforeEach(() => vi.useFakeTimers({ now: noon, toFake: ['Date'] }));
  afterEach(() => vi.useRealTimers());

  it.each([
    [-1, SubStatus.Expired, undefined, false],
    [0, SubStatus.Expired, undefined, false],
    [0.25, SubStatus.Active, undefined, false],
    [1.5, SubStatus.Active, '1 day remaining', true],
    [30, SubStatus.Active, '30 days remaining', true],
    [31, SubStatus.Active, undefined, false],
  ])('%s days from now', (days, status, tooltip, warns) => {
    const expiry = noon / 1000 + days * 86_400;
    expect(TrustTableService.getSubStatus('subscription', expiry)).toBe(status);
    expect(columns.getDaysReminingTooltip(expiry)).toBe(tooltip);
    expect(columns.getDateWithErrorCell(expiry).includes('Expires soon')).toBe(warns);
  });
});
