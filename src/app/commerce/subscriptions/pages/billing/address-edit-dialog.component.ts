/*
 * Edits an organisation's billing address in a dialog and sends it to the service. The form starts
 * from the record handed in by the opener. On saving, it is locked and compared with the
 * organisation from a new sign-in answer, and then its values are sent with the rest of the
 * record. After success the stored summaries are cleared, the opener gets the new address and the
 * dialog closes; a failed update leaves it open for another try.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { OrgService } from '#app/core/domain/org.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { action } from '#app/kit/state/action';
import { takeLatest } from '#app/kit/state/untouched-values';

export interface AddressEditData {
  /**
   * Fills the form at the start, and supplies the fields of the update that the form doesn't have.
   */
  org: OrgRecord;
  /** English names of the countries on offer, in the order of the list. */
  countries: readonly string[];
  /**
   * Called with the form's values once the service has accepted them, just before the dialog
   * closes.
   */
  saved: (address: Partial<OrgRecord>) => void;
}

/** An address is changed as a whole, and the telephone number by itself. */
const addressFields = ['address1', 'address2', 'town', 'region', 'postcode', 'country'] as const;

/**
 * Both are needed: the first alone accepts a text of spaces, and the pattern alone accepts an
 * empty one.
 */
const filled = [Validators.required, Validators.pattern(/\S/)];

/** Lets users change the billing address, and saves it. The dialog can't be closed while it saves. */
@Component({
  selector: 'qlv-address-edit-dialog',
  imports: [DialogFormComponent, MatInputModule, MatSelectModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <qlv-dialog-form
      white
      [formGroup]="form"
      [removeClose]="save.busy()"
      [cancelDisabled]="save.busy()"
      [cancelDescription]="'subscriptionOverview.address.cancel' | translate"
      (submit)="save()"
    >
      <span title>{{ 'subscriptionOverview.address.dialogTitle' | translate }}</span>
      <div class="stack">
        <div class="auto-columns">
          @for (field of lines; track field.name) {
            <mat-form-field subscriptSizing="dynamic">
              <mat-label>{{ 'subscriptionFamily.' + field.name | translate }}</mat-label>
              <input matInput [formControlName]="field.name" [attr.autocomplete]="field.autocomplete" />
              <mat-error>{{ 'subscriptionOverview.address.missing' | translate }}</mat-error>
            </mat-form-field>
          }
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>{{ 'subscriptionFamily.country' | translate }}</mat-label>
            <mat-select formControlName="country">
              @for (country of data.countries; track country) {
                <mat-option [value]="country">{{ 'country.' + country | translate }}</mat-option>
              }
            </mat-select>
          </mat-form-field>
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>{{ 'subscriptionFamily.phone' | translate }}</mat-label>
            <input matInput formControlName="phone_number" type="tel" autocomplete="tel" />
          </mat-form-field>
        </div>
      </div>
      <span save>{{ 'subscriptionOverview.address.save' | translate }}</span>
    </qlv-dialog-form>
  `,
})
export class AddressEditDialogComponent {
  protected readonly data = inject<AddressEditData>(MAT_DIALOG_DATA);
  private readonly authApi = inject(AuthApi);
  private readonly dialog = inject(MatDialogRef);
  private readonly orgs = inject(OrgService);
  private readonly summaries = inject(SummaryCache);

  /**
   * Each name must match a control of the form and a translation key under "subscriptionFamily".
   */
  protected readonly lines = [
    { name: 'address1', autocomplete: 'address-line1' },
    { name: 'address2', autocomplete: 'address-line2' },
    { name: 'town', autocomplete: 'address-level2' },
    { name: 'region', autocomplete: 'address-level1' },
    { name: 'postcode', autocomplete: 'postal-code' },
  ];
  /**
   * Must stay below the data field, because fields are initialised in order and this one reads the
   * record at once.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    address1: [this.data.org.address1 ?? '', filled],
    address2: [this.data.org.address2 ?? ''],
    town: [this.data.org.town ?? '', filled],
    region: [this.data.org.region ?? ''],
    postcode: [this.data.org.postcode ?? '', filled],
    country: [this.data.org.country ?? ''],
    phone_number: [this.data.org.phone_number ?? ''],
  });

  protected readonly save = action(async () => {
    // Blocks Escape and clicks on the backdrop during the save. The close call below still works
    // while this is set.
    this.dialog.disableClose = true;
    this.form.disable();
    try {
      const latest = (await answerOf(this.authApi.loginInfo()))?.organisation;
      // Without an answer, or if the sign-in now belongs to another organisation, the form keeps
      // its values.
      if (latest?.id === this.data.org.id) takeLatest<OrgRecord>(this.form, latest, [addressFields]);
      // The form is disabled here, and getRawValue includes disabled controls.
      const address = this.form.getRawValue();
      const reply = await answerOf(this.orgs.update({ ...this.data.org, ...address }));
      // Throwing skips the steps below, so the opener isn't told of an address that wasn't saved.
      if (!reply?.success) throw new Error('The address was not taken');
      // The device keeps the answer to the last sign-in. Unless it is cleared, the next reload shows the old address.
      await this.summaries.clear().catch(() => undefined);
      this.data.saved(address);
      this.dialog.close();
    } finally {
      // Runs after a failure too; otherwise the user would be left with a locked form.
      this.dialog.disableClose = false;
      this.form.enable();
    }
  });
}
