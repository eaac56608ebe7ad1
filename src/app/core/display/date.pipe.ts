import { inject, Pipe, type PipeTransform } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { CountryDateFormat } from './country-date-format';
import { DateFactory, type DateValue, type Dayjs, serviceZone } from './date-factory';
import { TimeService } from './time.service';

/** Formats of Unix seconds, in the device's zone. */
const unixFormats: Record<string, string> = {
  unix: 'DD MMM YY, HH:mm',
  unix2: 'Do MMMM YY, HH:mm',
  unix3: 'Do MMMM',
  unix3a: 'D MMMM YYYY',
  unix5: 'D MMM, HH:mm:ss',
  unix6: 'DD-MMM-YYYY, HH:mm',
  unix7: 'DD MMM YYYY',
  unix9: 'Do MMMM',
  unix9b: 'Do MMM',
  unix10: 'DD MMM YY',
};

/** The date library's short formats, by option. Only Moroccan Arabic shows its dates in them. */
const localisedFormats: Record<string, string> = {
  unix: 'lll',
  unix2: 'lll',
  unix3: 'lll',
  unix4: 'lll',
  unix5: 'lll',
  unix6: 'lll',
  unix7: 'll',
  datetime: 'lll',
  datetime2: 'lll',
  date: 'll',
  toDate: 'll',
  timeLocal: 'LT',
};

/**
 * Short name of a time zone, such as "BST" or "AEDT", which the date library gives only as an offset: it speaks
 * American English.
 */
function localZoneName(date: Dayjs, timeZone = ''): string | undefined {
  const locale = { Europe: 'en-GB', Australia: 'en-AU' }[timeZone.split('/')[0]];
  if (!locale) return undefined;
  try {
    const parts = new Intl.DateTimeFormat(locale, { timeZone, timeZoneName: 'short' }).formatToParts(date.valueOf());
    return parts.find(({ type }) => type === 'timeZoneName')?.value;
  } catch {
    // The browser doesn't know this time zone.
    return undefined;
  }
}

let dayAtService: Intl.DateTimeFormat | undefined;

interface TimeSpan {
  start: DateValue;
  end: DateValue;
  suffix?: boolean;
}

/**
 * Shows a date or time as a named option says, in the organisation's zone where the option asks for it. About half of
 * the options have no page that uses them yet, and some of these do the same as others.
 */
@Pipe({ name: 'qlvDate' })
export class DatePipe implements PipeTransform {
  private readonly store = inject(AppStore);
  private readonly time = inject(TimeService);

  /**
   * @param value a date, a text, or Unix seconds, as the option wants it
   * @param zone IANA name
   * @param _now a ticking clock's time, by which "in 2 minutes" becomes "in a minute"
   */
  transform(
    value: unknown,
    option: string,
    zone?: string | null,
    format?: string | null,
    _now?: number,
  ): string | undefined {
    if (!value) return '';
    if (value === '-') return '-';
    if (option === 'consistentMidnight') {
      return this.getConsistentMidnightDate(value as string | number, format ?? 'DD MMM YYYY');
    }
    if (DateFactory.locale === 'ar-ma' && this.hasLocalisedOption(option)) {
      return this.useLocalisedDateFormat(value, option);
    }
    if (Object.hasOwn(unixFormats, option)) return this.seconds(value).format(unixFormats[option]);
    return this.options[option]?.(value, zone || undefined, format ?? undefined);
  }

  private readonly options: Record<string, (value: unknown, zone?: string, format?: string) => string | undefined> = {
    datetime: (value) => this.inOrgZone(this.read(value)).format('DD MMM YY, HH:mm'),
    date: (value) => this.readDay(value).format('D MMMM YYYY'),
    datetime2: (value) => this.read(value).format('D MMMM YYYY, HH:mm'),
    toDate: (value) => this.read(value).format('DD MMMM YYYY'),
    unix4: (value) => this.inOrgZone(this.seconds(value)).format(`${this.orgZone ? 'D' : 'Do'} MMMM YYYY, HH:mm`),
    unix4b: (value) =>
      this.inOrgZone(this.seconds(value)).format(this.orgZone ? 'DD MMM YYYY, HH:mm' : 'Do MMMM YYYY, HH:mm'),
    unix8a: (value, zone) => zone && this.seconds(value).tz(zone).format('DD-MMM-YYYY'),
    unix8b: (value, zone) => {
      const date = this.seconds(value);
      return (zone ? date.tz(zone) : this.inOrgZone(date)).format('HH:mm');
    },
    timeLocal: (value) => this.timeLocal(value).format('HH:mm'),
    between: (value) => {
      const { start, end, suffix } = value as TimeSpan;
      return this.time.between(start, end, suffix);
    },
    daysago: (value) => this.time.daysAgo(value as DateValue),
    fromNow: (value) =>
      this.time.between(this.time.serverNew(), this.time.serverNew(value as string, 'MMM DD, YYYY HH:mm')),
    relative: (value) => this.time.timeFromNow(Number(value)),
    relativeUtc: (value, _zone, format) =>
      this.time.clean(this.time.serverUtc(value as string, format).from(this.time.serverNew())),
    toSixWeeks: (value) => this.seconds(value).add(6, 'week').from(this.seconds(value)),
    relativeDateOnly: (value) => this.time.removeIn(this.time.removeAgo(this.time.timeFromNow(Number(value)))),
    daysDiff: (value) =>
      String(Math.abs(DateFactory.daysBetween(DateFactory.atService(), DateFactory.new(value as DateValue)))),
    mysqlTime: (value) => String(value).split(':').slice(0, 2).join(':'),
    dateCustom: (value, _zone, format) => this.read(value).format(format),
    dateCustomHtml: (value, _zone, format) =>
      this.addOrdinalSuperscripts(DateFactory.new(value as DateValue).format(format)),
    dateCustomTz: (value, zone, format) => this.inZone(this.read(value), zone).format(format),
    dateCustomClient: (value, _zone, format) => DateFactory.new(value as DateValue).format(format),
    dateCustomTzClient: (value, zone, format) => this.inZone(DateFactory.new(value as DateValue), zone).format(format),
    fromUnixSeconds: (value, _zone, format) => this.seconds(value).format(format),
    fromUnixSecondsTz: (value, zone, format) => this.inZone(this.seconds(value), zone).format(format),
    timeCustom: (value, _zone, format) => this.read(value).format(format),
    timeCustomTz: (value, zone, format) => this.inZone(this.read(value), zone).format(format),
    datetimeFull: (value) => this.inOrgZone(this.read(value)).format('LLLL'),
    tzDate: (value, zone, format) => this.tzDate(value, zone ?? this.orgZone, format ?? 'D MMM YYYY'),
    to12HourClock: (value) => DateFactory.new(value as DateValue).format('h.mm a'),
    tzName: (value, zone) => {
      const date = this.inZone(this.read(value), zone);
      const name = localZoneName(date, zone) ?? date.format('z');
      return /^[+-]/.test(name) ? `GMT${name}` : name;
    },
    /** Nothing where the zone is that of the organisation, whose readers need no explanation. */
    tzNameElsewhere: (value, zone) => {
      const own = this.orgZone ?? Intl.DateTimeFormat().resolvedOptions().timeZone;
      return zone && zone !== own ? this.transform(value, 'tzName', zone) : '';
    },
    dayHourMin: (value) => this.dayHourMin(Number(value)),
  };

