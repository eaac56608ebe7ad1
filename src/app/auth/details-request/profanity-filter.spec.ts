/*
 * Checks that isProfane finds listed words as whole words, in any letter case and beside
 * punctuation, and lets through names that merely contain or resemble them.
 */
import { ProfanityFilter } from './profanity-filter';

it.each([
  ['shit', true],
  ['Mr ShIt!', true],
  ['first.shit@home.example', true],
  ['Scunthorpe', false],
  ['Cockburn', false],
  ['Dick Dyke', false],
  ['Semen Boner-Cumming', false],
  ['Amélie O’Neill-Hancock', false],
])('whole words alone count: %s', (text, isProfane) => {
  expect(ProfanityFilter.isProfane(text)).toBe(isProfane);
});
