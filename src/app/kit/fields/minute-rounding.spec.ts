/*
 * Checks how times are rounded to a grid of minutes and how 23:59 is treated. The printed form
 * keeps the day and the seconds, so a step past midnight or seconds left over would show.
 */
import { DateFactory } from '#app/core/display/date-factory';
import { MinuteRounding, type RoundingDirection } from './minute-rounding';

const at = (time: string) => DateFactory.new(`2026-03-04T${time}`);
const show = (time: ReturnType<typeof at>) => time.format('DD HH:mm:ss');

// The grid starts anew each hour: up from 10:58 in sevens gives 63, hence 11:03. From 10:58 to
// 11:02 the minutes differ by -56, which plus 60 is 4, a move forward, so 11:05.
it.each<[RoundingDirection | undefined, number, string, string, string?]>([
  ['nearest', 5, '10:13:20', '04 10:15:00'],
  ['down', 5, '10:13:20', '04 10:10:00'],
  ['up', 5, '10:13:20', '04 10:15:00'],
  // Only in steps of five does a time on the grid move on, too.
  ['up', 5, '10:15:00', '04 10:20:00'],
  ['up', 10, '10:30:00', '04 10:30:00'],
  [undefined, 5, '10:15:40', '04 10:15:00'],
  ['up', 5, '23:55:00', '05 00:00:00'],
  ['up', 7, '10:58:00', '04 11:03:00'],
  ['nearest', 7, '10:58:00', '04 10:56:00'],
  ['nearest', 10, '10:15:00', '04 10:20:00'],
  ['directional', 5, '10:53:00', '04 10:55:00', '10:50:00'],
  ['directional', 5, '10:54:00', '04 10:50:00', '10:55:00'],
  ['directional', 5, '11:02:00', '04 11:05:00', '10:58:00'],
  ['directional', 5, '10:58:00', '04 10:55:00', '11:03:00'],
])('%s to %i minutes: %s becomes %s', (direction, interval, from, to, previous) => {
  const previousValue = previous ? at(previous) : undefined;
  expect(show(MinuteRounding.roundMinutes(at(from), { interval, direction, previousValue }))).toBe(to);
});

it('knows the end of a day', () => {
  const end = at('23:59:30');
  // The very same object comes back, its 30 seconds included.
  expect(MinuteRounding.roundMinutes(end, { interval: 5, direction: 'up', preserveSpecialCases: true })).toBe(end);
  // A step forward leads to the start of the same day, unless the steps are single minutes.
  expect(show(MinuteRounding.handle2359Transition(end, end.add(5, 'minute')))).toBe('04 00:00:00');
  expect(show(MinuteRounding.handle2359Transition(end, at('23:54:00')))).toBe('04 23:54:00');
  expect(show(MinuteRounding.handle2359Transition(end, end.add(1, 'minute'), 1))).toBe('05 00:00:30');
  // Only minutes are added, two here, so the 20 seconds stay, unlike in roundMinutes.
  expect(show(MinuteRounding.getNextMinuteInterval(at('10:13:20')))).toBe('04 10:15:20');
});