  /**
   * Formats the day that it is at the service, so that every device shows the same day, wherever it stands.
   * @param value an instant in unix seconds (ten digits) or in milliseconds
   */
  getConsistentMidnightDate(value: string | number, format: string): string {
    const isSeconds = String(value).length === 10;
    const instant = DateFactory.new(Number(value) * (isSeconds ? 1000 : 1));
    if (!instant.isValid()) return instant.format(format);
    // This is many times quicker than the date library's time zones. Swedish dates read YYYY-MM-DD.
    dayAtService ??= new Intl.DateTimeFormat('sv', { timeZone: serviceZone });
    return DateFactory.new(dayAtService.format(instant.toDate())).format(format);
  }

  /** Gives markup in which the "st" of "1st" is raised. */
  addOrdinalSuperscripts(text: string): string {
    return text.replace(/(\d+)(st|nd|rd|th)/g, '$1<sup>$2</sup>&nbsp;');
  }

  hasLocalisedOption(option: string): boolean {
    return Object.hasOwn(localisedFormats, option);
  }

  useLocalisedDateFormat(value: unknown, option: string): string {
    return this.readAs(value, option).format(localisedFormats[option]);
  }

  private readAs(value: unknown, option: string): Dayjs {
    if (option === 'unix4') return this.inOrgZone(this.seconds(value));
    if (option.startsWith('unix')) return this.seconds(value);
    if (option === 'datetime') return this.inOrgZone(this.read(value));
    if (option === 'date') return this.readDay(value);
    return option === 'timeLocal' ? this.timeLocal(value) : this.read(value);
  }

  private get orgZone(): string | undefined {
    return this.store.org?.tzLocation || undefined;
  }

  private inOrgZone(date: Dayjs): Dayjs {
    return this.inZone(date, this.orgZone);
  }

  private inZone(date: Dayjs, zone: string | undefined): Dayjs {
    return zone ? date.tz(zone) : date;
  }

  private read(value: unknown): Dayjs {
    return this.time.serverNew(value as DateValue);
  }

  private readDay(value: unknown): Dayjs {
    return typeof value === 'string' ? this.time.serverNew(value, 'DD-MM-YYYY') : this.read(value);
  }

  private seconds(value: unknown): Dayjs {
    return this.time.serverUnix(Number(value));
  }

  /** Takes a time of day on the device's clock and gives it as the organisation's clock shows it. */
  private timeLocal(value: unknown): Dayjs {
    return this.time.serverNew(value as string, 'HH:mm:ss').tz(this.orgZone ?? 'UTC');
  }

  private tzDate(value: unknown, zone: string | undefined, format: string): string {
    if (!zone) return '';
    const date = typeof value === 'number' ? this.time.serverUnix(value, zone) : this.read(value).tz(zone);
    const { org, languageSettings } = this.store;
    return date.format(CountryDateFormat.formatByCountry(format, org?.country, languageSettings?.code));
  }

  /** A countdown in English, such as "in 1 day, 2 hours and 5 minutes"; only "in" once the instant has passed. */
  private dayHourMin(seconds: number): string {
    const minutes = Math.max(0, Math.floor((seconds * 1000 - serverClock.now()) / 60_000));
    const count = (number: number, unit: string) => (number ? ` ${number} ${unit}${number === 1 ? '' : 's'}` : '');
    const days = count(Math.floor(minutes / 1440), 'day');
    const hours = count(Math.floor((minutes % 1440) / 60), 'hour');
    const rest = count(minutes % 60, 'minute');
    const comma = days && (hours || rest) ? ',' : '';
    const and = rest && (days || hours) ? ' and' : '';
    return `in${days}${comma}${hours}${and}${rest}`;
  }
}
