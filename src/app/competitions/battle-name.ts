import type { ValidatorFn } from '@angular/forms';
import { Validators } from '@angular/forms';

export const longestBattleName = 30;

const notBlank: ValidatorFn = ({ value }) => (String(value ?? '').trim() ? null : { required: true });
export const battleNameRules = [notBlank, Validators.pattern(/^[^<>"`;\\]*$/)];

/** The service refuses the straight apostrophe that keyboards write, and takes a curved one. */
export const curveApostrophes = (name: string): string => name.replaceAll("'", '’');
