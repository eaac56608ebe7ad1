import { type AbstractControl, FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { TimezoneRecord } from '#app/core/net/endpoints/timezone-record';
import type { ViruGroup, ViruListEntry, ViruStatus } from '#app/core/net/endpoints/tournament/viru-records';
import { dateFormat, defaultTimezone } from '#app/events/event-times';
import { MinuteRounding } from '#app/kit/fields/minute-rounding';
import type { Choice } from '#app/kit/state/untouched-values';

/** A tournament from the list or, without an id, a new one. */
export type TournamentData = { [Field in keyof ViruListEntry]?: ViruListEntry[Field] | null };
export type TournamentForm = ReturnType<typeof buildForm>;
export type TournamentValues = ReturnType<TournamentForm['getRawValue']>;

/** Fields that are chosen together. */
export const tournamentChoices: readonly Choice<TournamentValues>[] = [
  ['start', 'end'],
  ['restrictedTimes', 'startTime', 'endTime'],
  ['dailyLimitSetting', 'dailyLimitMinutes'],
];

export const MAX_NAME_LENGTH = 45;
/** The form takes no longer limit, although a day has 1440 minutes. */
export const MAX_DAILY_MINUTES = 1339;

const newRestrictions = { restrictedTimes: true, startTime: '07:00', endTime: '19:00', dailyLimitMinutes: 30 };
/** These stand in where a tournament has no daily hours. */
const usualHours = { startTime: '09:00', endTime: '15:00' };

export const momentOf = (text: string | null): Dayjs => DateFactory.new(text ?? '', dateFormat);
const stateOf = (data: TournamentData): ViruStatus => data.status ?? 'future';

/** The first whole minute that is at least five minutes ahead. */
export const earliestStart = (): Dayjs =>
  DateFactory.new()
    .add(5 * 60 + 59, 'second')
    .startOf('minute');
/** The start of a tournament that begins as soon as it can, as the form writes it. */
export const firstStart = (earliest: Dayjs): string =>
  MinuteRounding.getNextMinuteInterval(earliest).format(dateFormat);

/**
 * Makes the form of a tournament.
 * @param minDate no earlier date can be chosen, but the dates that the tournament has already stay valid
 */
export function buildForm(
  given: TournamentData,
  groups: readonly ViruGroup[],
  zones: readonly TimezoneRecord[],
  minDate: Dayjs,
) {
  const data = given.id || given.restrictedTimes ? given : { ...given, ...newRestrictions };
  const from = data.start ? DateFactory.unix(data.start) : minDate;
  const start = stateOf(data) === 'future' ? firstStart(from) : from.format(dateFormat);
  const end = data.end ? DateFactory.unix(data.end).format(dateFormat) : null;

  const sibling = (control: AbstractControl, name: string) => control.parent?.get(name)?.value;
  const notPast =
    (reason: string, opening: string | null): ValidatorFn =>
    ({ value }) =>
      value && value !== opening && momentOf(value).isBefore(minDate) ? { [reason]: true } : null;
  const afterStart: ValidatorFn = (control) =>
    !control.value || momentOf(sibling(control, 'start')).isAfter(momentOf(control.value))
      ? { before_start: true }
      : null;
  const whileTicked =
    (box: string, ...checks: ValidatorFn[]): ValidatorFn =>
    (control) =>
      sibling(control, box) ? (Validators.compose(checks)?.(control) ?? null) : null;
  const neededTime = whileTicked('restrictedTimes', Validators.required);

  const form = new FormGroup({
    name: new FormControl(data.name ?? '', [
      Validators.required,
      Validators.pattern(/\S/),
      Validators.maxLength(MAX_NAME_LENGTH),
    ]),
    group: new FormControl(groups.find(({ id }) => id === data.viru_group)?.id ?? null, Validators.required),
    timezoneFull: new FormControl(
      zones.find(({ value }) => value === data.tzLocation) ?? defaultTimezone(zones),
      Validators.required,
    ),
    start: new FormControl(start, [Validators.required, notPast('from_past_date', start)]),
    end: new FormControl(end, [Validators.required, notPast('to_past_date', end), afterStart]),
    restrictedTimes: new FormControl(!!data.restrictedTimes),
    startTime: new FormControl(data.startTime || usualHours.startTime, neededTime),
    endTime: new FormControl(data.endTime || usualHours.endTime, neededTime),
    dailyLimitSetting: new FormControl(Number(data.dailyLimitMinutes) > 0),
    dailyLimitMinutes: new FormControl(
      Number(data.dailyLimitMinutes) || newRestrictions.dailyLimitMinutes,
      whileTicked('dailyLimitSetting', Validators.required, Validators.min(1), Validators.max(MAX_DAILY_MINUTES)),
    ),
  });

  // These checks read a second field, so they run again when that one changes.
  const { controls } = form;
  const follow = (cause: AbstractControl, ...checked: AbstractControl[]) =>
    cause.valueChanges.subscribe(() => checked.forEach((control) => control.updateValueAndValidity()));
  follow(controls.start, controls.end);
  follow(controls.restrictedTimes, controls.startTime, controls.endTime);
  follow(controls.dailyLimitSetting, controls.dailyLimitMinutes);
  return form;
}

/**
 * Disables what can't be changed any more. Once a tournament has begun, only its name and its end can. Once it is over,
 * an end that was chosen but not saved would have it played again, so the stored one stands there.
 */
export function applyLocks(form: TournamentForm, data: TournamentData): void {
  const state = stateOf(data);
  if (state === 'past' && data.end) form.controls.end.setValue(DateFactory.unix(data.end).format(dateFormat));
  const open: Partial<Record<string, boolean>> = { name: true, group: !data.id, end: state !== 'past' };
  for (const [name, control] of Object.entries(form.controls)) {
    if (open[name] ?? state === 'future') control.enable();
    else control.disable();
  }
}

/**
 * The tournament's times in unix seconds. The form shows no seconds, so times that weren't changed are taken from the
 * stored ones.
 */
export function timesOf({ start, end }: TournamentValues, data: TournamentData): { start: number; end: number } {
  const sameEnd = data.end && DateFactory.unix(data.end).format(dateFormat) === end;
  return {
    start: stateOf(data) === 'future' ? momentOf(start).unix() : Number(data.start),
    end: sameEnd ? Number(data.end) : momentOf(end).unix(),
  };
}

export function requestOf(values: TournamentValues, data: TournamentData) {
  const zone = values.timezoneFull;
  // If the stored zone isn't in the list, the disabled field shows the device's zone, which must not be saved.
  const keepsZone = !zone || (stateOf(data) !== 'future' && zone.value !== data.tzLocation);
  return {
    ...(data.id ? { id: data.id } : { group: values.group }),
    name: values.name?.trim(),
    ...timesOf(values, data),
    restrictedTimes: values.restrictedTimes,
    startTime: `${values.startTime ?? usualHours.startTime}:00`,
    endTime: `${values.endTime ?? usualHours.endTime}:00`,
    timezone: keepsZone ? data.timezone : zone.abbr,
    timezoneOffset: keepsZone ? data.timezoneOffset : zone.offset * 60,
    tzLocation: keepsZone ? data.tzLocation : zone.value,
    dailyLimitSetting: !!values.dailyLimitSetting,
    dailyLimitMinutes: values.dailyLimitSetting ? values.dailyLimitMinutes : null,
  };
}

/**
 * Converts the daily hours to another time zone, as they are on the first day. Gives null if they are the same there.
 */
export function hoursIn(zone: string | undefined, { timezoneFull, start, startTime, endTime }: TournamentValues) {
  const own = timezoneFull?.value;
  if (!zone || !own || !start || !startTime || !endTime) return null;
  if (![zone, own].every((name) => DateFactory.isValidTimeZone(name))) return null;
  const day = momentOf(start).format('YYYY-MM-DD');
  const there = (time: string) =>
    DateFactory.unix(DateFactory.new(`${day} ${time}`, null, own).unix(), zone).format('HH:mm');
  return there(startTime) === startTime ? null : { startTime: there(startTime), endTime: there(endTime) };
}
