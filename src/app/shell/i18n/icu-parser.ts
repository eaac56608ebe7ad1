import { Injectable, signal } from '@angular/core';
import { TranslateParser, type InterpolateFunction, type InterpolationContext } from '@ngx-translate/core';
import type { IntlMessageFormat } from 'intl-messageformat';
import { AppInfoService } from '#app/core/config/app-info.service';
import { loadCode } from '#app/core/platform/load-code';
import { untilLoaded } from '#app/core/platform/once';

type Message = ReturnType<IntlMessageFormat['getAst']>;
type Values = Record<string, unknown>;

/** The compiler of ICU texts. If it comes late, what shows is formatted anew. */
const compiler = signal<typeof IntlMessageFormat | undefined>(undefined);

let compilerAsked: Promise<void> | undefined;

/**
 * Loads the compiler of ICU texts, and never fails. It comes with the full texts, since the start page does without.
 */
export const loadCompiler = (): Promise<void> =>
  (compilerAsked ??= untilLoaded('Texts show as they are written:', async () =>
    compiler.set((await loadCode(() => import('intl-messageformat'))).IntlMessageFormat),
  ));

/** Languages written from right to left. Marks around each argument keep a Latin name in its place in the line. */
const rightToLeft = /^(ar|fa|he|ur)\b/;
const rightToLeftMark = '\u200F';

/**
 * Formats ICU texts. Each is compiled when it is first shown, by the plural rules of the language whose document held
 * it, and HTML tags in it stay text. The argument `app`, by which texts name things as the edition does, is always
 * there.
 */
@Injectable()
export class IcuParser extends TranslateParser {
  private readonly compiled = new Map<string, IntlMessageFormat | null>();
  private readonly edition = { app: AppInfoService.getAppInfo().id };

  override interpolate(
    text: string | InterpolateFunction,
    values: Values = {},
    context?: InterpolationContext,
  ): string | undefined {
    if (typeof text === 'function') return text(values, context);
    return this.format(text, values, context?.lang ?? 'en');
  }

  /** A text that is no valid ICU message, or lacks an argument, shows with what can be filled in. */
  format(text: string, values: Values, language: string): string {
    if (!/[{}]|''/.test(text)) return text;
    const message = this.compile(text, language);
    try {
      if (message) return String(message.format({ ...this.edition, ...values } as Record<string, string>));
    } catch {
      // An argument is missing: the others are filled in below.
    }
    return substitute(text, values);
  }

  private compile(text: string, language: string): IntlMessageFormat | null {
    const MessageFormat = compiler();
    if (!MessageFormat) return null;
    const key = `${language}\n${text}`;
    let message = this.compiled.get(key);
    if (message === undefined) {
      try {
        message = new MessageFormat(text, language, undefined, { ignoreTag: true });
        if (rightToLeft.test(language)) message = new MessageFormat(fence(message.getAst()), language);
      } catch {
        message = null;
      }
      this.compiled.set(key, message);
    }
    return message;
  }
}

/**
 * Replaces `{name}` and `{ name }`; a name with dots leads into nested records. What has no value stays as it is
 * written.
 */
export function substitute(text: string, values: Values): string {
  return text.replace(/\{\s?([^{}\s]*)\s?\}/g, (placeholder, path: string) => {
    const value = valueAt(values, path);
    return value === undefined || value === null ? placeholder : String(value);
  });
}

/** A name may have dots of its own: parts that lead nowhere are read together with the next one. */
function valueAt(values: unknown, path: string): unknown {
  const parts = path.split('.');
  let found = values;
  let name = '';
  for (const [index, part] of parts.entries()) {
    name = name ? `${name}.${part}` : part;
    const next = (found as Values | null | undefined)?.[name];
    if (index === parts.length - 1) return next;
    if (typeof next === 'object' && next !== null) {
      found = next;
      name = '';
    }
  }
  return undefined;
}

/** The library's numbers for the parts of a message. */
const kinds = { literal: 0, argument: 1, select: 5, plural: 6 } as const;

/** Puts a mark before and after each argument, in the cases of plurals and choices too. */
function fence(elements: Message): Message {
  return elements.flatMap((element) => {
    if (element.type === kinds.argument) {
      const mark = { type: kinds.literal, value: rightToLeftMark } as Message[number];
      return [mark, element, mark];
    }
    if (element.type === kinds.select || element.type === kinds.plural) {
      const options = Object.fromEntries(
        Object.entries(element.options).map(([name, option]) => [name, { ...option, value: fence(option.value) }]),
      );
      return [{ ...element, options }];
    }
    return [element];
  });
}
