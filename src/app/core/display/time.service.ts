import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { interval, map, type Observable } from 'rxjs';
import { NestService } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { serverClock } from '#app/core/state/server-clock';
import { DateFactory, type DateValue, type Dayjs } from './date-factory';

/** The longest pause between two tries. */
const LONGEST_WAIT_MS = 30_000;
/** The device's clock was set if it has moved by more than this against the browser's. */
const CLOCK_CHANGE_MS = 2000;
/** How long to wait for the server's time. A later answer would tell a wrong time, and live games wait for it. */
const PATIENCE_MS = 10_000;

/** Knows how far the device's clock is from the server's, and words times and dates. */
@Service()
export class TimeService {
  private readonly translate = inject(TranslateService);
  private readonly nest = inject(NestService);
  private readonly network = inject(NetworkStatusService);

  /** Changes when somebody sets the device's clock, which the browser's own count of time doesn't follow. */
  private readonly clockSetting = () => Date.now() - performance.now();
  private measuredAt = this.clockSetting();

  constructor() {
    serverClock.restore();
    document.addEventListener('visibilitychange', () => {
      const change = Math.abs(this.clockSetting() - this.measuredAt);
      if (!document.hidden && change > CLOCK_CHANGE_MS) void this.correctServerOffset();
    });
  }

  /** Device clock minus server clock in milliseconds, as last measured; positive when the device runs ahead. */
  get timeOffsetMs(): number {
    return serverClock.offsetMs;
  }
  set timeOffsetMs(ms: number) {
    serverClock.offsetMs = ms;
  }

  /** The server clock in whole Unix seconds. */
  get correctedTime(): number {
    return Math.floor(serverClock.now() / 1000);
  }

  /**
   * Measures how far the device's clock is off. It tries until it succeeds, so only wait for it where the right time is
   * needed.
   */
  async correctServerOffset(): Promise<void> {
    this.measuredAt = this.clockSetting();
    for (let failures = 0; ;) {
      if (this.network.online) {
        const asked = Date.now();
        const answer = withTimeout(this.nest.get('time/milli'), 'time/milli', PATIENCE_MS);
        const server = Number.parseInt(String(await answer.catch(() => null)), 10);
        if (server) {
          serverClock.keep(asked - server);
          return;
        }
        failures++;
      }
      const wait = Math.min(1000 * 2 ** failures, LONGEST_WAIT_MS);
      await new Promise((resolve) => setTimeout(resolve, wait));
    }
  }

  /**
   * A date from the given value as it stands; without a value, the present time.
   * @param sync false takes the present from the device's clock instead of the server's; no page does so yet
   */
  serverNew(value?: DateValue, format?: string | null, timeZone?: string | null, sync = true): Dayjs {
    return DateFactory.new(value ?? (sync ? null : Date.now()), format, timeZone);
  }

  serverUnix(seconds?: number | null, timeZone?: string | null, sync = true): Dayjs {
    return seconds == null ? this.serverNew(null, null, timeZone, sync) : DateFactory.unix(Number(seconds), timeZone);
  }

  serverUtc(value?: DateValue, format?: string | null, timeZone?: string | null, sync = true): Dayjs {
    return DateFactory.utc(value ?? (sync ? null : Date.now()), format, timeZone);
  }

  /** English relative times with a figure: "an hour ago" becomes "1 hour ago". Other languages stay as they are. */
  clean(text: string): string {
    if (!DateFactory.locale.startsWith('en') || text.includes('few')) return text;
    return text.replace(/^an /, '1 ').replace(/\ban? /g, '1 ');
  }

  timeFromNow(seconds: number): string {
    return this.clean(DateFactory.unix(seconds).from(this.serverNew()));
  }

  /**
   * How far the first date lies from the second, in words.
   * @param suffix adds "in" or "ago"
   */
  between(first: DateValue, second: DateValue, suffix = false): string {
    return this.clean(DateFactory.new(first).from(DateFactory.new(second), !suffix));
  }

  daysAgo(date: DateValue): string {
    const days = DateFactory.daysBetween(DateFactory.new(date), DateFactory.new());
    if (days > 1) return this.translate.instant('COMMON.timeDisplays.daysAgo', { num: days });
    return this.translate.instant(days === 1 ? 'COMMON.timeDisplays.yesterday' : 'COMMON.timeDisplays.today');
  }

  removeIn(text: string): string {
    return text.replace(/^in /, '');
  }

  removeAgo(text: string): string {
    return text.replace(/ ago$/, '');
  }

  getYearMonthDaySeparately(date: Date): [year: string, month: string, day: string] {
    const twoDigits = (value: number) => String(value).padStart(2, '0');
    return [String(date.getFullYear()).padStart(4, '0'), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())];
  }

  // No screen asks for what follows yet

  /** The device clock in milliseconds. */
  timestamp(): number {
    return Date.now();
  }

  /** Turns an instant of the device's clock into one of the server's clock. */
  syncToServerTime(date: Dayjs): Dayjs {
    return date.subtract(this.timeOffsetMs, 'millisecond');
  }

  /** The device clock in whole Unix seconds. */
  unixTimestamp(): number {
    return Math.floor(Date.now() / 1000);
  }

  timestampDifference(ms: number): number {
    return Date.now() - ms;
  }

  timeUntil(ms: number): number {
    return ms - Date.now();
  }

  /** Tenths of seconds since the given instant in milliseconds. */
  countdownTime(ms: number): number {
    return Math.round((Date.now() - ms) / 100);
  }

  /**
   * Seconds past the target: negative before it, rising through 0. Never ends by itself.
   * @param target instant in milliseconds; one that has passed counts as lying as far ahead
   * @param hundredths ten values a second with two decimals, instead of one whole value a second
   */
  countdownUntilTime(target: number, hundredths = true): Observable<number> {
    const now = Date.now();
    const end = now + Math.abs(now - target);
    return interval(hundredths ? 100 : 1000).pipe(
      map(() => {
        const ms = Date.now() - end;
        return hundredths ? Math.round(ms / 10) / 100 : Math.round(ms / 1000);
      }),
    );
  }

  /** @param text in the form "MMM DD, YYYY HH:mm" */
  isAfterCurrentDate(text: string): boolean {
    return this.serverNew().isSameOrAfter(DateFactory.new(text, 'MMM DD, YYYY HH:mm'), 'minute');
  }

  /** 20260903 for 3 September 2026. */
  getYearMonthDay(date: Date): number {
    return Number(this.getYearMonthDaySeparately(date).join(''));
  }

  /** 202609 in September 2026. */
  getCurrentYearMonth(): number {
    return Math.floor(this.getYearMonthDay(new Date(serverClock.now())) / 100);
  }

  getCurrentDay(): string {
    return DateFactory.new().format('ddd D MMM');
  }
}
