import { type AbstractControl, FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { pairwise, startWith } from 'rxjs';
import { battleNameRules } from '#app/competitions/battle-name';
import { hasHiddenResults } from '#app/competitions/battle-rules';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import {
  BattleType,
  type CompetitionPayload,
  CompetitionType,
} from '#app/core/net/endpoints/competition/competition-records';
import { serverClock } from '#app/core/state/server-clock';
import type { TimepickerService } from './dates/timepicker.service';
import { fixedSides } from './groups/battle-sides';

export type CompetitionForm = ReturnType<typeof controlsFor>;
export type CompetitionFormValue = ReturnType<CompetitionForm['getRawValue']>;

/** Minutes. */
const dailyLimitDefaultValue = 30;
const minutesOfDay = 1440;

const field = <T>(value: T, ...validators: ValidatorFn[]) => new FormControl(value, { nonNullable: true, validators });
const dateOf = (ms?: number | null) => (ms ? DateFactory.new(ms) : null);
const sibling = (control: AbstractControl, name: string): unknown => control.parent?.get(name)?.value;
/** The hours at which a battle is open each day are stored as times of some day. Only the time of day counts. */
const windowDay = () => DateFactory.new(new Date().toISOString().slice(0, 10));

const timeRange: ValidatorFn = (control) => {
  const [start, end] = [sibling(control, 'startTs'), sibling(control, 'endTs')];
  return start && end && Number(start) >= Number(end) ? { invalidTimeRange: true } : null;
};
const recurrence: ValidatorFn = (control) =>
  control.value && !(sibling(control, 'recurringPeriod') && sibling(control, 'recurringUntilTs'))
    ? { recurringIncomplete: true }
    : null;
const minutesRange = Validators.compose([Validators.required, Validators.min(1), Validators.max(minutesOfDay)])!;
const dailyLimit: ValidatorFn = (control) => (sibling(control, 'dailyLimitEnabled') ? minutesRange(control) : null);
const minGroups: ValidatorFn = ({ value }) => (value.length < 2 ? { minGroups: true } : null);

/** The hours and the daily limit that a new battle begins with. */
export function getRestrictionDefaults(): CompetitionPayload {
  return {
    restrictedTimes: true,
    restrictedStartTs: windowDay().hour(7).valueOf(),
    restrictedEndTs: windowDay().hour(19).valueOf(),
    dailyLimitMinutes: dailyLimitDefaultValue,
  };
}

/**
 * Makes the form of one battle.
 * @param record a battle that exists, a draft, or the defaults of a new battle
 */
export function competitionForm(record: CompetitionPayload, orgId: number, times: TimepickerService): CompetitionForm {
  const form = controlsFor(record, orgId, times);
  const { restrictedStartTime, restrictedEndTime, recurring, dailyLimitEnabled, battle_type } = form.controls;
  if (!record.startTs) recurring.disable();
  if (record.id && Number(record.startTs) <= serverClock.now()) {
    for (const control of [restrictedStartTime, restrictedEndTime, recurring, dailyLimitEnabled]) control.disable();
  }
  if (record.id && Number(record.endTs) < serverClock.now()) battle_type.disable();
  keepChecked(form);
  if (!record.id) tieRecurrenceToDays(form);
  return form;
}

/** Fills in or clears the minutes when the teacher turns the daily limit on or off. */
export function handleDailyLimitChange({ controls }: CompetitionForm, isOn: boolean): void {
  controls.dailyLimitMinutes.setValue(isOn ? controls.dailyLimitMinutes.value || dailyLimitDefaultValue : null);
}

function controlsFor(record: CompetitionPayload, orgId: number, times: TimepickerService) {
  const { required } = Validators;
  const schoolDay = times.getSchoolHoursForDate(DateFactory.new());
  const timeOfDay = (ms: number | null | undefined, otherwise: string) =>
    field(times.applyTimeToDate(windowDay(), dateOf(ms)?.format('H:mm') ?? otherwise));
  const type = Number(record.settings?.battleType ?? BattleType.MATHS) as BattleType;

  return new FormGroup({
    type: field(CompetitionType.Battle),
    name: field(record.name ?? '', ...(record.id ? [] : battleNameRules)),
    iconName: field(record.settings?.iconName ?? '', ...(record.id ? [] : [required])),
    restrictedTimes: field(!!Number(record.restrictedTimes)),
    // Only a record without hours of its own gets those of the school day.
    restrictedStartTime: timeOfDay(record.restrictedStartTs, schoolDay?.start || '9:00'),
    restrictedEndTime: timeOfDay(record.restrictedEndTs, schoolDay?.end || '15:00'),
    startTs: field(dateOf(record.startTs), required, timeRange),
    endTs: field(dateOf(record.endTs), required, timeRange),
    /** The times as they were when the form was made. They are sent along with the new ones. */
    originalStartTs: field(record.startTs ?? null),
    originalEndTs: field(record.endTs ?? null),
    startDate: field(dateOf(record.startTs), required),
    endDate: field(dateOf(record.endTs), required),
    battle_type: field(type),
    organisation_id: field(orgId),
    recurring: field(!!record.recurringPeriod, recurrence),
    recurringPeriod: field(record.recurringPeriod ?? null),
    recurringUntilTs: field(dateOf(record.recurringUntilTs)?.toDate() ?? null),
    hideResults: field(hasHiddenResults(record)),
    dailyLimitEnabled: field(!!Number(record.dailyLimitMinutes)),
    dailyLimitMinutes: field(Number(record.dailyLimitMinutes) || null, dailyLimit),
    groups: field(fixedSides(type) ?? record.groups ?? [], required, minGroups),
    /** The time pickers show this time while no day is chosen. */
    emptyTimeControl: field(DateFactory.new().startOf('day')),
    /** False while a battle of boys against girls waits for the genders of its pupils. */
    hasGendersAssigned: field(true),
    recurringParentId: field(record.recurringParentId ?? null),
  });
}

/** Some checks read a second control, so they run again when that one changes. */
function keepChecked({ controls }: CompetitionForm): void {
  const dependents: [AbstractControl, AbstractControl][] = [
    [controls.startTs, controls.endTs],
    [controls.endTs, controls.startTs],
    [controls.recurringPeriod, controls.recurring],
    [controls.recurringUntilTs, controls.recurring],
    [controls.dailyLimitEnabled, controls.dailyLimitMinutes],
  ];
  for (const [source, dependent] of dependents) {
    const check = () => dependent.updateValueAndValidity({ emitEvent: false });
    check();
    source.valueChanges.subscribe(check);
  }
}

/** A new battle can recur only once it has a start, and no longer recurs when it moves to other days. */
function tieRecurrenceToDays(form: CompetitionForm): void {
  const { startTs, endTs, recurring } = form.controls;
  const isSameDay = (one: Dayjs | null, other: Dayjs | null) => one && other?.isSame(one, 'day');
  for (const control of [startTs, endTs]) {
    control.valueChanges.pipe(startWith(control.value), pairwise()).subscribe(([before, now]) => {
      if (!isSameDay(before, now)) resetRecurringSettings(form);
    });
  }
  startTs.valueChanges.subscribe((start) => (start ? recurring.enable() : recurring.disable()));
}

export function resetRecurringSettings(form: CompetitionForm): void {
  form.patchValue({ recurring: false, recurringPeriod: null, recurringUntilTs: null });
}
