import dayjs, { type Dayjs } from 'dayjs';
import advancedFormat from 'dayjs/plugin/advancedFormat.js';
import customParseFormat from 'dayjs/plugin/customParseFormat.js';
import isBetween from 'dayjs/plugin/isBetween.js';
import isSameOrAfter from 'dayjs/plugin/isSameOrAfter.js';
import isSameOrBefore from 'dayjs/plugin/isSameOrBefore.js';
import isoWeek from 'dayjs/plugin/isoWeek.js';
import localizedFormat from 'dayjs/plugin/localizedFormat.js';
import relativeTime from 'dayjs/plugin/relativeTime.js';
import timezone from 'dayjs/plugin/timezone.js';
import utc from 'dayjs/plugin/utc.js';
import 'dayjs/locale/en-gb.js';
import { loadCode } from '#app/core/platform/load-code';
import { untilLoaded } from '#app/core/platform/once';
import { serverClock } from '#app/core/state/server-clock';

export type { Dayjs } from 'dayjs';

/** What a date can be read from; a number is milliseconds. */
export type DateValue = string | number | Date | Dayjs | null | undefined;

const localeLoaders: Record<string, () => Promise<unknown>> = {
  'ar-ma': () => import('dayjs/locale/ar-ma.js'),
  cy: () => import('dayjs/locale/cy.js'),
  de: () => import('dayjs/locale/de.js'),
  es: () => import('dayjs/locale/es.js'),
  fr: () => import('dayjs/locale/fr.js'),
  nl: () => import('dayjs/locale/nl.js'),
  pl: () => import('dayjs/locale/pl.js'),
  pt: () => import('dayjs/locale/pt.js'),
  ro: () => import('dayjs/locale/ro.js'),
  sv: () => import('dayjs/locale/sv.js'),
  uk: () => import('dayjs/locale/uk.js'),
};

/** Where the service is at home. Its days begin and end by the clocks there. */
export const serviceZone = 'Europe/London';

/** Matches a text with an offset of its own. Such a text is an instant, whatever zone it is shown in. */
const namesOffset = /(?:z|[+-]\d\d:?\d\d)$/i;

/** Whether the browser knows a time zone, by its name. Asking it is slow, and a calendar asks for each of its days. */
const knownZones = new Map<string, boolean>();

/** Time zones that were given a new name, with the older name by which older browsers know them. */
const olderNames: Readonly<Record<string, string>> = {
  'America/Ciudad_Juarez': 'America/Denver',
  'America/Nuuk': 'America/Godthab',
  'Europe/Kyiv': 'Europe/Kiev',
  'Pacific/Kanton': 'Pacific/Enderbury',
};

/** The name by which the browser knows a time zone. */
const knownName = (timeZone: string | null | undefined): string | undefined =>
  [timeZone, olderNames[timeZone ?? '']].find((name) => !!name && DateFactory.isValidTimeZone(name)) ?? undefined;

/**
 * Shows times on the device's clock where the browser doesn't know the time zone; the date library alone would throw.
 */
const onlyKnownZones: dayjs.PluginFunc = (_options, { prototype }) => {
  const { tz } = prototype;
  prototype.tz = function (timeZone, keepLocalTime) {
    const known = knownName(timeZone);
    return timeZone && !known ? this.local() : tz.call(this, known, keepLocalTime);
  };
};

/**
 * Makes all dates of the client, and gives the date library its plugins and locales. Without a value, a method makes
 * the present time, on the service's clock.
 */
export class DateFactory {
  private static installed = false;
  private static wantedLocale = 'en-gb';

  static installPlugins(): void {
    if (this.installed) return;
    this.installed = true;
    dayjs.extend(utc);
    dayjs.extend(timezone);
    dayjs.extend(onlyKnownZones);
    dayjs.extend(customParseFormat);
    dayjs.extend(relativeTime);
    dayjs.extend(advancedFormat);
    dayjs.extend(localizedFormat);
    dayjs.extend(isBetween);
    dayjs.extend(isSameOrAfter);
    dayjs.extend(isSameOrBefore);
    dayjs.extend(isoWeek);
    dayjs.locale('en-gb');
  }

