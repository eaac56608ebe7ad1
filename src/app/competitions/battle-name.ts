import type { ValidatorFn } from '@angular/forms';
import { Validators } from '@angular/forms';

export const longestBattleName = 30;

const notBlank: ValidatorFn = ({ value }) => (String(value ?? '').trim() ? null : { required: true });
export const battleNameRules = [notBlank, Validators.pattern(/^[^<>"`;\\]*$/)];

/** The service takes a curved apostrophe only; keyboards write a straight one. */
export const curveApostrophes = (name: string): string => name.replaceAll("'", '’');
