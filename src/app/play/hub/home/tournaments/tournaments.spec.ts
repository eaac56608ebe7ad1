import type { TranslateService } from '@ngx-translate/core';
import texts from '#texts/BATTLES.json';
import type { TournamentItem } from './tournament-order';
import { sortTournaments } from './tournament-order';
import { battleTime } from './battle-time';

/**
 * Months count from zero here: 8 is September.
 */
const now = Date.UTC(2026, 8, 10, 12);
const minute = 60_000;
const hour = 60 * minute;

describe('tournament tiles', () => {
  it('stand in the order of what matters now', () => {
    // Start and end are offsets from now in milliseconds; negative ones lie in the past.
    const battle = (name: string, start: number, end: number) =>
      ({ name, type: 'battle', startTs: now + start, endTs: now + end }) as unknown as TournamentItem;
    // Without startTs it passes for a tournament between schools, whose times are in seconds,
    // hence the division by 1000.
    const viru = { name: 'ended last', start: (now - 9 * hour) / 1000, end: (now - minute) / 1000 };
    const items = [
      battle('tomorrow', 24 * hour, 25 * hour),
      battle('ended', -9 * hour, -2 * hour),
      battle('two hours left', -hour, 2 * hour),
      battle('in an hour', hour, 2 * hour),
      viru as unknown as TournamentItem,
      battle('ten minutes left', -hour, 10 * minute),
    ];
    // Completed items sort by the negated end: one minute ago gives -now + 60_000, two hours ago
    // -now + 7_200_000, so the smaller first value puts the later end in front.
    expect(sortTournaments(items, now).map(({ name }) => name)).toEqual([
      'ten minutes left',
      'two hours left',
      'ended last',
      'ended',
      'in an hour',
      'tomorrow',
    ]);
  });

  it.each([
    [30_000, hour, 'starts in', 'less than a minute'],
    [3 * hour, 4 * hour, 'starts in', '3 hours'],
    [-hour, 45_000, 'finishes in', 'less than a minute'],
    [-hour, 10 * minute, 'finishes in', '10 minutes'],
    [-hour, -30_000, 'finished', 'less than a minute ago'],
    [-9 * hour, -2 * hour, 'finished', '2 hours ago'],
  ])('say the time from %i to %i ms', (start, end, prefixText, timeText) => {
    // Takes the third part of a dotted key and looks it up under time.
    const instant = (key: string) => texts.time[key.split('.')[2] as keyof typeof texts.time];
    const translate = { instant } as unknown as TranslateService;
    expect(battleTime(translate, { startTs: now + start, endTs: now + end }, undefined, now)).toEqual({
      prefixText,
      timeText,
    });
  });
});
