/*
 * Runs typed queries against eight sample countries and compares the codes found, joined into one
 * string, so that order counts as much as content.
 */
import { TestBed } from '@angular/core/testing';
import { CountrySearchService } from './country-search.service';

const countries = [
  ['GB', 'United Kingdom', 'UK', 'Great Britain'],
  ['DE', 'Germany', 'Deutschland'],
  ['GE', 'Georgia'],
  ['RE', 'Réunion'],
  ['CW', 'Curaçao'],
  ['BA', 'Bosnia and Herzegovina'],
  ['AE', 'United Arab Emirates', 'UAE'],
  ['GR', 'Greece'],
].map(([code, name, ...aliases]) => ({ code, name, aliases, currency: 'GBP', purchaseAllowed: true }));

describe('CountrySearchService', () => {
  // For "g", Georgia, Germany and Greece come first by name, then GB through its other name "Great
  // Britain". "germny" fits no tier and is left to the fuzzy search.
  it.each([
    ['  ', 'GB BA CW GE DE GR RE AE'],
    ['gb', 'GB'],
    [' Reunion', 'RE'],
    ['cura', 'CW'],
    // names, then other names
    ['g', 'GE DE GR GB'],
    ['herz', 'BA'],
    ['united', 'AE GB'],
    // "and" doesn't count as a word, but is found inside a name
    ['and', 'BA'],
    // misspelt
    ['germny', 'DE'],
    ['xq', ''],
  ])('finds for "%s": %s', (query, codes) => {
    const search = TestBed.inject(CountrySearchService);
    search.initialize(countries);
    expect(
      search
        .search(query)
        .map(({ code }) => code)
        .join(' '),
    ).toBe(codes);
  });
});
