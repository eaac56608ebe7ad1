/*
 * Turns a form's value or a listed battle into what the service is sent. Times become plain
 * numbers, missing dates become null, and the type and icon are copied into the settings.
 */
import type {
  BattleType,
  CompetitionPayload,
  CompetitionSettings,
  RecurringPeriod,
} from '#app/core/net/endpoints/competition/competition-records';
import type { Instant } from './recurrence';

export interface Recurrence {
  startTs?: Instant | null;
  endTs?: Instant | null;
  recurring?: boolean | null;
  recurringPeriod?: RecurringPeriod | null;
  recurringUntilTs?: Instant | null;
}

/** The value of the builder's form, or a listed battle. Fields that aren't named here are sent as they are. */
export interface CompetitionValue extends Recurrence {
  dailyLimitEnabled?: boolean | null;
  restrictedStartTime?: Instant | null;
  restrictedEndTime?: Instant | null;
  battle_type?: BattleType | null;
  iconName?: string | null;
  settings?: CompetitionSettings | null;
  /** Says that the battle's panel is open. The service never gets it. */
  openResults?: unknown;
}

/**
 * Gives the last millisecond of the day in the browser's time zone, so that a series includes its
 * final day. The copy keeps the caller's date unchanged.
 */
const endOfDay = (day: Instant) => new Date(day.valueOf()).setHours(23, 59, 59, 999);

export function transformFormValue({ openResults: _open, ...value }: CompetitionValue): CompetitionPayload {
  const { restrictedStartTime, restrictedEndTime, recurring, recurringUntilTs } = value;
  // Later entries win, so the order matters. A battle that doesn't recur may still carry an end
  // day from the form; the nulls must follow it to replace it. A restricted time is added only if
  // it is set.
  return {
    ...value,
    startTs: value.startTs?.valueOf() || null,
    endTs: value.endTs?.valueOf() || null,
    dailyLimitEnabled: Boolean(value.dailyLimitEnabled),
    ...(restrictedStartTime && { restrictedStartTs: restrictedStartTime.valueOf() }),
    ...(restrictedEndTime && { restrictedEndTs: restrictedEndTime.valueOf() }),
    ...(recurringUntilTs && { recurringUntilTs: endOfDay(recurringUntilTs) }),
    ...(!recurring && { recurringUntilTs: null, recurringPeriod: null }),
    settings: { ...value.settings, battleType: value.battle_type, iconName: value.iconName },
  } as CompetitionPayload;
}
