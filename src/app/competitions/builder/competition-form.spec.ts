/*
 * Tests the builder's form with its neighbours: default start times, recurrence, the daily limit,
 * the saved payload, the dates of a series and the sides of a battle. The form tests go through
 * `formOf`, which uses the real `TimepickerService` on top of a stub store. The clock is faked for
 * every test, and both it and the stubbed environment are put back afterwards.
 */
import { TestBed } from '@angular/core/testing';
import { transformFormValue } from '#app/competitions/writing/competition-payload';
import { calculateRecurringDates } from '#app/competitions/writing/recurrence';
import { DateFactory } from '#app/core/display/date-factory';
import {
  BattleType,
  type CompetitionGroup,
  type CompetitionPayload,
  RecurringPeriod,
} from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import { competitionForm, getRestrictionDefaults, handleDailyLimitChange } from './competition-form';
import { TimepickerService } from './dates/timepicker.service';
import { fixedSides, withoutSide, withSide } from './groups/battle-sides';
import { occurrenceMarks } from './recurrence/occurrence-marks';

const at = (time: string) => DateFactory.new(time);
const formOf = (record: CompetitionPayload) => competitionForm(record, 101, TestBed.inject(TimepickerService));

beforeEach(() => {
  // Only Monday has school hours. That lets the table below tell 10 March 2025, a Monday that
  // starts at 08:45, from the Tuesday after it, which starts at midnight.
  const org = { schoolHours: { Mon: ['8:45', '15:15'] } };
  TestBed.configureTestingModule({ providers: [{ provide: AppStore, useValue: { org } }] });
  // Only `Date` is faked, so timers and promises run as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

describe('a new battle', () => {
  // For today, the start is the present moment rounded up to five minutes: 10:05:30 gives 10:10.
  // From 23:56 on, rounding would reach the next day, so the time stays as it is.
  it.each([
    ['2025-03-04T10:03', '2025-03-04', '2025-03-04T10:05'],
    ['2025-03-04T10:05:30', '2025-03-04', '2025-03-04T10:10'],
    ['2025-03-04T23:56', '2025-03-04', '2025-03-04T23:56'],
    ['2025-03-04T23:59', '2025-03-04', '2025-03-04T23:59'],
    ['2025-03-04T10:03', '2025-03-10', '2025-03-10T08:45'],
    ['2025-03-04T10:03', '2025-03-11', '2025-03-11T00:00'],
  ])('made at %s for %s starts at %s', (now, day, start) => {
    vi.setSystemTime(new Date(now));
    expect(TestBed.inject(TimepickerService).getDefaultStartTime(at(day)).toDate()).toEqual(new Date(start));
  });

  it('keeps its frequency for another time, and loses it for another day', () => {
    const form = formOf(getRestrictionDefaults());
    const { startTs, endTs, recurring } = form.controls;
    expect(recurring.disabled).toBe(true);
    form.patchValue({ startTs: at('2030-01-07T09:00'), endTs: at('2030-01-07T10:00') });
    recurring.setValue(true);
    // A frequency needs both a period and a last day; until then the switch carries the error.
    expect(recurring.errors).toEqual({ recurringIncomplete: true });
    form.patchValue({ recurringPeriod: RecurringPeriod.Week, recurringUntilTs: new Date('2030-01-21') });

    // An end before the start marks both fields, so mending either one has to clear both.
    endTs.setValue(at('2030-01-07T08:00'));
    expect([startTs.valid, endTs.valid]).toEqual([false, false]);
    startTs.setValue(at('2030-01-07T07:00'));
    expect([startTs.valid, endTs.valid, recurring.valid, recurring.value]).toEqual([true, true, true, true]);

    // The battle now runs from 7 to 8 January, and all three recurrence fields are reset.
    // `getRawValue` includes disabled controls, which `value` would leave out.
    endTs.setValue(at('2030-01-08T08:00'));
    expect(form.getRawValue()).toMatchObject({ recurring: false, recurringPeriod: null, recurringUntilTs: null });
  });

  it('has its minutes checked only while the limit is on', () => {
    const form = formOf(getRestrictionDefaults());
    const { dailyLimitEnabled, dailyLimitMinutes } = form.controls;
    const turn = (isOn: boolean) => {
      dailyLimitEnabled.setValue(isOn);
      // Called by hand, because no component is there to react to the switch.
      handleDailyLimitChange(form, isOn);
      return [dailyLimitMinutes.value, dailyLimitMinutes.valid];
    };
    dailyLimitMinutes.setValue(1441);
    expect(dailyLimitMinutes.errors).toEqual({ max: { max: 1440, actual: 1441 } });
    // Turning the limit off clears the wrong 1441 along with its error; turning it on again starts
    // from 30, not from the old number.
    expect(turn(false)).toEqual([null, true]);
    expect(turn(true)).toEqual([30, true]);
  });
});

it('a battle that exists is not held up by a name or an icon that it cannot change', () => {
  const groups = [{ bandId: 1 }, { bandId: 2 }];
  // The times, 1 and 2 milliseconds, lie in 1970, so a start long past must not hold the form up
  // either.
  expect(formOf({ id: 1, name: "Mo's", startTs: 1, endTs: 2, groups }).valid).toBe(true);
});

it('a series and its daily window keep their times of day when the clocks change', () => {
  // Fixes the zone, as the expected moments hold only where the clocks change on that date.
  vi.stubEnv('TZ', 'Europe/London');
  // Summer time begins on 30 March; the window was set in winter, and the battle is saved again on that day.
  vi.setSystemTime(new Date('2025-03-30T12:00Z'));
  const [startTs, endTs] = [Date.parse('2025-03-28T09:00Z'), Date.parse('2025-03-28T10:00Z')];
  const form = formOf({
    id: 1,
    startTs,
    endTs,
    restrictedStartTs: Date.parse('2025-01-10T07:00Z'),
    recurringPeriod: RecurringPeriod.Day,
    recurringUntilTs: Date.parse('2025-03-31T12:00Z'),
  });
  const { restrictedStartTs, recurringUntilTs } = transformFormValue(form.getRawValue());
  // 07:00 in London is 07:00Z in January but 06:00Z on 30 March, once summer time has begun.
  expect(restrictedStartTs).toBe(Date.parse('2025-03-30T06:00Z'));
  // The last day counts to its end: 23:59:59.999 in summer time is 22:59:59.999Z.
  expect(recurringUntilTs).toBe(Date.parse('2025-03-31T22:59:59.999Z'));

  // The first battle, on 28 March, isn't among the results. The later ones all start at 09:00
  // local time, which is 08:00Z from 30 March on.
  const later = calculateRecurringDates(startTs, endTs, RecurringPeriod.Day, recurringUntilTs!);
  expect(later.map(({ start }) => start)).toEqual(
    ['2025-03-29T09:00Z', '2025-03-30T08:00Z', '2025-03-31T08:00Z'].map((time) => Date.parse(time)),
  );
  // The marks are keyed by local midnight, so 31 March appears as 23:00Z of the day before.
  expect([...occurrenceMarks([{ start: later[0].start, end: later[2].end }])]).toEqual([
    [Date.parse('2025-03-29T00:00Z'), new Set(['occurrence', 'occurrence-start'])],
    [Date.parse('2025-03-30T00:00Z'), new Set(['occurrence'])],
    [Date.parse('2025-03-30T23:00Z'), new Set(['occurrence', 'occurrence-end'])],
  ]);
});

describe('the sides of a battle', () => {
  const [a, b] = [{ bandId: 1 }, { bandId: 2 }];
  const boysAndGirls = (side: CompetitionGroup) => [
    { ...side, gender: 'm' },
    { ...side, gender: 'f' },
  ];
  // Each row gives the sides after both classes are turned on, then those after the second is
  // turned off. Only the first type keeps both classes; in the other two the second replaces the
  // first, and the teachers' side stays.
  it.each([
    [BattleType.MATHS, [a, b], [a]],
    [BattleType.GENDERMATHS, boysAndGirls(b), []],
    [BattleType.TEACHERMATHS, [b, { roleId: RoleId.Teacher }], [{ roleId: RoleId.Teacher }]],
  ])('of type %s, after two classes are turned on and the second off', (type, on, off) => {
    const sides = withSide(withSide([], a, type), b, type);
    // `sides` is compared after `withoutSide` has run, so this also fails if that call changes the
    // list it was given.
    expect([sides, withoutSide(sides, b)]).toEqual([on, off]);
  });

  it('of the whole school are fixed', () => {
    expect(fixedSides(BattleType.GENDERWHOLESCHOOL)).toEqual(boysAndGirls({ roleId: RoleId.Student }));
    expect(fixedSides(BattleType.TEACHERWHOLESCHOOL)).toEqual([{ roleId: RoleId.Student }, { roleId: RoleId.Teacher }]);
  });
});
