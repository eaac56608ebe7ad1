/*
 * Draws the billing address from one table of fields and binds each input to a control of the form
 * handed in, so that what is typed lands there directly. The kind of plan decides which rows are
 * shown, and the rules in the template hold for a control only while its input is on the page.
 * Submitting checks the address again, then either tells the page around to go on or shows a
 * message.
 */
import { CdkAutofill } from '@angular/cdk/text-field';
import { Component, computed, inject, input, output } from '@angular/core';
import { type AbstractControl, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { MessageService } from '#app/kit/dialogs/message.service';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import type { BillingField, PlanType } from '#app/commerce/subscriptions/api/family-subscription.api';
import { LengthLimitDirective } from './length-limit.directive';
import type { AddressForm } from './registration-form';

interface Field {
  name: BillingField;
  label: string;
  autocomplete: string;
  /**
   * Besides being filled in, such a field must begin with something other than white space, so a
   * text of blanks alone is refused.
   */
  required?: boolean;
}

/**
 * The rows appear in this order, and each `name` must be a control of `OrgDetails`, since the
 * template looks the control up by it.
 */
const fields: readonly Field[] = [
  { name: 'org_name', label: 'name', autocomplete: 'organization', required: true },
  { name: 'first_line', label: 'address1', autocomplete: 'address-line1', required: true },
  { name: 'second_line', label: 'address2', autocomplete: 'address-line2' },
  { name: 'town', label: 'town', autocomplete: 'address-level2', required: true },
  { name: 'region', label: 'region', autocomplete: 'address-level1' },
  { name: 'postcode', label: 'postcode', autocomplete: 'postal-code', required: true },
  { name: 'phone_number', label: 'phone', autocomplete: 'tel' },
];
/**
 * For the longer fields this is stricter than the registration form's own limit of 100: a street
 * of 90 characters passes there but is marked here, while one of exactly 80 passes both.
 */
const maxLengths = (name: BillingField) => (name === 'org_name' ? 60 : 80);

/** Asks for the billing address, but for the country, which the page around it asks for. */
@Component({
  selector: 'registration-billing',
  imports: [CdkAutofill, LengthLimitDirective, MatButton, MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    @let page = current();
    <form class="paper stack" [formGroup]="page.controls.OrgDetails" (ngSubmit)="beforeSubmit()">
      <h2>{{ 'registrationBilling.billingAddress' | translate }}</h2>
      @for (field of shown(); track field.name) {
        @let control = page.controls.OrgDetails.controls[field.name];
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'registrationBilling.' + field.label | translate }}</mat-label>
          <input
            #text
            matInput
            [formControlName]="field.name"
            [attr.autocomplete]="field.autocomplete"
            [required]="!!field.required"
            [pattern]="field.required ? '\\\\S[^]*' : ''"
            [qlvLengthLimit]="maxLengths(field.name)"
            (cdkAutofill)="takeAutofilled(control, text.value)"
          />
          @if (control.hasError('maxLengthExceeded')) {
            <mat-hint class="text-danger" role="alert">
              {{ 'registrationBilling.tooManyCharacters' | translate: { count: maxLengths(field.name) } }}
            </mat-hint>
          }
        </mat-form-field>
      }
      @if (showActions()) {
        <div>
          <button type="submit" matButton="filled" [disabled]="page.invalid">{{ 'COMMON.next' | translate }}</button>
        </div>
      }
    </form>
  `,
  styles: `
    :host {
      display: block;
    }
    :host(.narrow) {
      inline-size: min(100%, 32rem);
      margin-inline: auto;
    }
  `,
  host: { '[class.narrow]': '!wideCard()' },
})
export class RegistrationBillingComponent {
  private readonly message = inject(MessageService);
  private readonly translate = inject(TranslateService);

  /**
   * The whole form of the page, not just its address. The button and `done` depend on all of it,
   * so a country still missing from the registration form keeps the buyer here although no field
   * for it is shown.
   */
  readonly form = input.required<AddressForm>();
  /** Who buys: a tutor is also asked for the name of the organisation. */
  readonly type = input<PlanType>('family');
  /**
   * If false, the form is centred and at most 32rem wide.
   */
  readonly wideCard = input(true);
  /** Shows the button that leads on; without it the page around this form has one. */
  readonly showActions = input(true);
  readonly done = output();

  protected readonly maxLengths = maxLengths;
  /**
   * A family sees six of the seven rows. The control for the organisation stays in the form, but
   * without its input it isn't required.
   */
  protected readonly shown = computed(() =>
    this.type() === 'tutor' ? fields : fields.filter(({ name }) => name !== 'org_name'),
  );
  private readonly value = rawValueOf(this.form);
  /** The form. It counts as changed with all that is typed, so that the template looks at its controls again. */
  protected readonly current = computed(
    () => {
      // Read only to make this signal depend on what is typed; the result isn't needed.
      this.value();
      return this.form();
    },
    { equal: () => false },
  );

  /** Takes over what the browser has filled in: some browsers do so without telling the page. */
  protected takeAutofilled(control: AbstractControl<string>, shown: string): void {
    // Both ways run the control's rules again; the value is set only where the form doesn't have
    // the shown text yet.
    if (control.value !== shown) control.setValue(shown);
    else control.updateValueAndValidity();
  }

  protected beforeSubmit(): void {
    // Without its own button this form leaves going on to the page around it.
    if (!this.showActions()) return;
    const form = this.form();
    // Material fields show their errors once touched, so this also marks those that the buyer
    // never entered.
    form.markAllAsTouched();
    // Each call also renews the validity of the groups above the control, so `form.valid` below is
    // up to date.
    for (const control of Object.values(form.controls.OrgDetails.controls)) control.updateValueAndValidity();
    if (form.valid) return this.done.emit();
    this.message.notification({
      title: { key: 'registrationBilling.invalid.title' },
      titleIcon: 'danger',
      titleToolbarStyling: { background: '#FECB13' },
      message: { key: 'registrationBilling.invalid.text' },
      messageStyling: { 'max-inline-size': '650px', 'line-height': '24px' },
      closeBtnText: this.translate.instant('registrationBilling.invalid.close'),
      panelClass: ['dialog-padding-0', 'dialog-700w'],
      hasBackDrop: true,
      disableClose: true,
    });
  }
}
