import { inject, Service } from '@angular/core';
import { LocaleService } from './locale.service';

/** Speeds come in seconds or in milliseconds: no pupil needs more than 100 seconds for a question. */
export const inSeconds = (speed: number): number => (speed > 100 ? speed / 1000 : speed);

/** Writes a speed, the seconds that a pupil needs for a question. */
@Service()
export class VorlspeedService {
  private readonly locale = inject(LocaleService);

  /** @param value seconds or milliseconds; 999 and "x" stand for "no speed yet" */
  transform(value: unknown, suffix = '', allowZero = false, locale = this.locale.current()): string {
    const speed = Number(value);
    if ((!speed && !allowZero) || value === '-' || value === 'x' || speed === 999) return '-';
    const seconds = Math.round(inSeconds(speed) * 100) / 100;
    if (locale === 'ar-SA') return seconds.toFixed(2) + suffix;
    // From ten seconds on, a second decimal that is 0 is left out.
    const minimumFractionDigits = seconds < 10 || Number.isInteger(seconds) ? 2 : 1;
    return this.locale.format(seconds, { minimumFractionDigits, maximumFractionDigits: 2 }, locale) + suffix;
  }
}
