/*
 * Wires the translation library to this folder's loader, parser and fallback. `useExisting` shares
 * one loader instance, so the fallback handler sees the English texts that it loaded.
 */
import { LOCALE_ID, type EnvironmentProviders, type Provider } from '@angular/core';
import {
  MissingTranslationHandler,
  provideTranslateService,
  TranslateLoader,
  TranslateParser,
  TranslateService,
} from '@ngx-translate/core';
import { EnglishFallbackHandler } from './english-fallback.handler';
import { IcuParser } from './icu-parser';
import { TranslationFileLoader } from './translation-file.loader';

export function provideTranslations(): (Provider | EnvironmentProviders)[] {
  return [
    provideTranslateService({
      loader: { provide: TranslateLoader, useExisting: TranslationFileLoader },
      parser: { provide: TranslateParser, useClass: IcuParser },
      missingTranslationHandler: { provide: MissingTranslationHandler, useExisting: EnglishFallbackHandler },
    }),
    {
      provide: LOCALE_ID,
      // Runs once, when the locale is first injected; a later change of language does not alter
      // this value.
      useFactory: (translate: TranslateService) => translate.getCurrentLang() ?? 'en-GB',
      deps: [TranslateService],
    },
  ];
}
