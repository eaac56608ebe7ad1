/*
 * Checks the tournament form from its first values to the request made from it. `formOf` builds
 * and locks the form for a tournament, and `filled` completes a new one so that it is valid; the
 * tests then change it and look at its validity, its open fields or its request. Dates are counted
 * from now, so they stay past or future whenever the tests run.
 */
import { DateFactory } from '#app/core/display/date-factory';
import type { ViruGroup } from '#app/core/net/endpoints/tournament/viru-records';
import { dateFormat, defaultTimezone } from '#app/events/event-times';
import { applyLocks, buildForm, hoursIn, requestOf, type TournamentData } from './tournament-form';

/**
 * `offset` is in hours; `requestOf` turns it into minutes.
 */
const zone = (value: string, abbr: string, offset: number) => ({ value, abbr, offset, text: value, utc: [value] });
/**
 * Lagos and London share an offset, and Lagos comes first; the test of the device's zone needs
 * both facts.
 */
const [lagos, london, kolkata] = [
  zone('Africa/Lagos', 'WAT', 1),
  zone('Europe/London', 'BST', 1),
  zone('Asia/Kolkata', 'IST', 5.5),
];
const zones = [lagos, london, kolkata];
const inDays = (days: number) => DateFactory.new().add(days, 'day').format(dateFormat);

function formOf(data: TournamentData) {
  const form = buildForm(data, [{ id: 7 } as ViruGroup], zones, DateFactory.new().add(5, 'minute'));
  applyLocks(form, data);
  return form;
}

function filled() {
  const form = formOf({});
  // A new form has no name, group or end, and all three are required.
  form.patchValue({ name: 'Cup', group: 7, timezoneFull: kolkata, end: inDays(3) });
  return form;
}

describe("a group's tournament form", () => {
  it('sends a new tournament with the usual restrictions', () => {
    // An end that is still empty counts as `before_start` too.
    expect(formOf({}).hasError('before_start', 'end')).toBe(true);
    const request = requestOf(filled().getRawValue(), {});
    // The 330 is Kolkata's offset of 5.5 hours times 60.
    expect(request).toMatchObject({ group: 7, startTime: '07:00:00', dailyLimitMinutes: 30, timezoneOffset: 330 });
    // It starts on a multiple of five minutes.
    expect(request.start % 300).toBe(0);
  });

  // Each row alters a valid form. The daily limit may be 1 to 1339 minutes, but is checked only
  // while its box is ticked, so 0 passes without it. A start in four days fails because the end is
  // in three.
  it.each([
    [{ dailyLimitMinutes: 1339 }, true],
    [{ dailyLimitMinutes: 1340 }, false],
    [{ dailyLimitMinutes: 0 }, false],
    [{ dailyLimitMinutes: null }, false],
    [{ dailyLimitMinutes: 0, dailyLimitSetting: false }, true],
    [{ name: 'x'.repeat(46) }, false],
    [{ start: inDays(-1) }, false],
    [{ start: inDays(4) }, false],
    [{ startTime: null }, false],
    [{ startTime: null, restrictedTimes: false }, true],
  ])('with %o is valid: %s', (change, valid) => {
    const form = filled();
    form.patchValue(change);
    expect(form.valid).toBe(valid);
  });

  it('changes only the name and the end of a running tournament', () => {
    // Minute 2 and second 17 don't survive the form, which shows no seconds. The request can match
    // only if it takes unchanged times from the stored ones.
    const [start, end] = [-3, 3].map((days) => DateFactory.new().add(days, 'day').minute(2).second(17).unix());
    // This zone isn't in the list, so the field shows another one, yet the request must keep all
    // three stored values.
    const kept = { id: 1, start, end, timezone: 'X', timezoneOffset: 45, tzLocation: 'Not/Listed' };
    const data = { ...kept, name: 'Cup', status: 'present' } as const;
    const form = formOf(data);
    // `value` leaves out disabled controls, so its keys are the fields that are still open.
    // `getRawValue` below includes the locked ones.
    expect(Object.keys(form.value)).toEqual(['name', 'end']);
    expect(requestOf(form.getRawValue(), data)).toMatchObject(kept);
  });

  it("prefers the device's own zone to another of its offset", () => {
    expect(defaultTimezone(zones, 'Europe/London', 1)).toBe(london);
    expect(defaultTimezone(zones, 'Europe/Paris', 1)).toBe(lagos);
    // London is listed with offset 1, so its name alone isn't enough when the device's offset is
    // 0.
    expect(defaultTimezone(zones, 'Europe/London', 0)).toBeNull();
  });

  it("tells the daily hours by the school's clocks where they differ", () => {
    const values = filled().getRawValue();
    // 07:00 in Kolkata is 01:30 UTC and so 02:30 in Lagos; 19:00 becomes 14:30 in the same way.
    // Colombo has Kolkata's offset, so there is nothing to tell.
    expect(hoursIn('Africa/Lagos', values)).toEqual({ startTime: '02:30', endTime: '14:30' });
    expect(hoursIn('Asia/Colombo', values)).toBeNull();
  });
});
