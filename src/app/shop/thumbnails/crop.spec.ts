import { visibleSquare } from './crop';

function picture(height: number, [x, y, w, h]: number[], alpha: number) {
  const data = new Uint8ClampedArray(300 * height * 4);
  for (let row = y; row < y + h; row++) data.fill(alpha, 4 * (300 * row + x), 4 * (300 * row + x + w));
  return { data, width: 300, height };
}

describe('visibleSquare', () => {
  // A square is 1.16 times as wide as the thing in it, but no smaller than 32 pixels and no larger than the picture.
  it.each([
    ['a small thing', 300, [100, 200, 10, 10], 16, { left: 89, top: 189, side: 32 }],
    ['a wide thing', 300, [50, 100, 200, 100], 255, { left: 34, top: 34, side: 232 }],
    ['a thing in a corner', 300, [290, 0, 10, 10], 255, { left: 268, top: 0, side: 32 }],
    ['more than a square of the picture holds', 200, [25, 5, 250, 190], 255, { left: 50, top: 0, side: 200 }],
    ['a nearly full picture', 300, [5, 5, 290, 290], 255, null],
    ['what is too faint', 300, [100, 200, 10, 10], 15, null],
  ])('frames %s', (_, height, box, alpha, square) => {
    expect(visibleSquare(picture(height, box, alpha))).toEqual(square);
  });
});
