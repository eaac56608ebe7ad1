/*
 * Runs texts through the formatter with the real compiler, then tries the plain substitution
 * alone. Rows of the table hold text, values, language and expected result.
 */
import { IcuParser, loadCompiler, substitute } from './icu-parser';

describe('IcuParser', () => {
  const parser = new IcuParser();
  // Until the compiler is there, `format` hands texts to `substitute`, and the plural and select
  // rows would show as written.
  beforeAll(loadCompiler);

  it.each([
    ['Hello', {}, 'en', 'Hello'],
    ["Don't stop", {}, 'en', "Don't stop"],
    ['Logged in as { name }', { name: 'Aria <b>' }, 'en', 'Logged in as Aria <b>'],
    [
      'Play in the studio<br />to set your {what}',
      { what: 'speed' },
      'en',
      'Play in the studio<br />to set your speed',
    ],
    ['{ app, select, mrw{Star} other{Studio} } Speed', {}, 'en', 'Studio Speed'],
    ['{ app, select, mrw{Star} other{Studio} } Speed', { app: 'mrw' }, 'en', 'Star Speed'],
    ['{count, plural, =0{none} one{# minute} other{# minutes}}', { count: 21 }, 'en', '21 minutes'],
    ['{count, plural, one{# хвилина} few{# хвилини} other{# хвилин}}', { count: 21 }, 'uk-UA', '21 хвилина'],
    ['{place, selectordinal, one{#st} two{#nd} few{#rd} other{#th}}', { place: 22 }, 'en', '22nd'],
    ['{coins} of {total}', { coins: 0 }, 'en', '0 of {total}'],
    ['broken {count, plural, one{x}', { count: 1 }, 'en', 'broken {count, plural, one{x}'],
    ['مرحبا {name}!', { name: 'Ben' }, 'ar-SA', 'مرحبا \u200FBen\u200F!'],
  ])('%s', (text, values, language, shown) => {
    expect(parser.format(text, values, language)).toBe(shown);
  });

  it('substitutes by nested and by flat names', () => {
    // `{a.c}` stays because the record at `a` is entered first and has no `c`; two spaces on each
    // side of `x` are more than the pattern allows; null counts as no value.
    const text = '{a.b} {a.c} { x } {  x  } {none}';
    expect(substitute(text, { a: { b: 1 }, 'a.c': 2, x: '', none: null })).toBe('1 {a.c}  {  x  } {none}');
    expect(substitute('{a.b}', { 'a.b': 3 })).toBe('3');
  });
});
