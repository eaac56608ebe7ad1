import type { Phrase } from '#app/core/display/wording';
import { lastLevel, speedsOf } from './cert-levels';

export interface ManualRecordForm {
  level: number | null;
  /** Beginning of the day in UTC, in Unix seconds; `NaN` if the typed text is no date. */
  timestamp: number | null;
  studioSpeedMs: number | null;
  /** The text in the date field. */
  dateString: string;
}

export interface ManualRecord {
  level: number;
  timestamp: number;
  studioSpeedMs: number;
}

export const emptyForm: ManualRecordForm = { level: null, timestamp: null, studioSpeedMs: null, dateString: '' };

export const timestampOf = (dateString: string): number | null =>
  dateString ? Math.floor(Date.parse(dateString) / 1000) : null;

/** The first fault in the form; null if there is none. */
export function getNewRecordFormError(form: ManualRecordForm): Phrase | null {
  const { level, timestamp, studioSpeedMs: speed, dateString } = form;
  if (level !== null && !(Number.isInteger(level) && level >= 0 && level <= lastLevel))
    return { key: 'ADMIN.recalcUser.levelRange' };
  if (dateString && !timestamp) return { key: 'ADMIN.recalcUser.dateFormat' };
  if (timestamp !== null && timestamp <= 0) return { key: 'ADMIN.recalcUser.dateInvalid' };
  if (speed !== null && !(Number.isInteger(speed) && speed > 0)) return { key: 'ADMIN.recalcUser.speedPositive' };
  if (level === null || speed === null) return null;
  const { min, max } = speedsOf(level);
  const fits = speed >= min && speed <= max;
  return fits ? null : { key: 'ADMIN.recalcUser.speedRange', params: { level, min, max } };
}

/** The record to add; null while the form has a fault. */
export function completeRecord(form: ManualRecordForm): ManualRecord | null {
  const { level, timestamp, studioSpeedMs } = form;
  if (level === null || timestamp === null || studioSpeedMs === null || getNewRecordFormError(form)) return null;
  return { level, timestamp, studioSpeedMs };
}
