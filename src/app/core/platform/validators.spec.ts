/*
 * Tests the e-mail validator, the check for right-to-left text and the value matchers by calling
 * them directly, with no component or injector set up.
 */
import { FormControl } from '@angular/forms';
import { emailValidator } from './email-validator';
import { isRtl } from './is-rtl';
import { matchesAny, matchesValue } from './matches';

describe('emailValidator', () => {
  const check = (value: string, changed = true) => {
    const control = new FormControl(value);
    // A new control is pristine, and the validator passes a pristine one whatever it holds, so
    // without this the bad addresses would give null.
    if (changed) control.markAsDirty();
    return emailValidator()(control);
  };

  it('accepts whole addresses in any case and refuses the rest', () => {
    for (const good of ['a@b.co', 'First.Last+tag@School.SCH.uk', '"odd name"@x.org', 'me@[127.0.0.1]']) {
      expect(check(good), good).toBeNull();
    }
    for (const bad of ['a', 'a@b', 'a@b.c', 'a..b@c.de', '.a@c.de', 'a b@c.de', 'a@b.co ', 'a@[1.2.3]']) {
      expect(check(bad), bad).toEqual({ invalid: true });
    }
  });

  it('says nothing of an untouched or empty field', () => {
    expect(check('nonsense', false)).toBeNull();
    expect(check('')).toBeNull();
  });
});

describe('isRtl', () => {
  afterEach(() => (document.dir = ''));

  it('goes by the element first and by the page next', () => {
    const element = document.createElement('p');
    expect(isRtl(element)).toBe(false);
    document.dir = 'rtl';
    expect(isRtl(element)).toBe(true);
    // The page is still right-to-left here, so false shows that the element's own direction wins,
    // even in capitals.
    element.setAttribute('dir', 'LTR');
    expect(isRtl(element)).toBe(false);
  });
});

describe('matchesValue and matchesAny', () => {
  it('compares by function, field, membership or identity', () => {
    // The function gets the value first and the wanted one second: 3 < 4 holds, while swapped
    // arguments would give false.
    expect(matchesValue(3, 4, (value, wanted) => value < Number(wanted))).toBe(true);
    expect(matchesValue({ id: 1, name: 'a' }, { id: 1, name: 'b' }, 'id')).toBe(true);
    expect(matchesValue(2, [1, 2])).toBe(true);
    expect(matchesValue('2', 2)).toBe(false);
  });

  it('takes one value or several; a missing one never matches, null may', () => {
    expect(matchesAny([], 1)).toBe(false);
    expect(matchesAny([3, 1], 1)).toBe(true);
    expect(matchesAny(undefined, undefined)).toBe(false);
    expect(matchesAny(null, null)).toBe(true);
  });
});
