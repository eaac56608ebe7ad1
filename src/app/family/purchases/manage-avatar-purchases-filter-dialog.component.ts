/*
 * Lets the filter of the purchase list be edited in a form and gives the result to the opener. The
 * dialog data fills the controls at the start, and apply closes the dialog with their values under
 * the same names. Nothing in this class writes to the filter that was passed in.
 */
import { Component, computed, inject } from '@angular/core';
import { FormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatDivider } from '@angular/material/divider';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';
import type { AvatarPurchaseFilter } from './avatar-purchases.service';

/** Edits the filter for the list of purchases, and closes with it. */
@Component({
  selector: 'qlv-manage-avatar-purchases-filter-dialog',
  imports: [
    DialogFormComponent,
    MatDatepickerModule,
    MatDivider,
    MatInputModule,
    MatSelectModule,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './manage-avatar-purchases-filter-dialog.component.html',
  providers: [provideCalendar()],
})
export class ManageAvatarPurchasesFilterDialogComponent {
  protected readonly store = inject(AppStore);
  private readonly dialog = inject(MatDialogRef);
  /**
   * Has to stay above the form, whose initialiser reads it. The opener must pass an object, even
   * if no filter is set.
   */
  private readonly filter = inject<AvatarPurchaseFilter>(MAT_DIALOG_DATA);

  /**
   * The raw value of this group is the dialog's result, so the control names must match the fields
   * of AvatarPurchaseFilter.
   */
  protected readonly form = inject(FormBuilder).group({
    maths_bands: [this.filter.maths_bands],
    pastoral_bands: [this.filter.pastoral_bands],
    purchased_after: [this.filter.purchased_after],
    purchased_before: [this.filter.purchased_before],
    first_name: [this.filter.first_name],
    last_name: [this.filter.last_name],
    yeargroup: [this.filter.yeargroup],
  });
  /**
   * Computed, because the classes come from the store. Favourites are kept apart from the others,
   * which have a label of their own, and each name is that of a control in the form.
   */
  protected readonly classFields = computed(() => [
    {
      name: 'maths_bands',
      label: 'COMMON.mathsClass',
      favourites: this.store.favMathsBands,
      othersLabel: 'COMMON.allMaths',
      others: this.store.nonfavMathsBands,
    },
    {
      name: 'pastoral_bands',
      label: 'COMMON.pastoralClass',
      favourites: this.store.favPastoralBands,
      othersLabel: 'COMMON.allPastoral',
      others: this.store.nonfavPastoralBands,
    },
  ]);
  protected readonly dayFields = [
    { name: 'purchased_after', label: 'manageAvatarPurchases.purchasedAfter' },
    { name: 'purchased_before', label: 'manageAvatarPurchases.purchasedBefore' },
  ];

  protected apply(): void {
    // No more edits are accepted once the result is being handed over. The raw value has all
    // controls, whether they are disabled or not.
    this.form.disable();
    this.dialog.close(this.form.getRawValue());
  }
}
