import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { loadCode } from '#app/core/platform/load-code';
import { LanguageService } from '#app/shell/i18n/language.service';
import { english, joinWords, numberWords, splitWords } from '#app/game/voice/listening/number-words';

/** What is needed of a question to speak it; `internal` tells which number is hidden. */
interface SpokenQuestion {
  left: number;
  right: number;
  operator: string;
  internal?: 0 | 1 | 2 | false;
}

/** The words that a pupil says and hears, in the language in use. */
@Service()
export class VoiceLanguageService {
  private readonly language = inject(LanguageService);
  private readonly translate = inject(TranslateService);

  private locale = '';
  private numberWordMap = new Map<string, number>();
  private repeatCommands: string[] = [];

  constructor() {
    this.initialize();
  }

  /**
   * Prepares for the language in use, if it has changed. English numbers are understood until its own have been loaded.
   */
  initialize(): void {
    const locale = this.language.currentLocale();
    if (locale === this.locale) return;
    this.locale = locale;
    this.repeatCommands = ['repeat', 'sayWhat', 'again'].map((name) =>
      String(this.translate.instant(`voiceRecognitionCommands.${name}`)).toLowerCase(),
    );
    this.useNumbers(numberWords(english));
    if (!locale.startsWith('en')) void this.loadNumberWords(locale);
  }

  isRepeatCommand(text: string): boolean {
    const heard = normalise(text);
    return this.repeatCommands.some((phrase) => phrase && heard.includes(phrase));
  }

  parseNumber(text: string): number | undefined {
    const heard = normalise(text);
    const written = Number.parseFloat(heard);
    if (Number.isFinite(written)) return Math.abs(written);
    const words = splitWords(heard);
    return this.fuzzyMatchWord(words.join('')) ?? this.longestNumber(words);
  }

  formatQuestionForSpeech({ left, right, operator, internal }: SpokenQuestion): string {
    const text = (key: string) => String(this.translate.instant(`PLAY.game.${key}`));
    const times = () => text('times') || text('multipliedBy');
    const spoken: Record<string, () => string> = {
      '+': () => 'plus',
      '-': () => 'minus',
      '*': times,
      '×': times,
      m: times,
      '/': () => text('dividedBy'),
      d: () => text('dividedBy'),
    };
    const word = spoken[operator]?.() ?? operator;
    if (internal === 1) return [text('what'), word, left, text('is'), right].join(' ');
    if (internal === 2) return [left, word, text('what'), text('is'), right].join(' ');
    return [left, word, right].join(' ');
  }

  /**
   * The number in what was said: the longest sequence of words that is one, so that "eight sevens are fifty-six" is 56.
   * Among equally long ones the first counts.
   */
  private longestNumber(words: readonly string[]): number | undefined {
    for (let length = words.length; length > 0; length--) {
      for (let start = 0; start + length <= words.length; start++) {
        const value = this.numberWordMap.get(words.slice(start, start + length).join(''));
        if (value !== undefined) return value;
        const digits = length === 1 ? /\d+/.exec(words[start])?.[0] : undefined;
        if (digits) return Number(digits);
      }
    }
    return undefined;
  }

  /** The number with this name, or else the first one whose name differs by one letter. */
  private fuzzyMatchWord(heard: string): number | undefined {
    if (!heard) return undefined;
    let close: number | undefined;
    for (const [word, value] of this.numberWordMap) {
      const distance = distanceTo(word, heard);
      if (distance === 0) return value;
      if (distance === 1) close ??= value;
    }
    return close;
  }

  private async loadNumberWords(locale: string): Promise<void> {
    const module = await loadCode(() => import('#app/game/voice/listening/foreign-number-words')).catch(() => null);
    if (locale !== this.locale) return;
    // English numbers and digits are still understood; most browsers write numbers in digits. The next question tries
    // again.
    if (!module) this.locale = '';
    const numerals = module?.foreignNumerals[locale.split('-')[0]];
    if (numerals) this.useNumbers(numberWords(numerals));
  }

  /** Uses these number words, and those that the language's own texts add. */
  private useNumbers(words: Map<string, number>): void {
    const texts: unknown = this.translate.instant('voiceRecognitionNumbers');
    if (texts && typeof texts === 'object') {
      for (const [value, name] of Object.entries(texts)) words.set(joinWords(String(name)), Number(value));
    }
    this.numberWordMap = words;
  }
}

const normalise = (text: string): string =>
  text
    .trim()
    .toLowerCase()
    .replace(/[\u0660-\u0669]/g, (digit) => String(digit.charCodeAt(0) - 0x660));

/** How many letters differ, compared place by place. It stops counting at 2. */
function distanceTo(word: string, heard: string): number {
  let distance = Math.abs(word.length - heard.length);
  const shared = Math.min(word.length, heard.length);
  for (let place = 0; place < shared && distance < 2; place++) if (word[place] !== heard[place]) distance++;
  return Math.min(distance, 2);
}
