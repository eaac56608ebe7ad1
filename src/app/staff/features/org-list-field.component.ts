/*
 * Draws a text area on a control that the parent owns. It neither splits nor checks what is
 * pasted: the control holds the raw string, and its owner has to read the ids out of it.
 */
import { Component, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';

/** A field into which the ids of many organisations can be pasted. */
@Component({
  selector: 'qlv-org-list-field',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'ADMIN.FEATURE_CALCULATOR.forms.overrideIds' | translate }}</mat-label>
      <textarea matInput rows="5" [formControl]="control()" [placeholder]="placeholder()"></textarea>
      @if (hint()) {
        <mat-hint>{{ hint() }}</mat-hint>
      }
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      inline-size: 100%;
    }
  `,
})
export class OrgListFieldComponent {
  readonly control = input.required<FormControl<string>>();
  readonly placeholder = input.required<string>();
  /**
   * Without a hint, or with an empty one, no hint element is made at all.
   */
  readonly hint = input<string>();
}
