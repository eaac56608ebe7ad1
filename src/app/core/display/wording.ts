import type { TranslateService } from '@ngx-translate/core';
import { escapeMarkup } from './escape-markup';

/** A text by its key. The parameters are given as they are: whoever shows the text escapes them where it must. */
export interface Phrase {
  key: string;
  params?: Record<string, unknown>;
}

/** What the user is told: a phrase, or a text that is translated (and escaped, where it is markup) already. */
export type Wording = Phrase | string;

/** For a place that shows its text as it is. */
export function asText(translate: TranslateService, wording: Wording): string {
  return typeof wording === 'string' ? wording : translate.instant(wording.key, wording.params);
}

/** For a place that shows markup: that of the text counts, that of its parameters doesn't. */
export function asMarkup(translate: TranslateService, wording: Wording): string {
  return typeof wording === 'string' ? wording : translate.instant(wording.key, escapeParams(wording.params));
}

/** Numbers and dates stay what they are, for plurals and formats. */
export function escapeParams(params: Phrase['params'] = {}): Record<string, unknown> {
  const escape = (value: unknown) => (typeof value === 'string' || Array.isArray(value) ? escapeMarkup(value) : value);
  return Object.fromEntries(Object.entries(params).map(([name, value]) => [name, escape(value)]));
}