  /**
   * Reads a date. Where the browser knows `timeZone`, a text is taken as the time on a clock there, and `format` is
   * ignored.
   */
  static new(value?: DateValue, format?: string | null, timeZone?: string | null): Dayjs {
    this.installPlugins();
    const known = knownName(timeZone);
    if (known) {
      if (value == null) return dayjs(serverClock.now()).tz(known);
      if (typeof value === 'string' && !(value.includes(':') && namesOffset.test(value))) {
        return dayjs.tz(value, known);
      }
      return dayjs(value).tz(known);
    }
    if (value == null) return dayjs(serverClock.now());
    if (!format) return dayjs(value);
    const date = dayjs(value, format);
    // The text may hold English month names, whatever the language of the screen.
    return date.isValid() ? date : dayjs(value, format, 'en').locale(dayjs.locale());
  }

  /** The present time as it is in a time zone; without one, where the device is. */
  static now(timeZone: string | null | undefined): Dayjs {
    return this.new(null, null, timeZone);
  }

  /**
   * What a calendar and a clock on the wall show at the service. Count the days of a subscription from here: elsewhere in
   * the world it is another day for hours. The result is good for that alone, since it is no instant.
   * @param ms now, in milliseconds
   */
  static atService(ms = serverClock.now()): Dayjs {
    return this.new(this.new(ms, null, serviceZone).format('YYYY-MM-DDTHH:mm:ss.SSS'));
  }

  static unix(seconds: number, timeZone?: string | null): Dayjs {
    this.installPlugins();
    const date = dayjs.unix(seconds);
    return timeZone ? date.tz(timeZone) : date;
  }

  static utc(value?: DateValue, format?: string | null, timeZone?: string | null): Dayjs {
    this.installPlugins();
    const date = dayjs.utc(value ?? serverClock.now(), format ?? undefined);
    return timeZone ? date.tz(timeZone) : date;
  }

  /** How many midnights lie between two dates. It is negative if `to` is on an earlier day than `from`. */
  static daysBetween(from: Dayjs, to: Dayjs): number {
    return to.startOf('day').diff(from.startOf('day'), 'day');
  }

  static isDate(value: unknown): value is Dayjs {
    return dayjs.isDayjs(value);
  }

  static isValidTimeZone(timeZone: string): boolean {
    let isKnown = knownZones.get(timeZone);
    if (isKnown === undefined) {
      try {
        isKnown = !!new Intl.DateTimeFormat(undefined, { timeZone });
      } catch {
        isKnown = false;
        console.warn(`Invalid time zone specified: ${timeZone}`);
      }
      knownZones.set(timeZone, isKnown);
    }
    return isKnown;
  }

  /** The library's name of the locale in force, in lower case: "en-gb", "ar-ma", "fr". */
  static get locale(): string {
    this.installPlugins();
    return dayjs.locale();
  }

  /**
   * Loads and applies a locale for all dates made from now on. A language that the library lacks shows English ones, and
   * so does one whose dates can't be loaded, until they are there.
   * @param code a language code of the client, such as "fr-FR" or "en-GB"
   */
  static async setLocale(code: string): Promise<void> {
    this.installPlugins();
    const wanted = code.toLowerCase();
    const language = wanted.split('-')[0];
    const locale = wanted === 'en-us' ? 'en' : ([wanted, language].find((name) => name in localeLoaders) ?? 'en-gb');
    this.wantedLocale = locale;
    const isWanted = () => this.wantedLocale === locale;
    const load = async () => {
      if (locale in localeLoaders) await loadCode(localeLoaders[locale]);
      if (isWanted()) dayjs.locale(locale);
    };
    await untilLoaded('Dates are English:', load, isWanted);
    if (isWanted() && dayjs.locale() !== locale) dayjs.locale('en-gb');
  }
}
