import { inject, Service } from '@angular/core';
import { LocaleService } from './locale.service';

/** Writes a speed, the seconds that a pupil needs for a question. */
@Service()
export class VorlspeedService {
  private readonly locale = inject(LocaleService);
  /** Making one is slow, and a heatmap writes hundreds of speeds at a time. */
  private readonly formats = new Map<string, Intl.NumberFormat>();

  /** @param value seconds; above 100 it is milliseconds. 999 and "x" stand for "no speed yet" */
  transform(value: unknown, suffix = '', allowZero = false, locale = this.locale.current()): string {
    const speed = Number(value);
    if ((!speed && !allowZero) || value === '-' || value === 'x' || speed === 999) return '-';
    const seconds = Math.round((speed > 100 ? speed / 1000 : speed) * 100) / 100;
    if (locale === 'ar-SA') return seconds.toFixed(2) + suffix;
    // From ten seconds on a single decimal is left as it is.
    const minimumFractionDigits = seconds < 10 || Number.isInteger(seconds) ? 2 : 1;
    const key = `${locale} ${minimumFractionDigits}`;
    const format =
      this.formats.get(key) ?? new Intl.NumberFormat(locale, { minimumFractionDigits, maximumFractionDigits: 2 });
    this.formats.set(key, format);
    return format.format(seconds) + suffix;
  }
}
