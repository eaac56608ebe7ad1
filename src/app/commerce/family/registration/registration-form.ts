import { type AbstractControl, FormArray, FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { emailValidator } from '#app/core/platform/email-validator';
import { FindNumberValidator, FindUppercaseValidator, MatchPasswordValidator } from '#app/auth/password/password-rules';
import type { PricedPlan, PurchaseControls } from '#app/commerce/family/plan/family-plan';
import { textControl } from '#app/commerce/subscriptions/form/address-fields.component';
import type { BillingField } from '#app/commerce/subscriptions/api/family-subscription.api';

export const RegistrationStep = { SUBSCRIPTIONS: 0, DETAILS: 1, BILLING: 2, CONFIRMATION: 3, PAYMENT: 4 } as const;
export type RegistrationStep = (typeof RegistrationStep)[keyof typeof RegistrationStep];

export type AddressGroup = FormGroup<Record<BillingField, FormControl<string>>>;
/** Any form that has a billing address. */
export interface AddressForm extends AbstractControl {
  readonly controls: { OrgDetails: AddressGroup };
}

type Text = FormControl<string>;
interface RegistrationControls extends PurchaseControls {
  Parent: FormGroup<{
    title: Text;
    first_name: Text;
    last_name: Text;
    passwords: FormGroup<{ password: Text; confirm_password: Text }>;
    email_address: Text;
    confirmEmail: Text;
  }>;
  OrgDetails: AddressGroup;
  /** No step asks for children, but the service expects their list. */
  Children: FormArray<FormGroup<{ first_name: Text; last_name: Text }>>;
}

/** Everything that a new family or tutor enters. Each step adds its own rules to the fields that it shows. */
export type FamilyRegistrationForm = FormGroup<RegistrationControls>;

const { required, maxLength, minLength } = Validators;

/** Checks that the field which repeats an e-mail address agrees with it. An empty field passes. */
function emailConfirmValidator(emailField: string, confirmField: string): ValidatorFn {
  return ({ pristine, value, parent }: AbstractControl) => {
    if (pristine || !value || !parent) return null;
    const [email, confirmation] = [emailField, confirmField].map((name) => parent.get(name)?.value as string);
    return email === confirmation ? null : { emailConfirm: "Email doesn't match." };
  };
}

const newChild = () => new FormGroup({ first_name: textControl(), last_name: textControl() });

export const purchaseGroup = () =>
  new FormGroup({ plan: new FormControl<PricedPlan | null>(null), upgrades: new FormControl(null) });

export function registrationForm(): FamilyRegistrationForm {
  const passwordRules = [
    MatchPasswordValidator.MatchPassword,
    FindNumberValidator.findNumber,
    FindUppercaseValidator.findUppercase,
  ];
  const password = () => textControl(required, minLength(8));
  return new FormGroup<RegistrationControls>({
    Parent: new FormGroup({
      title: textControl(required),
      first_name: textControl(required),
      last_name: textControl(required),
      passwords: new FormGroup({ password: password(), confirm_password: password() }, passwordRules),
      email_address: textControl(emailValidator(), required),
      confirmEmail: textControl(emailConfirmValidator('email_address', 'confirmEmail'), required),
    }),
    // The step for the address allows no more than 80 characters in the longer fields, and says so.
    OrgDetails: new FormGroup({
      org_name: textControl(maxLength(60)),
      first_line: textControl(required, maxLength(100)),
      second_line: textControl(maxLength(100)),
      town: textControl(required, maxLength(100)),
      region: textControl(maxLength(100)),
      postcode: textControl(required, maxLength(100)),
      country: textControl(required, maxLength(100)),
      phone_number: textControl(maxLength(100)),
    }),
    Children: new FormArray([newChild(), newChild(), newChild()]),
    Purchase: purchaseGroup(),
  });
}
