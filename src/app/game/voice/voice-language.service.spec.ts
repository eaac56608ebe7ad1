/*
 * Checks how heard text becomes a number, how a wish to hear the question again is recognised, and
 * how a question is put into words. The stubbed language service reads the variable `locale`, so a
 * test changes the language by assigning it and calling `initialize` again. Translations are set
 * before the service is created, because its constructor already reads them.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { LanguageService } from '#app/shell/i18n/language.service';
import { VoiceLanguageService } from './voice-language.service';

describe('VoiceLanguageService', () => {
  let locale: string;
  let words: VoiceLanguageService;

  beforeEach(() => {
    locale = 'en-GB';
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: LanguageService, useValue: { currentLocale: () => locale } satisfies Partial<LanguageService> },
      ],
    });
    const translate = TestBed.inject(TranslateService);
    // Without voiceRecognitionNumbers, `instant` returns the key itself, a string, and no number
    // words are added.
    translate.setTranslation('en', {
      voiceRecognitionCommands: { repeat: 'Repeat', sayWhat: 'Say What', again: 'Again' },
      PLAY: { game: { times: 'times', dividedBy: 'divided by', what: 'what', is: 'is' } },
    });
    translate.use('en');
    words = TestBed.inject(VoiceLanguageService);
  });

  // Rows go through the stages of `parseNumber`: leading digits (12 apples), then the whole text
  // with at most one differing letter (fife), then the longest run of words (fifty six). Letters
  // are compared by place, so "sevn" differs from "seven" in length and at the fourth letter,
  // which makes 2 and no match.
  it.each<[string, number | undefined]>([
    ['seven', 7],
    [' Twenty-five ', 25],
    ['twenty five', 25],
    ['Fifty-six.', 56],
    ['one hundred and twenty-one', 121],
    ['a hundred and twenty one', 121],
    ['one hundred twenty one', 121],
    ['three hundred sixty-one', 361],
    ['eight sevens are fifty six', 56],
    ['12 apples', 12],
    ['-4', 4],
    ['3.5', 3.5],
    ['x12y', 12],
    ['fife', 5],
    ['tin', 10],
    ['sex', 6],
    ['thirty-too', 32],
    ['sevn', undefined],
    ['for', undefined],
    ['fourty', undefined],
    ['dunno', undefined],
    ['', undefined],
  ])('hears "%s" as %s', (text, value) => expect(words.parseNumber(text)).toBe(value));

  it.each([
    ['ar-SA', 'خمسة وعشرون', 25],
    ['ar-SA', '٥٦', 56],
    ['cy-GB', 'pum deg chwech', 56],
    ['de-DE', 'hundert einundzwanzig', 121],
    ['es-ES', 'veintidós', 22],
    ['es-ES', 'cincuenta y seis', 56],
    ['fr-FR', 'soixante et onze', 71],
    ['fr-FR', 'quatre-vingt-seize', 96],
    ['fr-FR', 'quatre-vingts', 80],
    ['nl-NL', 'tweeëndertig', 32],
    ['pl-PL', 'sto czterdzieści cztery', 144],
    ['pt-PT', 'cento e vinte e um', 121],
    ['ro-RO', 'o sută douăzeci și unu', 121],
    ['sv-SE', 'sextiotre', 63],
    ['uk-UA', "п'ятдесят шість", 56],
  ])('follows the language: %s "%s"', async (language, text, value) => {
    locale = language;
    words.initialize();
    // `initialize` doesn't wait for the import of foreign number words, so the check is retried
    // until they are there.
    await vi.waitFor(() => expect(words.parseNumber(text)).toBe(value));
  });

  it('knows when the question is wanted again', () => {
    expect(['Say what?', 'repeat 5', 'again please', 'seven'].map((text) => words.isRepeatCommand(text))).toEqual([
      true,
      true,
      true,
      false,
    ]);
  });

  // With `internal` 1 the hidden number is spoken first and `left` second; with 2 the hidden one
  // takes the second place.
  it.each([
    [{ left: 7, right: 8, operator: '*' }, '7 times 8'],
    [{ left: 56, right: 8, operator: '/', internal: 0 as const }, '56 divided by 8'],
    [{ left: 7, right: 56, operator: 'm', internal: 1 as const }, 'what times 7 is 56'],
    [{ left: 56, right: 8, operator: 'd', internal: 2 as const }, '56 divided by what is 8'],
  ])('phrases a question %#', (question, spoken) => expect(words.formatQuestionForSpeech(question)).toBe(spoken));
});
