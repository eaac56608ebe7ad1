import { inject, Service } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { DateFactory, type DateValue } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import type { PupilRecord } from './pupil-record';
import { passwordGenerator } from './user-names';
import { usernameNotUniqueValidator } from './username-not-unique.validator';

/** A form for editing a pupil, with its checks. */
@Service()
export class PupilFormService {
  private readonly store = inject(AppStore);

  // No screen asks for what follows yet

  setupStudentEditForm(
    user: Partial<PupilRecord> | null,
    takenUsernames: Readonly<Record<string, string>> | readonly string[],
    defaultMathsBandId?: number | string | null,
    defaultPastoralBandId?: number | string | null,
    defaultYear?: string | null,
  ) {
    const bandId = (band: PupilRecord['maths_band'] | undefined, fallback?: number | string | null) => {
      const id = typeof band === 'object' ? band?.id : band;
      return Number(id || fallback) || null;
    };
    // A new pupil gets a password of three letters.
    const password = user?.id ? (user.password ?? null) : (user?.password ?? passwordGenerator(1));
    return new FormGroup({
      id: new FormControl(user?.id ?? null),
      first_name: new FormControl(user?.first_name ?? '', Validators.maxLength(255)),
      last_name: new FormControl(user?.last_name ?? ''),
      username: new FormControl(user?.username ?? '', usernameNotUniqueValidator(takenUsernames)),
      password: new FormControl(password),
      pin: new FormControl(user?.pin ?? null),
      gender: new FormControl(user?.gender || ''),
      dob: new FormControl(user?.dob ? this.dayOfBirth(user.dob as DateValue) : ''),
      user_yeargroup: new FormControl(user?.user_yeargroup || defaultYear || null),
      maths_band: new FormControl(bandId(user?.maths_band, defaultMathsBandId)),
      pastoral_band: new FormControl(bandId(user?.pastoral_band, defaultPastoralBandId)),
      showPass: new FormControl(false),
      vorlname_override: new FormControl(user?.vorlname_override ?? null),
    });
  }

  /** The labels of the required fields that are empty. */
  checkRequired(user: Partial<PupilRecord>): string[] {
    const { first_name: first, last_name: last, user_yeargroup: year, username, password } = user;
    const missing: [string, boolean][] = [
      ['First Name', !first],
      ['Last Name', !last],
      ['Yeargroup', !year],
      // A user name is made of both names.
      ['Username', !username || !first || !last],
      ['Password', !password],
    ];
    return missing.filter(([, isMissing]) => isMissing).map(([label]) => label);
  }

  private dayOfBirth(dob: DateValue): string {
    const date = typeof dob === 'string' ? DateFactory.new(dob, 'DD-MM-YYYY') : DateFactory.new(dob);
    // The service reads months in English alone, whatever the language of the screen.
    return date.locale('en-gb').format(this.store.dobFormat);
  }
}
