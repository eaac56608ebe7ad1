/*
 * Draws a number field on a control that the parent form owns, and exports the rules meant for
 * such a control. The component attaches no validators itself. A form puts `orgIdRules` on its
 * control, and the template then picks a single message, in the order missing, too small, not
 * whole.
 */
import { Component, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * `min` and `pattern` let an empty field pass, so `required` has to catch it. 0 fails `min`; 1.5
 * passes `min` but fails the pattern. A further rule would need its own message, as the template's
 * last branch speaks for whatever is neither missing nor too small.
 */
export const orgIdRules = [Validators.required, Validators.min(1), Validators.pattern(/^\d+$/)];

/** A field for the id of one organisation. */
@Component({
  selector: 'qlv-org-id-field',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ label() || ('ADMIN.FEATURE_CALCULATOR.forms.orgId' | translate) }}</mat-label>
      <input matInput type="number" min="1" step="1" [formControl]="control()" [placeholder]="placeholder()" />
      @if (explained()) {
        <mat-error>
          @if (control().hasError('required')) {
            {{ 'ADMIN.FEATURE_CALCULATOR.errors.orgIdRequired' | translate }}
          } @else if (control().hasError('min')) {
            {{ 'ADMIN.FEATURE_CALCULATOR.errors.orgIdMinimum' | translate }}
          } @else {
            {{ 'ADMIN.FEATURE_CALCULATOR.errors.orgIdWhole' | translate }}
          }
        </mat-error>
      }
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      inline-size: 100%;
    }
  `,
})
export class OrgIdFieldComponent {
  readonly control = input.required<FormControl<number>>();
  readonly placeholder = input.required<string>();
  readonly label = input<string>();
  /** Shows below the field what is wrong with the id. */
  readonly explained = input(false);
}
