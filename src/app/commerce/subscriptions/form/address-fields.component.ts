import { Component, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn, Validators } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';

export const textControl = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });

/**
 * Like `Validators.required`, but blanks alone don't count. Where both are given, the other one is there for Material,
 * which tells screen readers by it that the field is needed.
 */
export const filled: ValidatorFn = ({ value }) => (String(value ?? '').trim() ? null : { required: true });

export const addressGroup = () =>
  new FormGroup({
    address1: textControl(filled),
    address2: textControl(),
    town: textControl(filled),
    region: textControl(),
    postcode: textControl(filled),
    phone_number: textControl(),
  });

/**
 * Limits how long the texts of a form may be.
 * @param lengths most characters of each field, by the field's name
 */
export function limited<Group extends FormGroup>(group: Group, lengths: Record<string, number>): Group {
  for (const [name, length] of Object.entries(lengths)) {
    group.controls[name].addValidators(Validators.maxLength(length));
  }
  return group;
}

export const isTooLong = (group: FormGroup): boolean =>
  Object.values(group.controls).some((control) => control.hasError('maxlength'));

/**
 * The fields of an address. Its country can only be read. The component's content, such as a field for a VAT number,
 * stands below the country.
 */
@Component({
  selector: 'qlv-address-fields',
  imports: [MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    @let fields = group().controls;
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'subscriptionRenew.addressLine1' | translate }}</mat-label>
      <input matInput autocomplete="address-line1" [formControl]="fields.address1" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'subscriptionRenew.addressLine2' | translate }}</mat-label>
      <input matInput autocomplete="address-line2" [formControl]="fields.address2" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'subscriptionRenew.town' | translate }}</mat-label>
      <input matInput autocomplete="address-level2" [formControl]="fields.town" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'subscriptionRenew.regionOrState' | translate }}</mat-label>
      <input matInput autocomplete="address-level1" [formControl]="fields.region" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'subscriptionRenew.country' | translate }}</mat-label>
      <input matInput disabled [value]="country()" />
    </mat-form-field>
    <ng-content />
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>
        {{ (isBritish() ? 'subscriptionRenew.postcode' : 'subscriptionRenew.postcodeOrZipcode') | translate }}
      </mat-label>
      <input matInput autocomplete="postal-code" [formControl]="fields.postcode" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'subscriptionRenew.phoneNumber' | translate }}</mat-label>
      <input matInput type="tel" autocomplete="work tel" [formControl]="fields.phone_number" />
    </mat-form-field>
    @if (isTooLong(group())) {
      <p class="text-danger" role="alert">{{ 'subscriptionRenew.errors.entryIsTooLong' | translate }}</p>
    }
  `,
  host: { class: 'stack' },
})
export class AddressFieldsComponent {
  readonly group = input.required<ReturnType<typeof addressGroup>>();
  readonly country = input.required<string>();
  readonly isBritish = input(false);

  protected readonly isTooLong = isTooLong;
}
