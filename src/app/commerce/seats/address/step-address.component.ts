/*
 * Shows the form for the billing address and keeps it in step with the purchase's shared form
 * data. Earlier entries fill the form at the start, and each change is written back at once, valid
 * or not. The country is the exception: it is chosen elsewhere, flows from the purchase into the
 * form and is only displayed here. Submitting stores the address once more and then reports the
 * step as complete, provided that nothing is invalid.
 */
import { Component, computed, effect, inject, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn, Validators } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { latinTextValidator } from '#app/commerce/seats/latin-text';
import type { BillingAddress } from '#app/commerce/seats/purchase/seat-purchase-records';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';
import { StepCardComponent } from '#app/commerce/seats/step-card.component';
import { StepContinueComponent } from '#app/commerce/seats/step-continue.component';
import { filled } from '#app/commerce/subscriptions/form/address-fields.component';

/** The most characters that each field takes. */
const FIELD_LIMITS = {
  orgName: 255,
  addressLine1: 255,
  addressLine2: 255,
  town: 255,
  region: 255,
  postcode: 20,
  country: 255,
  phoneNumber: 30,
};
/**
 * Derived from the limits, so a field can't be named in the form without having a limit.
 */
type FieldName = keyof typeof FIELD_LIMITS;

/** The fields in the order of the form, each with the name by which browsers know what to fill in. */
const formFields: readonly { name: FieldName; autofill: string }[] = [
  { name: 'orgName', autofill: 'organization' },
  { name: 'addressLine1', autofill: 'address-line1' },
  { name: 'addressLine2', autofill: 'address-line2' },
  { name: 'town', autofill: 'address-level2' },
  { name: 'region', autofill: 'address-level1' },
  { name: 'postcode', autofill: 'postal-code' },
  { name: 'country', autofill: 'country-name' },
  { name: 'phoneNumber', autofill: 'tel' },
];

/** The step that asks for the billing address, and a tutor also for the name of the organisation. */
@Component({
  selector: 'qlv-step-address',
  imports: [MatInputModule, ReactiveFormsModule, StepCardComponent, StepContinueComponent, TranslatePipe],
  template: `
    <form [formGroup]="form" (ngSubmit)="onSubmit()">
      <qlv-step-card
        icon="location_on"
        [cardTitle]="'seatPurchase.steps.address.title' | translate"
        [subtitle]="'seatPurchase.steps.address.subtitle' | translate"
      >
        @for (field of fields; track field.name) {
          @let label = 'seatPurchase.steps.address.' + field.name | translate;
          @if (field.name === 'country') {
            <mat-form-field hideRequiredMarker subscriptSizing="dynamic">
              <mat-label>{{ label }}</mat-label>
              <input matInput readonly [autocomplete]="field.autofill" [value]="countryName() | translate" />
            </mat-form-field>
          } @else {
            @let control = form.controls[field.name];
            <mat-form-field hideRequiredMarker subscriptSizing="dynamic" [class.narrow]="field.name === 'postcode'">
              <mat-label>{{ label }}</mat-label>
              <input
                matInput
                [type]="field.autofill === 'tel' ? 'tel' : 'text'"
                [autocomplete]="field.autofill"
                [maxlength]="limits[field.name]"
                [formControl]="control"
              />
              @if (control.hasError('required')) {
                <mat-error>{{ 'seatPurchase.steps.address.required' | translate }}</mat-error>
              } @else if (control.hasError('invalidCharacters')) {
                <mat-error>{{ 'seatPurchase.steps.address.invalidCharacters' | translate }}</mat-error>
              } @else if (control.hasError('maxlength')) {
                <mat-error>{{ 'seatPurchase.steps.account.errors.maxLength' | translate }}</mat-error>
              }
            </mat-form-field>
          }
        }
        <qlv-step-continue [missing]="missing()">
          {{ 'seatPurchase.steps.address.continue' | translate }}
        </qlv-step-continue>
      </qlv-step-card>
    </form>
  `,
  styles: `
    .narrow {
      max-inline-size: 240px;
    }
  `,
})
export class StepAddressComponent {
  /**
   * Must come before `isTutor`, `fields` and `form`, which are computed from it in that order
   * during creation.
   */
  private readonly purchase = inject(SeatPurchaseService);
  private readonly translate = inject(TranslateService);

  readonly complete = output<void>();

