/*
 * Checks two rules between fields: when the repeated e-mail address is compared, and how the
 * entered form is reshaped for sending.
 */
import { registrationBody } from './new-account.service';
import { registrationForm } from './registration-form';

describe('the registration form', () => {
  it('compares the repeated address once somebody has typed it', () => {
    const { email_address, confirmEmail } = registrationForm().controls.Parent.controls;
    email_address.setValue('ann@home.example');
    confirmEmail.setValue('anna@home.example');
    // Setting a value from code leaves the control pristine, so the difference isn't reported yet.
    expect(confirmEmail.errors).toBeNull();
    confirmEmail.markAsDirty();
    // Marking a control as dirty doesn't run its rules again by itself.
    confirmEmail.updateValueAndValidity();
    expect(confirmEmail.errors).toHaveProperty('emailConfirm');
  });

  it('sends one password, and a list of nobody for children without names', () => {
    const form = registrationForm();
    form.controls.Parent.controls.passwords.setValue({ password: 'Guitar12', confirm_password: 'Guitar12' });
    const { Parent, Children } = registrationBody(form.getRawValue()) as { Parent: object; Children: unknown[] };
    // All three children of a fresh form are nameless and filtered out.
    expect(Children).toEqual([null]);
    expect(Parent).toHaveProperty('password', 'Guitar12');
    expect(JSON.stringify(Parent)).not.toContain('confirm_password');
  });
});
