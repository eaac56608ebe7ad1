/*
 * Checks the usernames proposed from two names, and the order of number cells by flipping the
 * comparator's answer for a descending sort, as a grid would.
 */
import { TestBed } from '@angular/core/testing';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { AgGridService } from './ag-grid.service';

it.each([
  ['Mary-Ann', "O'Neil", [], 'marone'],
  ['Mary-Ann', "O'Neil", ['MARONE', null, 'marone1'], 'marone2'],
  ['Al', 'Li', [], 'alli'],
  ['...', 'Li', [], ''],
])('proposes a username for %s %s', (first_name, last_name, existing, username) => {
  // AgGridService injects a LocaleService when it is built, but proposing a username never calls
  // it, so an empty object will do.
  TestBed.overrideProvider(LocaleService, { useValue: {} });
  expect(TestBed.inject(AgGridService).generateUsername({ first_name, last_name }, existing)).toBe(username);
});

it('keeps cells without a number at the end, whatever the direction', () => {
  const sort = (descending: boolean) =>
    [3, null, 1].sort(
      (one, other) => AgGridService.numberComparator(one, other, null, null, descending) * (descending ? -1 : 1),
    );
  expect(sort(false)).toEqual([1, 3, null]);
  expect(sort(true)).toEqual([3, 1, null]);
});
