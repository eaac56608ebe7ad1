import { inject, Service } from '@angular/core';
import {
  TranslateParser,
  type MissingTranslationHandler,
  type MissingTranslationHandlerParams,
  type StrictTranslation,
} from '@ngx-translate/core';
import { TranslationFileLoader } from './translation-file.loader';

/** Answers keys that the language's document lacks with the English text; what no document holds shows as its key. */
@Service()
export class EnglishFallbackHandler implements MissingTranslationHandler {
  private readonly loader = inject(TranslationFileLoader);
  private readonly parser = inject(TranslateParser);

  handle({ key, interpolateParams }: MissingTranslationHandlerParams): StrictTranslation {
    const english = this.loader.english();
    if (!english) {
      // Whoever reads the key in a template reads it again once the texts are here.
      queueMicrotask(() => this.loader.loadEnglish());
      return key;
    }
    let found: StrictTranslation = english;
    for (const part of key.split('.')) {
      found = typeof found === 'object' && found && !Array.isArray(found) ? found[part] : undefined;
    }
    if (!found) return key;
    return typeof found === 'string' ? this.parser.interpolate(found, interpolateParams, { key, lang: 'en' }) : found;
  }
}
