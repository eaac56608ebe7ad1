/*
 * Supplies the two settings that the rollout forms share, as controls and as the fields that show
 * them. A form calls `rolloutControls` and spreads the result into its own group, then hands the
 * controls to the component, which binds to them directly. So the values live in the form, and the
 * component keeps none. `rolloutControls` is a function because each form needs controls of its
 * own; a shared object would tie the forms' values together.
 */
import { Component, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';

/** Makes the controls of the fields below, which a form takes in among its own. */
export const rolloutControls = () => ({
  percentage: new FormControl(10, {
    nonNullable: true,
    validators: [Validators.required, Validators.min(0), Validators.max(100)],
  }),
  checkOverrides: new FormControl(true, { nonNullable: true }),
});

/** Asks for the percentage of a rollout and whether the override list counts. */
@Component({
  selector: 'qlv-rollout-fields',
  imports: [MatCheckbox, MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'ADMIN.FEATURE_CALCULATOR.forms.rolloutPercentage' | translate }}</mat-label>
      <input
        matInput
        type="number"
        min="0"
        max="100"
        step="0.01"
        [formControl]="controls().percentage"
        [placeholder]="'ADMIN.FEATURE_CALCULATOR.placeholders.percentage' | translate"
      />
      @if (explained()) {
        <mat-error>
          @let failed = controls().percentage;
          @if (failed.hasError('required')) {
            {{ 'ADMIN.FEATURE_CALCULATOR.errors.percentageRequired' | translate }}
          } @else if (failed.hasError('min')) {
            {{ 'ADMIN.FEATURE_CALCULATOR.errors.percentageMinimum' | translate }}
          } @else {
            {{ 'ADMIN.FEATURE_CALCULATOR.errors.percentageMaximum' | translate }}
          }
        </mat-error>
      }
    </mat-form-field>
    <mat-checkbox [formControl]="controls().checkOverrides">
      {{ 'ADMIN.FEATURE_CALCULATOR.forms.checkOverrides' | translate }}
    </mat-checkbox>
  `,
  host: { class: 'stack' },
})
export class RolloutFieldsComponent {
  /**
   * The type follows `rolloutControls`, so a control added there is required here too. The
   * template's last error branch stands for the maximum without testing for it; another validator
   * on the percentage would need a branch before that one.
   */
  readonly controls = input.required<ReturnType<typeof rolloutControls>>();
  /** Shows below the field what is wrong with the percentage. */
  readonly explained = input(false);
}
