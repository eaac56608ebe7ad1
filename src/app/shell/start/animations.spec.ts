/*
 * Runs canAnimate over user agents on both sides of the iPhone limit, an iPad that the pattern
 * passes over, and a root without an animate method.
 */
import { canAnimate } from './animations';

it.each([
  ['iPhone; CPU iPhone OS 9_3 like Mac OS X', true, false],
  ['iPhone; CPU iPhone OS 13_7 like Mac OS X', true, false],
  ['iPhone; CPU iPhone OS 14_0 like Mac OS X', true, true],
  ['iPhone; CPU iPhone OS 18_1 like Mac OS X', true, true],
  ['iPad; CPU OS 12_5 like Mac OS X', true, true],
  ['X11; Linux x86_64', false, false],
])('"%s", able to animate elements: %s, has animations: %s', (userAgent, isAble, expected) => {
  expect(canAnimate({ animate: isAble ? vi.fn() : undefined }, userAgent)).toBe(expected);
});
