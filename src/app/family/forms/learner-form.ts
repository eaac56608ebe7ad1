import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { DateFactory } from '#app/core/display/date-factory';
import { passwordGenerator, uniqueUn, usernameGenerator } from '#app/core/domain/users/user-names';
import type { AppStore } from '#app/core/state/app.store';
import type { MemberDraft } from '#app/family/data/member-draft';

/** The switches in the form of a new learner, each with the key of its label. */
export const accessibilitySwitches = [
  { name: 'hugeFont', label: 'userPage.generalSettings.hugeFont' },
  { name: 'lexieFont', label: 'userPage.generalSettings.lexieFont' },
  { name: 'declutter', label: 'userPage.generalSettings.declutter' },
  { name: 'colourBlind', label: 'userPage.generalSettings.colourBlindTheme' },
] as const;

export const gameSwitches = [
  { name: 'hideClock', label: 'userPage.gameSettings.hidePractiseClock' },
  { name: 'hideScoring', label: 'userPage.gameSettings.hideScoring' },
  { name: 'hideNumpad', label: 'userPage.gameSettings.hideNumpad' },
  { name: 'enableMusic', label: 'userPage.gameSettings.enableMusic' },
  { name: 'enableSoundEffects', label: 'userPage.gameSettings.enableSound' },
  { name: 'enableVibrations', label: 'userPage.gameSettings.enableVibrations' },
] as const;

export const filledIn: ValidatorFn[] = [Validators.required, Validators.pattern(/\S/)];

export const field = <T>(value: T, validators: ValidatorFn[] = []) =>
  new FormControl(value, { nonNullable: true, validators });

/** How a new learner's password and user name are made, in the numbers of their generators. */
const threeDigits = 0;
const threeLettersEach = 0;

const idOf = (band: MemberDraft['maths_band']) => (typeof band === 'number' ? band : band?.id);

export function buildLearnerForm(
  user: MemberDraft,
  { isFamily, isTutor, bands, dobFormat }: Pick<AppStore, 'isFamily' | 'isTutor' | 'bands' | 'dobFormat'>,
  withSettings: boolean,
) {
  const switches = withSettings ? [...accessibilitySwitches, ...gameSwitches] : [];
  // The date of birth has no field on the screen: it is only sent back. If it can't be read, it stays as it is stored.
  const storedDob = user.dob ?? '';
  const dob = DateFactory.new(storedDob, 'DD-MM-YYYY');
  return new FormGroup({
    id: field(user.id ?? null),
    first_name: field(user.first_name ?? '', [...filledIn, Validators.maxLength(255)]),
    last_name: field(user.last_name ?? '', filledIn),
    vorlname_override: field(user.vorlname ?? '', [Validators.maxLength(50)]),
    username: field(user.username ?? '', isTutor ? filledIn : []),
    // Some records of learners come without the password. It is then not sent either, and stays as it is.
    password: field(user.password || (user.id ? null : passwordGenerator(threeDigits))),
    gender: field(user.gender || null),
    // The service reads months in English alone, whatever the language of the screen.
    dob: field(dob.isValid() ? dob.locale('en-gb').format(dobFormat) : storedDob),
    user_yeargroup: field(user.user_yeargroup ?? '', [Validators.required]),
    maths_band: field(
      idOf(user.maths_band) ?? bands?.at(0)?.id ?? null,
      isFamily || isTutor ? [] : [Validators.required],
    ),
    pastoral_band: field(idOf(user.pastoral_band) ?? null),
    // Nothing shows or sets this. It is only sent along, except in a family.
    showPass: field(false),
    pin: field(user.pin ?? null),
    settings: new FormGroup(Object.fromEntries(switches.map(({ name }) => [name, field(!!user.settings?.[name])]))),
  });
}

type LearnerForm = ReturnType<typeof buildLearnerForm>;

export function valueOf(form: LearnerForm) {
  const { password, settings, ...value } = form.getRawValue();
  return {
    ...value,
    first_name: value.first_name.trim(),
    last_name: value.last_name.trim(),
    username: value.username.trim(),
    password: password ?? undefined,
    settings: Object.keys(settings).length ? settings : undefined,
  };
}

export type LearnerFormValue = ReturnType<typeof valueOf>;

/** What is sent of a family's learner: every field of the form except those that families aren't shown. */
export function familyLearnerPayload({
  id: _id,
  dob: _dob,
  maths_band: _mathsBand,
  pastoral_band: _pastoralBand,
  showPass: _showPass,
  first_name: firstName,
  last_name: lastName,
  user_yeargroup: yeargroup,
  password: cleartextPassword,
  vorlname_override: vorlname,
  ...sameNames
}: LearnerFormValue) {
  return { ...sameNames, firstName, lastName, yeargroup, cleartextPassword, vorlname, qlvo: true };
}

/**
 * Makes a user name of a learner's name. A name without any Latin letter gets another one, since nobody can sign in
 * without.
 */
export function suggestUsername(firstName: string, lastName: string, taken: readonly string[]): string {
  if (!firstName || !lastName) return '';
  return uniqueUn(usernameGenerator(threeLettersEach, firstName, lastName) || 'player', taken);
}
