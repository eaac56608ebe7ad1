/*
 * Offers the view modes and the filters of the purchase list and reports each choice to the
 * parent. The values live in two-way models, so this component and its parent share them, while
 * separate events say when to act on a change. The lists of selects and dates hold the models
 * themselves, which lets a template treat the fields in a loop. No purchases are filtered here.
 */
import { Component, input, model, type ModelSignal, output } from '@angular/core';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { capitalised } from '#app/core/display/capitalised';
import { AdminPurchaseOrgType } from '#app/core/net/endpoints/staff/purchase-records';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { isYearBeingTyped } from '#app/staff/shown/typed-year';
import { PurchaseProductName, purchaseStatuses, statusName } from '#app/staff/purchases/purchase-codes';
import { FilteredChipComponent } from './filtered-chip.component';
import type { PurchaseViewMode } from './purchase-filters';

/** The choice of view and the six filters above the list of purchases. */
@Component({
  selector: 'qlv-admin-purchases-filters',
  imports: [
    DvTooltipDirective,
    FilteredChipComponent,
    MatButtonToggleModule,
    MatInputModule,
    MatSelectModule,
    TranslatePipe,
  ],
  templateUrl: './admin-purchases-filters.component.html',
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-3);
    }
    mat-button-toggle-group {
      flex-wrap: wrap;
    }
    mat-form-field {
      flex: 1 1 130px;
      max-inline-size: 190px;
    }
  `,
})
export class AdminPurchasesFiltersComponent {
  /**
   * For this and the models below, up to the dates, an empty string means that the filter is off.
   * The list relies on that when it decides whether any filter is active.
   */
  readonly filterStatus = model('');
  readonly filterProduct = model('');
  readonly filterType = model('');
  readonly filterProvider = model('');
  /** "YYYY-MM-DD" */
  readonly filterDateFrom = model('');
  readonly filterDateTo = model('');
  readonly viewMode = model<PurchaseViewMode>('all');
  readonly hasActiveFilters = input(false);

  readonly filterApplied = output<void>();
  /**
   * Carries the old mode as well, because leaving "failed" matters to the list as much as entering
   * it.
   */
  readonly viewModeChanged = output<{ previous: PurchaseViewMode; current: PurchaseViewMode }>();
  readonly filtersCleared = output<void>();

  /**
   * The literal types let each mode serve as a key of the texts below and as a value of the view
   * mode.
   */
  protected readonly modes = ['all', 'focus', 'failed'] as const;
  protected readonly modeTexts = { all: 'showAll', focus: 'focus', failed: 'failed' };
  /**
   * Each entry holds the signal and not its present value, so reading and setting through the
   * entry reaches the model. The fields must stay below the models, since class fields are
   * initialised from top to bottom.
   */
  protected readonly selects = [
    {
      value: this.filterStatus,
      label: 'status',
      all: 'allStatuses',
      options: purchaseStatuses.map((value) => ({ value, text: statusName(value) })),
    },
    {
      value: this.filterProduct,
      label: 'product',
      all: 'allProducts',
      options: [PurchaseProductName.QLVO, PurchaseProductName.COGWICK].map((value) => ({ value, text: value })),
    },
    {
      value: this.filterType,
      label: 'type',
      all: 'allTypes',
      options: Object.values(AdminPurchaseOrgType).map((value) => ({ value, text: capitalised(value) })),
    },
    {
      value: this.filterProvider,
      label: 'provider',
      all: 'allProviders',
      options: [
        { value: 'stripe', text: 'Stripe' },
        { value: 'stripe:au', text: 'Stripe (AU)' },
        { value: 'fastspring', text: 'Fastspring' },
      ],
    },
  ];
  /**
   * Built like the selects, but kept apart because their changes go through changeDate.
   */
  protected readonly dates = [
    { value: this.filterDateFrom, label: 'from' },
    { value: this.filterDateTo, label: 'to' },
  ];

  /**
   * A day that still counts as being typed changes nothing and emits nothing, so the list does not
   * load for a half-written year. Otherwise the model is set first, and a listener to the event
   * already finds the new day.
   */
  protected changeDate(filter: ModelSignal<string>, day: string): void {
    if (isYearBeingTyped(day)) return;
    filter.set(day);
    this.filterApplied.emit();
  }

  protected changeMode(current: PurchaseViewMode): void {
    // Must be read before the next line overwrites it; otherwise both modes in the event would be
    // the same.
    const previous = this.viewMode();
    // Set before the event goes out, so that a parent bound to the model has the new mode when its
    // handler makes the grid filter again.
    this.viewMode.set(current);
    this.viewModeChanged.emit({ previous, current });
  }
}
