import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';

/** The language that figures are written in. */
@Service()
export class LocaleService {
  private readonly translate = inject(TranslateService);
  private readonly appInfo = inject(AppInfoService);

  /** Making a format takes far longer than using it, and tables use the same one for every cell. */
  private readonly formats = new Map<string, Intl.NumberFormat>();

  current(): string {
    return this.translate.getCurrentLang() ?? this.appInfo.config.i18n.default.code;
  }

  /** Writes a number as the language does; Arabic pages show Western digits. */
  format(value: number, options?: Intl.NumberFormatOptions, locale = this.current()): string {
    const key = locale + JSON.stringify(options);
    if (!this.formats.has(key))
      this.formats.set(key, new Intl.NumberFormat(locale === 'ar-SA' ? 'en' : locale, options));
    return this.formats.get(key)!.format(value);
  }

  /** Writes a number with exactly these decimals, and "-" where there is none. */
  figure(value: number | null | undefined, decimals = 0, useGrouping = true): string {
    if (value == null || !Number.isFinite(value)) return '-';
    return this.format(value, { minimumFractionDigits: decimals, maximumFractionDigits: decimals, useGrouping });
  }
}
