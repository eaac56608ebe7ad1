import { inject, Pipe, type PipeTransform } from '@angular/core';
import { LanguageService } from '#app/shell/i18n/language.service';

/** Seconds for a question, from the correct answers of a minute. No screen uses it yet. */
@Pipe({ name: 'gamespeed' })
export class GameSpeedPipe implements PipeTransform {
  private readonly language = inject(LanguageService);

  transform(correct: number | null | undefined): string {
    if (!correct) return '-';
    const seconds = (60 / correct).toFixed(2);
    const locale = this.language.currentLocale();
    // Arabic pages show Western digits.
    return locale === 'ar-SA' ? seconds : Number(seconds).toLocaleString(locale);
  }
}
