/*
 * Checks which values `takeLatest` fills in: with the street changed to Old Lane, the town stays
 * Ware, as both are one choice, while the untouched phone becomes 3.
 */
import { FormControl, FormGroup } from '@angular/forms';
import { takeLatest } from './untouched-values';

/**
 * `nonNullable` keeps the first value as `defaultValue`, which `takeLatest` takes for the opened
 * state.
 */
const field = (value: string) => new FormControl(value, { nonNullable: true });

it.each([
  ['the phone number only', { phone: '2' }, { street: 'New Road', town: 'Ely', phone: '2' }],
  ['the street', { street: 'Old Lane' }, { street: 'Old Lane', town: 'Ware', phone: '3' }],
])('keeps what a colleague has changed, but never mixes two addresses: the user changed %s', (_what, own, sent) => {
  const form = new FormGroup({ street: field('Old Road'), town: field('Ware'), phone: field('1') });
  form.patchValue(own);
  takeLatest(form, { id: 7, street: 'New Road', town: 'Ely', phone: '3' }, [['street', 'town']]);
  expect(form.value).toEqual(sent);
});
