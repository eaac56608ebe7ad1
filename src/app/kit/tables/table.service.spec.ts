/*
 * Checks the order that the table service gives to lists, the way it judges a column by its
 * values, and the page size it works out from the window. Sorting happens in place, so the helpers
 * build a fresh list for each call and read the order back from it.
 */
import type { Sort } from '@angular/material/sort';
import { DateFactory } from '#app/core/display/date-factory';
import type { SortType } from './table-sorting';
import { TableService } from './table.service';

describe('TableService', () => {
  // The service injects nothing and keeps no state, so one plain instance does for all cases.
  const table = new TableService();
  const rows = (values: unknown[]) => values.map((value) => ({ value }));
  const sorted = (type: SortType, direction: Sort['direction'], values: unknown[]) => {
    const list = rows(values);
    table.sortBy2('value', type, direction, list);
    return list.map(({ value }) => value);
  };

  // Descending texts are sorted upwards and then reversed, so the empty text that ends an
  // ascending list leads a descending one. Speeds aren't reversed: null stays last both ways, and
  // only "-" changes ends. "2.45" comes before "2.5" because figures compare as numbers; by runs
  // of digits, 5 would come before 45.
  it.each<[SortType, Sort['direction'], unknown[], unknown[]]>([
    ['string', 'asc', ['b', 'a10', '-', 'a9', ''], ['a9', 'a10', 'b', '-', '']],
    ['string', 'desc', ['b', 'a10', '-', 'a9', ''], ['', 'b', 'a10', 'a9', '-']],
    ['string', 'asc', ['2.5', '2.45', '10'], ['2.45', '2.5', '10']],
    ['vorlspeed', 'desc', [2.5, '-', null, 7], ['-', 7, 2.5, null]],
    ['vorlspeed', 'asc', [2.5, '-', null, 7], [2.5, 7, '-', null]],
    ['number', 'desc', [1, 10, 2], [10, 2, 1]],
  ])('%s %s', (type, direction, values, result) => {
    expect(sorted(type, direction, values)).toEqual(result);
  });

  it('finds out what a column holds', () => {
    const day = (text: string) => DateFactory.new(text);
    const list = [
      { coins: 5, vorl_status: 'Busker', average_time: 3.2, band: { name: 'B2' }, when: day('2026-02-01') },
      { coins: 90, vorl_status: 'Gigger', average_time: 10.1, band: null, when: day('2026-01-01') },
      { coins: 20, vorl_status: 'Wannabe', average_time: 1.2, band: { name: 'B10' }, when: day('2026-03-01') },
    ];
    // The coins name the rows in the results, as no two rows have the same number.
    const order = (active: string, direction: Sort['direction'] = 'asc') => {
      const source = { value: [...list] };
      table.sortData(source.value, { active, direction }, source);
      return source.value.map(({ coins }) => coins);
    };
    // The first press on coins puts the richest first, and a status goes by its speed.
    expect(order('coins')).toEqual([90, 20, 5]);
    // The speeds 1.2, 3.2 and 10.1 decide, not the words.
    expect(order('vorl_status')).toEqual([20, 5, 90]);
    // "B2" comes before "B10", and the row without a band goes last.
    expect(order('band')).toEqual([5, 20, 90]);
    expect(order('when')).toEqual([90, 5, 20]);
    // No row has this column, so the order stays.
    expect(order('nothing')).toEqual([5, 90, 20]);

    const unplanned = { coins: 0, vorl_status: '-', average_time: 0, band: null, when: null };
    for (const direction of ['asc', 'desc'] as const) {
      // Put first, so that the row has to move to end up last.
      const source = { value: [unplanned, ...list] };
      table.sortData(source.value, { active: 'when', direction }, source);
      expect(source.value.at(-1)).toBe(unplanned);
    }
  });

  it('sorts by several fields', () => {
    const list = [
      { score: 1, name: 'c' },
      { score: 2, name: 'b' },
      { score: 2, name: 'a' },
    ];
    const names = (order: (one: object, other: object) => number) => list.toSorted(order).map(({ name }) => name);
    expect(names(table.sortByFields(['-score', 'name']))).toEqual(['a', 'b', 'c']);
    // "-score" with "desc" is turned twice and so runs upwards; "name" is turned once and runs
    // downwards.
    expect(names(table.sortByNumberFields(['-score', 'name'], ['desc', 'desc']))).toEqual(['c', 'b', 'a']);
  });

  // The bars above these tables take nearly 120 pixels, a row takes 49; one row less than fits is shown.
  it.each([
    [800, {}, 12],
    [800, { noHeader: true, pageTabs: true }, 12],
    [100, {}, 1],
  ])('fits a window %i px high', (height, config, size) => {
    // At 800 pixels, 70 for the bar and 49 for the header leave 681, which holds 13 whole rows,
    // less one is 12. At 100 nothing is left, and the minimum of 1 applies.
    vi.stubGlobal('innerHeight', height);
    expect(table.calculatePageSize(config)).toBe(size);
    vi.unstubAllGlobals();
  });
});
