/*
 * Shows the payment settings of the countries in an editable grid and sends a changed cell
 * straight to the server. Such a change goes through cellValueChanged, which patches that one
 * field, puts the old value back if the request fails, and then raises the loads signal. That
 * signal is the parameter of the resource, so raising it fetches the whole table again. Failures
 * of saving and of loading share one message at the top, where a failed save comes first.
 */
import { Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { MatInputModule } from '@angular/material/input';
import type { CellValueChangedEvent, GridApi, GridOptions } from 'ag-grid-community';
import type { CountryPaymentSettings } from '#app/commerce/subscriptions/api/purchase-country';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { failureText } from '#app/core/net/clients/server-text';
import { ErrorComponent } from '#app/kit/dialogs/messages/error.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { keptValue } from '#app/kit/state/kept-value';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { countryColumnDefaults, countryColumns, processFieldValue } from './country-payment-columns';
import { CountryPaymentApi } from './country-payment.api';

/**
 * A table of how the service sells in each country. Every change of a cell is saved at once and takes effect at once.
 */
@Component({
  selector: 'qlv-country-payment-admin',
  imports: [AgGridComponent, DvIconComponent, ErrorComponent, MatInputModule],
  template: `
    <qlv-error [error]="error()" />
    <h1>Country Payment Configurations</h1>
    <p class="text-dim">Manage payment providers and settings for each country</p>
    <qlv-ag-grid
      ariaLabel="Country Payment Settings"
      csvFileName="Country Payment Configurations"
      [purpleHeader]="true"
      [showRefresh]="true"
      [showCsvDownload]="true"
      [autoHeight]="false"
      [refreshing]="refreshing()"
      [columnDefs]="columnDefs"
      [csvCols]="columnDefs"
      [defaultColDef]="columnDefaults"
      [gridOptions]="gridOptions"
      [rowData]="paymentConfigs() ?? (refreshing() ? null : [])"
      (cellValueChanged)="cellValueChanged($event)"
      (refresh)="refreshTable()"
    >
      <span title class="title"><dv-icon fontIcon="payments" />Country Payment Settings</span>
      <mat-form-field header class="search" subscriptSizing="dynamic">
        <dv-icon matPrefix fontIcon="search" />
        <input
          #field
          matInput
          type="search"
          placeholder="Search countries, currencies, providers..."
          aria-label="Search countries, currencies, providers"
          (input)="onSearchChange(field.value)"
        />
      </mat-form-field>
    </qlv-ag-grid>
  `,
  styleUrl: './country-payment-admin.component.scss',
})
export class CountryPaymentAdminComponent {
  private readonly api = inject(CountryPaymentApi);
  private readonly tellIfLeft = injectTellIfLeft();

  protected readonly columnDefs = countryColumns;
  protected readonly columnDefaults = countryColumnDefaults;

  /** Counts the loads. A new one cancels the one before, whose answer might lack the latest change. */
  private readonly loads = signal(0);
  /**
   * The count starts at 0, which is a value like any other, so the first load begins by itself.
   * Only undefined would keep the resource idle.
   */
  private readonly loaded = resource({
    params: this.loads,
    loader: async () => {
      try {
        return await this.api.getPaymentConfigs();
      } catch (error) {
        console.error('Failed to load payment configurations:', errorToText(error));
        // Thrown again so that the resource gets into its error state and error() can show the
        // reason. Without this, a failed load would count as a successful one with the value
        // undefined.
        throw error;
      }
    },
  });
  protected readonly paymentConfigs = keptValue(this.loaded);
  protected readonly refreshing = this.loaded.isLoading;
  /** Why the last change wasn't saved. It stays on the screen when the table loads again. */
  private readonly saveFailure = signal<unknown>(null);
  /**
   * A failed save covers a failed load until the next edit or a refresh by hand clears it.
   */
  protected readonly error = computed(() => this.saveFailure() ?? this.loaded.error());

  private readonly frame = viewChild.required(AgGridComponent);
  /**
   * Undefined until onGridReady has run; a search typed before that has no effect.
   */
  private grid?: GridApi<CountryPaymentSettings>;
  protected readonly gridOptions: GridOptions<CountryPaymentSettings> = {
    rowHeight: 40,
    headerHeight: 56,
    suppressColumnVirtualisation: true,
    suppressScrollOnNewData: true,
    alwaysShowHorizontalScroll: true,
    alwaysShowVerticalScroll: true,
    // With this, rows survive a reload of the table, and so does a cell that is being edited.
    getRowId: ({ data }) => data.code,
    // A click elsewhere saves what was typed.
    stopEditingWhenCellsLoseFocus: true,
    onGridReady: ({ api }) => (this.grid = api),
  };

  protected refreshTable(): void {
    // Only a refresh by hand clears the message here. The reload after an edit calls loadAgain
    // directly, or the reason for a failed save would vanish at once.
    this.saveFailure.set(null);
    this.loadAgain();
  }

  protected onSearchChange(text: string): void {
    this.grid?.setGridOption('quickFilterText', text);
  }

  protected async cellValueChanged(event: CellValueChangedEvent<CountryPaymentSettings>): Promise<void> {
    const { data, node, colDef, newValue, oldValue, api } = event;
    const { field } = colDef;
    // A column needs no field in its definition, and without one there is no key to send.
    if (!field) return;
    this.saveFailure.set(null);
    // Paired with removeFromSaveQueue below, which is reached after a failure too because the
    // catch block doesn't throw again.
    this.frame().addToSaveQueue(event);
    let isFailed = false;
    try {
      // Sends only the field that changed: a family tax of 5 for FR goes out as {
      // vatPercentFamily: 5 }, and a provider that was emptied goes out as null.
      await this.api.updateCountryPayment(data.code, { [field]: processFieldValue(field, newValue) });
    } catch (error) {
      isFailed = true;
      console.error(`Failed to update ${field}:`, errorToText(error));
      this.saveFailure.set(error);
      this.tellIfLeft(error, `${data.name ?? data.code}: ${failureText(error) ?? 'the change was not saved.'}`);
      // Puts the old value back, since the reload that follows might fail as well.
      Object.assign(data, { [field]: oldValue });
      // The row's object was changed behind the grid's back, so the cell must be drawn again. With
      // force, the grid skips its own check whether the value differs.
      api.refreshCells({ rowNodes: [node], force: true });
    }
    this.frame().removeFromSaveQueue(event, isFailed);
    // Comes after the request has ended, whether it worked or not, so that the load it starts can
    // already contain the change.
    this.loadAgain();
  }

  private loadAgain(): void {
    // The loader doesn't read the number. It only has to differ from the last one, since an equal
    // value wouldn't start the resource again.
    this.loads.update((loads) => loads + 1);
  }
}
