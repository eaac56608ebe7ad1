import type { TranslateService } from '@ngx-translate/core';
import { escapeMarkup } from './escape-markup';

/**
 * A text by its translation key. Give the parameters as they are: whoever shows the text escapes them where it must.
 */
export interface Phrase {
  key: string;
  params?: Record<string, unknown>;
}

/** What the user is told: a phrase, or a text that is already translated (and escaped, where it is shown as markup). */
export type Wording = Phrase | string;

/** Translates a wording for a place that shows it literally. */
export function asText(translate: TranslateService, wording: Wording): string {
  return typeof wording === 'string' ? wording : translate.instant(wording.key, wording.params);
}

/** Translates a wording for a place that shows markup. Markup in its parameters is escaped. */
export function asMarkup(translate: TranslateService, wording: Wording): string {
  return typeof wording === 'string' ? wording : translate.instant(wording.key, escapeParams(wording.params));
}

/** Escapes texts only: numbers and dates stay what they are, for plurals and formats. */
export function escapeParams(params: Phrase['params'] = {}): Record<string, unknown> {
  const escape = (value: unknown) => (typeof value === 'string' || Array.isArray(value) ? escapeMarkup(value) : value);
  return Object.fromEntries(Object.entries(params).map(([name, value]) => [name, escape(value)]));
}
