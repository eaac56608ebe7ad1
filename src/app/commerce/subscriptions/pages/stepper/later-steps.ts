/*
 * Provides steps for a stepper, each as a component of its own that is handed its part of the form
 * from outside. Only the address step has a template with content; the others render nothing, but
 * already fix which inputs a parent must bind.
 */
import { Component, input } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatStepperNext, MatStepperPrevious } from '@angular/material/stepper';
import { TranslatePipe } from '@ngx-translate/core';
import type { CountryForm } from './subscription2-country.component';

// The later steps of the second sign-up. It isn't settled yet what they ask, so the stepper ends at the first of them.

@Component({ selector: 'qlv-subscription2-product-selection', template: '' })
export class Subscription2ProductSelectionComponent {
  readonly formGroup = input.required<FormGroup>();
  /**
   * Can be plain text as well as a record, because the country control holds what was typed until
   * a choice is made.
   */
  readonly country = input<CountryForm['value']['country']>();
  readonly region = input<CountryForm['value']['region']>();
}

@Component({ selector: 'qlv-subscription2-teacher-details', template: '' })
export class Subscription2TeacherDetailsComponent {
  readonly formGroup = input.required<FormGroup>();
}

/**
 * The buttons find their stepper by injection, so this component works only inside one. The form
 * group it is given must contain a control named "secondCtrl".
 */
@Component({
  selector: 'qlv-subscription2-address',
  imports: [MatButton, MatInputModule, MatStepperNext, MatStepperPrevious, ReactiveFormsModule, TranslatePipe],
  template: `
    <form class="stack" [formGroup]="formGroup()">
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'subscriptionFamily.address' | translate }}</mat-label>
        <input
          matInput
          formControlName="secondCtrl"
          [placeholder]="'subscriptionFamily.addressExample' | translate"
          required
        />
      </mat-form-field>
      <div class="cluster">
        <button matButton matStepperPrevious>{{ 'subscriptionFamily.back' | translate }}</button>
        <button matButton="filled" matStepperNext>{{ 'COMMON.next' | translate }}</button>
      </div>
    </form>
  `,
})
export class Subscription2AddressComponent {
  readonly formGroup = input.required<FormGroup>();
}

/**
 * Unlike its neighbours, this step takes no form group.
 */
@Component({ selector: 'qlv-subscription2-confirmation', template: '' })
export class Subscription2ConfirmationComponent {}

@Component({ selector: 'qlv-subscription2-payment', template: '' })
export class Subscription2PaymentComponent {
  readonly formGroup = input.required<FormGroup>();
}
