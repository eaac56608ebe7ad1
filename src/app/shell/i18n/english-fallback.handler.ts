import { inject, Service } from '@angular/core';
import {
  TranslateParser,
  type MissingTranslationHandler,
  type MissingTranslationHandlerParams,
  type StrictTranslation,
} from '@ngx-translate/core';
import { TranslationFileLoader } from './translation-file.loader';

/** Gives the English text for a key that the language's document lacks; what no document holds shows as its key. */
@Service()
export class EnglishFallbackHandler implements MissingTranslationHandler {
  private readonly loader = inject(TranslationFileLoader);
  private readonly parser = inject(TranslateParser);

  handle({ key, interpolateParams }: MissingTranslationHandlerParams): StrictTranslation {
    const english = this.loader.english();
    if (!english) {
      // Once the English texts are there, templates ask for the key again.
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
