/*
 * Tests the two steps that decide which tiles exist: first the rows in sight are found from
 * pixels, then the drawn span moves towards them frame by frame.
 */
import { nextSpan, spanInWindow } from './drawn-span';

describe('the drawn part of a long grid', () => {
  const span = ([start, end]: number[]) => ({ start, end });

  // 598 items in 6 columns are 100 rows of 100 pixels each, and the window is 800 pixels high.
  it.each([
    ['below the window', 900, [0, 0]],
    ['coming in', 650, [0, 12]],
    ['cut at both ends', -1050, [60, 114]],
    ['at its short last row', -9500, [570, 598]],
    ['above the window', -20_000, [598, 598]],
  ])('finds the rows in sight of a grid that is %s', (_, top, seen) => {
    // With top at -1050, rows 10 to 18 are in sight, since 1050 / 100 rounds down to 10 and 1850 /
    // 100 rounds up to 19. Times 6 columns, that is 60 to 114.
    expect(spanInWindow({ top, height: 10_000 }, 800, 598, 6)).toEqual(span(seen));
  });

  it.each([
    ['grows by steps ahead and drops what is left behind', [0, 60], [24, 54], [6, 72], [6, 63]],
    ['never leaves a hole in sight', [0, 60], [48, 78], [30, 96], [30, 78]],
    ['starts afresh after a jump', [0, 60], [300, 330], [282, 348], [297, 333]],
    ['follows a list that became shorter', [300, 360], [0, 20], [0, 20], [0, 20]],
  ])('%s', (_, drawn, seen, wanted, next) => {
    // In the second case a step of 3 would only reach 63, but the end goes to 78 at once because
    // that much is in sight.
    expect(nextSpan(span(drawn), span(seen), span(wanted), 3)).toEqual(span(next));
  });
});