  protected readonly limits = FIELD_LIMITS;
  /**
   * Fixed at creation: it decides both whether the organisation's name is shown and whether it is
   * validated, and the two have to agree.
   */
  protected readonly isTutor = this.purchase.config()?.orgType === PurchaseOrgType.TUTOR;
  /**
   * Tutors get all eight fields, everybody else seven.
   */
  protected readonly fields = formFields.filter(({ name }) => name !== 'orgName' || this.isTutor);
  /**
   * Yields a translation key, not a text, and the template translates it. Without a country it is
   * the key of a hint that none is selected.
   */
  protected readonly countryName = computed(() => {
    const name = this.purchase.selectedCountry()?.name;
    return name ? `country.${name}` : 'seatPurchase.steps.address.countryNotSelected';
  });

  protected readonly form = this.buildForm();

  constructor() {
    // Whoever goes a step back finds everything again, complete or not.
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.keep());
    // The country has no editable input, so its control gets later values only from here. With no
    // country the control becomes empty and fails `required`, which blocks the step and puts the
    // country on the list of what is missing. `emitEvent: false` still updates the validity but
    // doesn't set off `keep`.
    effect(() =>
      this.form.controls.country.setValue(this.purchase.selectedCountry()?.name ?? '', { emitEvent: false }),
    );
  }

  /** The names of the fields that keep the button from being pressed. */
  protected missing(): string {
    // Goes through the fields shown, in their order. The organisation's name can't block the form
    // unseen, because it has no validators for anyone but a tutor.
    const fields = this.fields.filter(({ name }) => this.form.controls[name].invalid);
    return fields.map(({ name }) => this.translate.instant(`seatPurchase.steps.address.${name}`)).join(', ');
  }

  onSubmit(): void {
    // Fields that were never visited show their errors as well from here on.
    this.form.markAllAsTouched();
    if (this.form.invalid) return;
    // Needed although changes are stored as they happen: the country is set without an event, and
    // a buyer who finds the form complete may change nothing at all. It has to precede `complete`,
    // so that whoever handles that finds the final address.
    this.keep();
    this.complete.emit();
  }

  /**
   * Stores the form as it stands, without asking whether it is valid, so half-finished entries
   * survive a step back. A name of 300 characters is stored with its first 255.
   */
  private keep(): void {
    const address = this.form.getRawValue();
    // Families aren't shown the field for the organisation's name, so their name is cut rather than refused.
    const orgName = address.orgName.slice(0, FIELD_LIMITS.orgName);
    // The purchase's selection comes first, because the effect that copies it into the control
    // runs later than the selection itself. The control's value counts only when nothing is
    // selected.
    const country = this.purchase.selectedCountry()?.name ?? address.country;
    this.purchase.updateFormData({ billingAddress: { ...address, orgName, country } });
  }

  /**
   * Builds the controls from the stored data. It depends on `isTutor`, so it can't run before that
   * is set.
   */
  private buildForm() {
    const { billingAddress, orgName } = this.purchase.formData();
    // The order matters: the organisation's name from the form data is only the starting point,
    // and one inside the billing address replaces it.
    const entered: BillingAddress = { orgName, ...billingAddress };
    const latin = latinTextValidator();
    // The rules for a field that must be filled in; the optional second address line and region
    // get only `latin`.
    const needed = [latin, Validators.required, filled];
    // Adds the length limit to whatever rules are passed, so no field made here goes without one.
    // The telephone number has no other rule: it may be empty, and 31 characters are too many.
    const control = (name: FieldName, ...rules: ValidatorFn[]) => {
      const validators = [...rules, Validators.maxLength(FIELD_LIMITS[name])];
      // A field that was never stored becomes an empty text, so the controls hold strings
      // throughout.
      const field = new FormControl(entered[name] ?? '', { nonNullable: true, validators });
      // A value that comes from the organisation's record says at once what is wrong with it.
      if (field.value) field.markAsTouched();
      // An empty field is returned untouched, so a buyer who starts afresh isn't met by errors.
      return field;
    };
    // Outside the tutor's form the organisation's name is carried along without any validator. The
    // field isn't on the page then, so an error there could neither be seen nor mended, yet would
    // keep the form from being submitted.
    return new FormGroup({
      orgName: this.isTutor
        ? control('orgName', ...needed)
        : new FormControl(entered.orgName ?? '', { nonNullable: true }),
      addressLine1: control('addressLine1', ...needed),
      addressLine2: control('addressLine2', latin),
      town: control('town', ...needed),
      region: control('region', latin),
      postcode: control('postcode', ...needed),
      country: control('country', Validators.required),
      phoneNumber: control('phoneNumber'),
    });
  }
}
