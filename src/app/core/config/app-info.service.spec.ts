/*
 * Checks which edition a host name gets, and that the first half of the device id survives new
 * starts and the loss of the database.
 */
import { TestBed } from '@angular/core/testing';
import localforage from 'localforage';
import { AppInfoService } from './app-info.service';
import { buildVersion, configForHost } from './product-config';

describe('AppInfoService', () => {
  // The first-seen time is kept in both places, so one left over would decide the next test's id.
  beforeEach(() => (localStorage.clear(), localforage.clear()));

  it.each([
    ['localhost', 'qlvo', 'qlvo'],
    ['play.quilvo.example', 'qlvo', 'qlvo'],
    ['merrowin.localhost', 'mrw', 'qlvo'],
    ['manage.cogwick.example', 'cogwick', 'cogwick'],
  ])('serves at %s the edition %s of %s', (host, id, service) => {
    const config = configForHost(host);
    expect([config.id, config.build.service]).toEqual([id, service]);
    expect(Object.keys(config.vorlStatuses)).toHaveLength(11);
  });

  it('keeps the first half of the device id over the starts', async () => {
    // Only Date is faked; the database still needs real timers to answer.
    vi.useFakeTimers({ now: 2_000_000, toFake: ['Date'] });
    // Parses to NaN, so the current time, 2000000, takes its place.
    await localforage.setItem('did1', 'unreadable');
    const info = TestBed.inject(AppInfoService);
    await info.initDeviceId();
    expect(atob(info.deviceId!)).toBe('2000000-2000000');
    vi.setSystemTime(3_000_000);
    await info.initDeviceId();
    expect(atob(info.deviceId!)).toBe('2000000-2000000');

    // A new injector stands for a new start: the second half becomes 3000000, the first stays.
    TestBed.resetTestingModule();
    const next = TestBed.inject(AppInfoService);
    await next.initDeviceId();
    expect(atob(next.deviceId!)).toBe('2000000-3000000');
    expect(next.config.version).toBe(buildVersion.version);
    vi.useRealTimers();
  });

  it('stays the same device at a start without its database', async () => {
    const firstHalf = async (now: number) => atob(await TestBed.inject(AppInfoService).makeDeviceId(now)).split('-')[0];
    const before = await firstHalf(1000);
    // Local storage keeps its copy, 1000, which wins over the new time, 2000.
    await localforage.clear();
    expect(await firstHalf(2000)).toBe(before);
  });
});
