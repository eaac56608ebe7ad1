/*
 * Checks what the number, speed, status and translation pipes return by calling transform
 * directly, without a component or template. Each test starts with a newly configured module and
 * English as the language. Tests then change the settings or the user on the store, which the
 * pipes and their services read while transform runs.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { RainbowService } from '#app/core/display/rainbow.service';
import { AppStore } from '#app/core/state/app.store';
import { CoinsPipe } from './coins.pipe';
import { EnumToArrayPipe } from './enum-to-array.pipe';
import { SpeedcolorPipe } from './speedcolor.pipe';
import { ToFixedPipe } from './to-fixed.pipe';
import { TranslateHtmlPipe } from './translate-html.pipe';
import { VorlspeedPipe } from './vorlspeed.pipe';
import { VorlstatusPipe } from './vorlstatus.pipe';

describe('pipes', () => {
  let store: AppStore;
  // The pipes call inject() in their fields, which works only in an injection context;
  // EnumToArrayPipe injects nothing, so its test uses plain new.
  const make = <T>(pipe: Type<T>): T => TestBed.runInInjectionContext(() => new pipe());

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    TestBed.inject(TranslateService).use('en-GB');
    store = TestBed.inject(AppStore);
  });

  // Shortening needs text above 16 pixels and at least 10,000 coins: 10000 / 1000 gives 10.00K,
  // while 9999 stays whole.
  it.each([
    [12345, undefined, 16, '12,345'],
    [12345, 'shorten', 16, '12,345'],
    [9999, 'shorten', 18, '9,999'],
    [10000, 'shorten', 18, '10.00K'],
    [2_500_000, 'shorten', 18, '2.50M'],
    ['many', undefined, 16, 'many'],
    [null, undefined, 16, '0'],
  ] as const)('coins: %s %s with text of %i px is %s', (value, mode, fontSize, text) => {
    store.settings = { ...store.settings, fontSize };
    expect(make(CoinsPipe).transform(value, mode)).toBe(text);
    expect(make(CoinsPipe).transform(12345, null, 'ar-SA')).toBe('12,345');
  });

  // 800 is milliseconds, 25 seconds. 999 and "x" mean "no speed yet", but the colours take 999 for milliseconds.
  it.each([
    [800, '#5fa747', '#7a7a7a'],
    [25, '#cb291d', '#f4f4f4'],
    [999, '#5fa747', '#FFF'],
    ['x', '#DEDEDE', '#FFF'],
  ])('speedcolor: %s', (value, colour, grey) => {
    expect(make(SpeedcolorPipe).transform(value)).toBe(colour);
    expect(make(SpeedcolorPipe).transform(0, 'red')).toBe('red');
    // The greys are checked last, because the setting stays on for the rest of the test.
    store.settings = { ...store.settings, colourBlind: true };
    TestBed.inject(RainbowService).init();
    expect(make(SpeedcolorPipe).transform(value)).toBe(grey);
  });

  // A level for each second; the last one takes whatever fits none.
  it.each([
    [0.4, 1],
    [2.01, 3],
    [10.2, 11],
    [14, 11],
    [-1, 11],
  ])('vorlstatus: %d seconds is level %i', (speed, level) => {
    const statuses = store.vorlStatuses as Record<number, string>;
    expect(make(VorlstatusPipe).transform(speed)).toBe(statuses[level]);
  });

  it('vorlstatus: a special status of one person is not given to others', () => {
    store.user = { vorlant_status: 'SUVHE' } as AppStore['user'];
    const pipe = make(VorlstatusPipe);
    expect(pipe.transform(3)).toBe('suvhe');
    expect(pipe.transform(3, 'full')).toBe('suvheFull');
    // A third argument, even an empty one, replaces the signed-in user's status, so 999 is treated
    // as no speed. The baseline variant below skips the special status without it.
    expect(pipe.transform(999, null, '')).toBe('newArtist');
    expect(pipe.transform('x', 'baseline')).toBe('newArtist');
  });

  // Rounding gives 2.50; the localised form turns that back into a number first, so its last zero
  // is lost.
  it.each([
    [2.5, 2, true, '2.5'],
    [2.5, 2, false, '2.50'],
    [1234.567, 2, true, '1,234.57'],
    [0, 2, true, '-'],
    ['none', 2, true, 'none'],
  ])('toFixed: %s with %i decimals', (value, decimals, localise, text) => {
    expect(make(ToFixedPipe).transform(value, decimals, localise)).toBe(text);
  });

  // 2456 is above 100 and counts as milliseconds: 2.456 seconds, rounded to 2.46.
  it.each([
    [2.5, undefined, '2.50'],
    [3, undefined, '3.00'],
    [12.25, undefined, '12.25'],
    [2456, 's', '2.46s'],
    [0, undefined, '-'],
    ['x', undefined, '-'],
    ['999', undefined, '-'],
  ])('vorlspeed: %s', (value, suffix, text) => {
    expect(make(VorlspeedPipe).transform(value, suffix)).toBe(text);
    expect(make(VorlspeedPipe).transform(0, '', true)).toBe('0.00');
  });

  it('translateHtml keeps names what they are', () => {
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('en-GB', { hello: '<b>{{name}}</b>' });
    const pipe = make(TranslateHtmlPipe);
    // Only the parameter is escaped; the markup of the translation itself stays.
    expect(pipe.transform('hello', { name: '<i>Aria</i>' })).toBe('<b>&lt;i&gt;Aria&lt;/i&gt;</b>');
  });

  it('enumToArray leaves out the reverse entries of numeric enumerations', () => {
    expect(new EnumToArrayPipe().transform({ A: 0, B: 1, 0: 'A', 1: 'B' })).toEqual([0, 1]);
  });
});
