/*
 * Checks the rules for combining filters and the building of the list of leaderboards. The cases
 * run against the real table of kinds, so a change to what a kind offers can break them even if
 * the rules stay the same.
 */
import type { Viru2LeaderboardFilter } from '#app/tournaments/data/leaderboard-records';
import { buildLeaderboards, viru2LeaderboardKinds } from '#app/tournaments/leaderboards/leaderboard-kinds';
import { type FilterChange, settingsAfter } from './filter-rules';

describe('settingsAfter', () => {
  const band = { id: 4, name: 'Robins' };
  const ofClass = { onlyMySchool: true, band };
  // A change that is undefined stands for a switch to another kind. The names in the last entry
  // must be in the order in which settingsAfter builds its result: the school filters, then
  // onlyMySchool, then band.
  type Case = [kind: string, before: Partial<Viru2LeaderboardFilter>, change: FilterChange | undefined, on: string[]];

  // The first six rows change a filter, the last three only the kind. In the row with
  // ukSubCountry, country goes off because the two areas are nested, while region isn't one of the
  // nested ones and stays.
  it.each<Case>([
    ['pupil', { nearby: true, schoolType: true }, { filter: 'onlyMySchool', on: true }, ['onlyMySchool']],
    ['pupil', { nearby: true }, { band }, ['onlyMySchool', 'band']],
    ['pupil', ofClass, { band: null }, ['onlyMySchool']],
    ['pupil', ofClass, { filter: 'nearby', on: true }, ['nearby']],
    ['pupil', ofClass, { filter: 'onlyMySchool', on: false }, []],
    ['school', { country: true, region: true }, { filter: 'ukSubCountry', on: true }, ['region', 'ukSubCountry']],
    ['class', ofClass, undefined, ['onlyMySchool']],
    ['school', ofClass, undefined, []],
    ['region', { nearby: true, schoolType: true }, undefined, ['schoolType']],
  ])('on %s with %j, %j leaves %j', (type, before, change, on) => {
    const kind = viru2LeaderboardKinds.find((one) => one.type === type)!;
    // Takes out the two fields that aren't filters, so that each truthy value left over is a
    // filter that is on.
    const { rankBy, activeFiltersCount, ...filters } = settingsAfter(kind, { rankBy: 'userAvg', ...before }, change);
    expect(Object.entries(filters).flatMap(([name, value]) => (value ? [name] : []))).toEqual(on);
    expect(activeFiltersCount).toBe(on.length);
    // Pupils have no average score, so the ranking falls back to the total.
    expect(rankBy).toBe(type === 'pupil' ? 'total' : 'userAvg');
  });
});

describe('buildLeaderboards', () => {
  it('keeps its own order, takes the last entry of a type, and offers nations in the UK only', () => {
    const names = (isUkSchool: boolean) =>
      buildLeaderboards(
        [
          { type: 'pupil', enabled: true, name: '' },
          { type: 'class', enabled: true },
          { type: 'ukSubCountry', enabled: true },
          { type: 'region', enabled: true, name: 'County' },
          { type: 'class', enabled: false },
        ],
        isUkSchool,
      ).map(({ name }) => name);
    // The last entry for class is switched off, so it is gone. Pupil has an empty name and
    // ukSubCountry has none, so both get a default name, while County is kept as given.
    expect(names(true)).toEqual(['County', 'Nation', 'Student']);
    expect(names(false)).toEqual(['County', 'Student']);
  });
});
