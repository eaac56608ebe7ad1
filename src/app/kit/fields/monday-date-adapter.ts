import { inject, type Provider, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { DateAdapter, MAT_DATE_FORMATS, MAT_NATIVE_DATE_FORMATS, NativeDateAdapter } from '@angular/material/core';
import { TranslateService } from '@ngx-translate/core';
import { LocaleService } from '#app/kit/pipes/locale.service';

/** For the `providers` of every component that shows one of Material's calendars or date fields. */
export function provideCalendar(): Provider[] {
  return [
    { provide: DateAdapter, useClass: MondayDateAdapter },
    { provide: MAT_DATE_FORMATS, useValue: MAT_NATIVE_DATE_FORMATS },
  ];
}

/** Making a formatter takes many times longer than using it, and a calendar formats each of its days at every pick. */
const formatters = new Map<string, Intl.DateTimeFormat>();

/** Calendars of the client begin their weeks on Monday, and write and read days in the user's language. */
@Service({ autoProvided: false })
class MondayDateAdapter extends NativeDateAdapter {
  private readonly language = inject(LocaleService);

  constructor() {
    super();
    this.followLanguage();
    inject(TranslateService)
      .onLangChange.pipe(takeUntilDestroyed())
      .subscribe(() => this.followLanguage());
  }

  override getFirstDayOfWeek(): number {
    return 1;
  }

  override format(date: Date, displayFormat: Intl.DateTimeFormatOptions): string {
    const key = JSON.stringify([this.locale, displayFormat]);
    const formatter =
      formatters.get(key) ?? new Intl.DateTimeFormat(this.locale, { ...displayFormat, timeZone: 'utc' });
    formatters.set(key, formatter);
    // The device's time is passed on as UTC, since a formatter would keep the time zone in which it was made.
    return formatter.format(date.getTime() - date.getTimezoneOffset() * 60_000);
  }

  /** Reads a typed day in the order in which it is shown; the browser by itself takes 03/04 for the 4th of March. */
  override parse(value: unknown): Date | null {
    if (typeof value !== 'string') return super.parse(value);
    if (!value.trim()) return null;
    const numbers = value.match(/\d+/g) ?? [];
    if (numbers.length !== 3) return this.invalid();
    const order: string[] = numbers[0].length === 4 ? ['year', 'month', 'day'] : this.shownOrder();
    const [year, month, day] = ['year', 'month', 'day'].map((part) => Number(numbers[order.indexOf(part)]));
    const date = new Date(year < 100 ? 2000 + year : year, month - 1, day);
    return date.getMonth() === month - 1 && date.getDate() === day ? date : this.invalid();
  }

  private shownOrder(): string[] {
    const parts = new Intl.DateTimeFormat(this.locale).formatToParts();
    return parts.map(({ type }) => type).filter((type) => type !== 'literal');
  }

  /** Sets the calendars to the language in force. Arabic pages show the Western calendar and digits. */
  private followLanguage(): void {
    const locale = this.language.current();
    this.setLocale(locale === 'ar-SA' ? 'ar-MA' : locale);
  }
}
