/*
 * Checks that the pupil form turns a stored record into form values, gives a new pupil a password,
 * refuses a taken username and lists missing required fields.
 */
import { TestBed } from '@angular/core/testing';
import { PupilFormService } from './pupil-form.service';

describe('PupilFormService', () => {
  it('fills the edit form of a pupil, and of a new one', () => {
    const forms = TestBed.inject(PupilFormService);
    const taken = ['ada'];
    const form = forms.setupStudentEditForm(
      {
        id: 1,
        first_name: 'Ada',
        last_name: 'No1',
        username: 'ada.no1',
        dob: '03-05-2016',
        maths_band: { id: 4, name: 'A' },
      },
      taken,
      9,
      '8',
      'Year 4',
    );
    expect(form.value).toMatchObject({
      dob: '3rd May 2016',
      maths_band: 4,
      pastoral_band: 8,
      user_yeargroup: 'Year 4',
    });
    expect(form.value.password).toBeNull();
    // `markAsDirty` runs no validators, so `updateValueAndValidity` checks the name once more with
    // the control dirty. " Ada " must clash with "ada" despite its capital and spaces.
    form.controls.username.setValue(' Ada ');
    form.controls.username.markAsDirty();
    form.controls.username.updateValueAndValidity();
    expect(form.controls.username.errors).toEqual({ username: 'not unique' });
    expect(forms.setupStudentEditForm(null, taken).value.password).toHaveLength(3);
    // The username is given, yet it counts as missing because the last name is.
    expect(forms.checkRequired({ first_name: 'Ada', username: 'ada' })).toEqual([
      'Last Name',
      'Yeargroup',
      'Username',
      'Password',
    ]);
  });
});
