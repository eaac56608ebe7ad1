/*
 * Tests the time service, the date factory and the date pipe together, with the clock held at one
 * known moment and an organisation in Tokyo. Store, service and pipe are new for each test, while
 * the locale is set on `DateFactory` itself. So expected texts depend on the faked clock, the zone
 * in the store and the locale set last. The final test stands outside the group and runs without
 * this setup.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DateFactory } from './date-factory';
import { DatePipe } from './date.pipe';
import { TimeService } from './time.service';

/**
 * 3 June 2026, 12:00 UTC, in seconds; months count from 0, so 5 is June. In Tokyo it is then
 * 21:00, in Auckland already midnight of 4 June.
 */
const noon = Date.UTC(2026, 5, 3, 12) / 1000;

describe('dates', () => {
  let time: TimeService;
  let pipe: DatePipe;
  let store: AppStore;

  beforeEach(async () => {
    vi.useFakeTimers({ now: noon * 1000, toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval'] });
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    time = TestBed.inject(TimeService);
    store = TestBed.inject(AppStore);
    // A bare `new` would run outside an injection context, where `inject` throws.
    pipe = TestBed.runInInjectionContext(() => new DatePipe());
    store.org = { id: 1, tzLocation: 'Asia/Tokyo', country: 'Canada' };
    // Two tests below switch to French and Arabic, so the locale has to be set again before each
    // one.
    await DateFactory.setLocale('en-GB');
  });
  afterEach(() => vi.useRealTimers());

  it('corrects now by the offset of the clock, and never a date that was given', () => {
    // A positive offset means that the device's clock is ahead: 90,000 ms turn noon into noon - 90
    // seconds. The fourth argument `false` of `serverNew` leaves the correction out.
    time.timeOffsetMs = 90_000;
    expect(time.correctedTime).toBe(noon - 90);
    expect(time.serverNew().unix()).toBe(noon - 90);
    expect(time.serverUtc().unix()).toBe(noon - 90);
    expect(time.serverNew(null, null, null, false).unix()).toBe(noon);
    expect(time.serverUnix(noon).unix()).toBe(noon);
    expect(time.serverNew('2026-06-03 09:00', null, 'Asia/Tokyo').format('HH:mm')).toBe('09:00');
  });

  it('reads texts as wall-clock times of the zone, unless they name their own offset', () => {
    // New York is four hours behind UTC in July, so 09:00 there is 13:00 UTC. With a "Z" the text
    // is 09:00 UTC instead and shows as 05:00.
    expect(DateFactory.new('2026-07-01 09:00', null, 'America/New_York').unix()).toBe(Date.UTC(2026, 6, 1, 13) / 1000);
    expect(DateFactory.new('2026-07-01T09:00:00Z', null, 'America/New_York').format('HH:mm')).toBe('05:00');
    expect(DateFactory.new('03-06-2026', 'DD-MM-YYYY', 'No/Where').format('YYYY-MM-DD')).toBe('2026-06-03');
    expect(DateFactory.unix(noon, 'No/Where').unix()).toBe(noon);
  });

  it('words relative times with a figure in English only', async () => {
    expect(time.timeFromNow(noon - 3600)).toBe('1 hour ago');
    expect(time.clean('in a minute')).toBe('in 1 minute');
    expect(time.clean('a few seconds ago')).toBe('a few seconds ago');
    await DateFactory.setLocale('fr-FR');
    expect(time.timeFromNow(noon - 3 * 86_400)).toBe('il y a 3 jours');
    // English month names must still be read while the locale is French.
    expect(DateFactory.new('Jun 03, 2026 14:05', 'MMM DD, YYYY HH:mm').format('D/M HH:mm')).toBe('3/6 14:05');
  });

  // No translations are provided, so the key itself comes back. In UTC the four moments are 01:00
  // today, 22:00 and 01:00 yesterday, and 22:00 the day before. In Tokyo the second would be 07:00
  // today, so the organisation's zone doesn't decide here.
  it.each([
    [11, 'COMMON.timeDisplays.today'],
    [14, 'COMMON.timeDisplays.yesterday'],
    [35, 'COMMON.timeDisplays.yesterday'],
    [38, 'COMMON.timeDisplays.daysAgo'],
  ])('names the day %i hours before noon', (hours, key) => {
    expect(time.daysAgo((noon - hours * 3600) * 1000)).toBe(key);
  });

  // Rows hold value, option, zone, format and result. Without a zone, `unix4` shows Tokyo's 21:00.
  // `tzNameElsewhere` is empty for Tokyo because the organisation is there itself. `daysDiff`
  // carries no sign: yesterday gives 1, the day after tomorrow 2. `dayHourMin` drops the 30 spare
  // seconds, and an unknown option gives undefined.
  it.each([
    [0, 'unix', undefined, undefined, ''],
    ['-', 'datetime', undefined, undefined, '-'],
    [noon, 'unix4', undefined, undefined, '3 June 2026, 21:00'],
    [noon, 'unix8a', undefined, undefined, undefined],
    [noon, 'unix8a', 'Pacific/Auckland', undefined, '04-Jun-2026'],
    [noon, 'unix8b', undefined, undefined, '21:00'],
    [noon, 'fromUnixSecondsTz', 'UTC', 'Do MMM', '3rd Jun'],
    [noon, 'tzName', 'Asia/Tokyo', undefined, 'GMT+9'],
    [noon * 1000, 'tzNameElsewhere', 'Asia/Tokyo', undefined, ''],
    [noon * 1000, 'tzNameElsewhere', 'Europe/London', undefined, 'BST'],
    ['2026-06-02T23:59:59', 'daysDiff', undefined, undefined, '1'],
    ['2026-06-05T23:59:59', 'daysDiff', undefined, undefined, '2'],
    ['25-12-2025', 'date', undefined, undefined, '25 December 2025'],
    ['08:30:59', 'mysqlTime', undefined, undefined, '08:30'],
    [noon + 86_400 + 3600 + 300, 'dayHourMin', undefined, undefined, 'in 1 day, 1 hour and 5 minutes'],
    [noon + 2 * 86_400 + 30, 'dayHourMin', undefined, undefined, 'in 2 days'],
    [noon - 60, 'dayHourMin', undefined, undefined, 'in'],
    [noon, 'toSixWeeks', undefined, undefined, 'in a month'],
    [noon, 'nonsense', undefined, undefined, undefined],
  ])('shows %s as %s', (value, option, zone, format, shown) => {
    expect(pipe.transform(value, option, zone, format)).toBe(shown);
  });

  it('puts the month first for American English in countries that do', () => {
    store.languageSettings = { label: 'englishUS', code: 'en-US', direction: 'ltr', locale: 'en-US' };
    expect(pipe.transform(noon, 'tzDate', null, 'DD/MM/YYYY')).toBe('06/03/2026');
    store.languageSettings = { label: 'english', code: 'en-GB', direction: 'ltr', locale: 'en-GB' };
    expect(pipe.transform(noon, 'tzDate', null, 'DD/MM/YYYY')).toBe('03/06/2026');
    // With neither zone nor country the result is an empty text, not a date in some other zone.
    store.org = { id: 1 };
    expect(pipe.transform(noon, 'tzDate', null, 'DD/MM/YYYY')).toBe('');
  });

  it('leaves dates in Arabic to the library', async () => {
    await DateFactory.setLocale('ar-MA');
    expect(pipe.transform(noon, 'unix4')).toBe(DateFactory.unix(noon, 'Asia/Tokyo').format('lll'));
  });
});

it('shows the day at the service to whoever is elsewhere in the world', () => {
  // Fixes the device's zone, so that the result doesn't depend on the machine that runs the test.
  vi.stubEnv('TZ', 'America/Los_Angeles');
  const moment = Date.parse('2027-06-30T23:30Z');
  // 23:30 UTC is 00:30 of the next day in British summer time. Only the date and time are moved:
  // the offset printed is still the device's, so the result is for display and no longer names the
  // original instant.
  expect(DateFactory.atService(moment).format('YYYY-MM-DD HH:mm Z')).toBe('2027-07-01 00:30 -07:00');
  vi.unstubAllEnvs();
});
