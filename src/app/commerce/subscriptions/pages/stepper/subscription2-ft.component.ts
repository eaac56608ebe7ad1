/*
 * Walks a family or tutor through a linear vertical stepper, from the choice of a country to the
 * payment. Each form group is created here and handed to a step's component. The first four steps
 * also give their group to the stepper as stepControl, so that an invalid group keeps the user
 * from going on. The product step reads country and region straight from countryForm. It can rely
 * on them because matStepContent creates a step's content only when the step is first opened,
 * after the country step has passed.
 */
import { Component, inject } from '@angular/core';
import { type AbstractControl, FormControl, FormGroup, type ValidationErrors, Validators } from '@angular/forms';
import { MatStepperModule } from '@angular/material/stepper';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { TitleCasePipe } from '#app/kit/pipes/title-case.pipe';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { leadPhoneAppToFamilies } from '#app/commerce/subscriptions/pages/landing/lead-phone-app-to-families';
import {
  Subscription2AddressComponent,
  Subscription2ConfirmationComponent,
  Subscription2PaymentComponent,
  Subscription2ProductSelectionComponent,
  Subscription2TeacherDetailsComponent,
} from './later-steps';
import { type CountryForm, Subscription2CountryComponent } from './subscription2-country.component';
import type { LocationRecord } from './subscription2.api';

/** Requires a country from the list, not just typed text, and its region if the country has any. */
function locationChosen(form: AbstractControl): ValidationErrors | null {
  // A group validator is given the whole group, so country and region can be judged together. The
  // cast only restores the type that AbstractControl lacks.
  const { country, region } = form.value as CountryForm['value'];
  // Typed text such as 'Fra' is a string and fails. A country object without regions, or with an
  // empty list, passes with region null; one with two regions fails until a region is set. The
  // error lands on the group, which is what the stepper checks.
  return typeof country === 'object' && (region || !country.regions?.length) ? null : { required: true };
}

/** For a step whose questions aren't settled yet: one field stands for them. */
const laterForm = () => new FormGroup({ secondCtrl: new FormControl('', Validators.required) });

/** The beginning of a second sign-up for families and tutors. No menu leads to it. */
@Component({
  selector: 'qlv-subscription2-ft-home',
  imports: [
    MatStepperModule,
    SplashComponent,
    Subscription2AddressComponent,
    Subscription2ConfirmationComponent,
    Subscription2CountryComponent,
    Subscription2PaymentComponent,
    Subscription2ProductSelectionComponent,
    Subscription2TeacherDetailsComponent,
    TitleCasePipe,
    TranslatePipe,
  ],
  template: `
    <qlv-splash toolbar>
      <div class="paper">
        <h1>{{ ftType | titleCase }}</h1>
        <mat-stepper linear orientation="vertical">
          <mat-step [label]="'subscriptionFamily.location' | translate" [stepControl]="countryForm" [editable]="false">
            <ng-template matStepContent><qlv-subscription2-country [formGroup]="countryForm" /></ng-template>
          </mat-step>
          <mat-step [label]="'subscriptionFamily.subscription' | translate" [stepControl]="productForm">
            <ng-template matStepContent>
              <qlv-subscription2-product-selection
                [formGroup]="productForm"
                [country]="countryForm.value.country"
                [region]="countryForm.value.region"
              />
            </ng-template>
          </mat-step>
          <mat-step [label]="'subscriptionFamily.parentDetails' | translate" [stepControl]="teacherForm">
            <ng-template matStepContent><qlv-subscription2-teacher-details [formGroup]="teacherForm" /></ng-template>
          </mat-step>
          <mat-step [label]="'subscriptionFamily.address' | translate" [stepControl]="addressForm">
            <ng-template matStepContent><qlv-subscription2-address [formGroup]="addressForm" /></ng-template>
          </mat-step>
          <mat-step [label]="'subscriptionFamily.confirm' | translate">
            <ng-template matStepContent><qlv-subscription2-confirmation /></ng-template>
          </mat-step>
          <mat-step [label]="'subscriptionFamily.payment' | translate">
            <ng-template matStepContent><qlv-subscription2-payment [formGroup]="paymentForm" /></ng-template>
          </mat-step>
        </mat-stepper>
      </div>
    </qlv-splash>
  `,
  styles: `
    .paper {
      inline-size: min(44rem, 94vw);
      margin-block: var(--space-5);
      text-align: var(--line-start);
    }
  `,
})
export class Subscription2FtComponent {
  /**
   * Read once, at construction. A missing type, or one other than 'family', counts as 'tutor'.
   */
  protected readonly ftType = inject(ActivatedRoute).snapshot.data['type'] === 'family' ? 'family' : 'tutor';

  /**
   * The required validator catches an empty field, and locationChosen catches text that was typed
   * but not picked. With nonNullable a reset goes back to '' and not to null. That matters because
   * typeof null is 'object' too, so the group validator would go on to read regions of null.
   */
  protected readonly countryForm: CountryForm = new FormGroup(
    {
      country: new FormControl<string | LocationRecord>('', { nonNullable: true, validators: Validators.required }),
      region: new FormControl<{ name: string } | null>(null),
    },
    locationChosen,
  );
  /**
   * Each call of laterForm makes a group of its own, so filling in one step doesn't complete
   * another.
   */
  protected readonly productForm = laterForm();
  protected readonly teacherForm = laterForm();
  protected readonly addressForm = laterForm();
  /**
   * This group goes to the payment component alone. No stepControl refers to it, so its validity
   * doesn't steer the stepper.
   */
  protected readonly paymentForm = laterForm();

  constructor() {
    // Called from the constructor, which is an injection context. A lifecycle hook would not give
    // the function that.
    leadPhoneAppToFamilies();
  }
}
