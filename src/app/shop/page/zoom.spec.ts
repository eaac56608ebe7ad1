/*
 * Each row sends its scroll positions one after another through `afterScroll`, starting from 0,
 * and checks only the size left at the end.
 */
import { afterScroll, type Zoom } from './zoom';

describe('the zoom of the changing room', () => {
  // With [400, 5], 400 gives 3, and 5 is less than 400 but not yet the top, so 3 stays.
  it.each<[string, Zoom, boolean, number[], Zoom]>([
    ['stays for a nudge', 2, false, [5, 10], 2],
    ['makes way further down', 2, false, [11], 3],
    ['stays small at the top of another tab', 2, false, [400, 5], 3],
    ['comes back at the top', 2, false, [400, 0], 2],
    ['holds what was chosen by hand', 2, true, [400], 2],
    ['until the page was at the top', 2, true, [400, 0, 50], 3],
    ['never holds a room that hides the shop', 1, true, [50], 3],
  ])('%s', (_, zoom, stopAutoZoom, offsets, expected) => {
    expect(offsets.reduce(afterScroll, { zoom, stopAutoZoom, y: 0 }).zoom).toBe(expected);
  });
});
