/*
 * Checks visiblePages against a table of selected page, total and pages aside, including a page
 * past the end (99 of 8 is read as 8) and an empty list.
 */
import { visiblePages } from './dv-pagination.component';

it.each([
  [1, 20, 1, '1 2 3 4 5 ... 20'],
  [5, 20, 1, '1 ... 4 5 6 ... 20'],
  [16, 20, 1, '1 ... 15 16 17 ... 20'],
  [17, 20, 1, '1 ... 16 17 18 19 20'],
  [4, 20, 0, '1 ... 4 ... 20'],
  [18, 20, 0, '1 ... 18 19 20'],
  [4, 8, 1, '1 2 3 4 5 ... 8'],
  [5, 8, 1, '1 ... 4 5 6 7 8'],
  [4, 7, 1, '1 2 3 4 5 6 7'],
  [4, 7, 0, '1 ... 4 ... 7'],
  [99, 8, 1, '1 ... 4 5 6 7 8'],
  [1, 1, 1, '1'],
  [1, 0, 1, ''],
])('page %i of %i with %i aside', (selected, total, aside, pages) => {
  expect(visiblePages(selected, total, aside).join(' ')).toBe(pages);
});
