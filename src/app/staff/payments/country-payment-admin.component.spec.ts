/*
 * Edits two cells in a row against a stubbed API: the first edit is saved and makes the table load
 * again, and the second cell must still be in edit mode when the new rows have arrived.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { GridApi } from 'ag-grid-community';
import { CountryPaymentAdminComponent } from './country-payment-admin.component';
import { CountryPaymentApi } from './country-payment.api';

/** The first grid takes a while on a busy machine. */
const patient = { timeout: 10_000 };

it('leaves a cell open while the table is loaded again after the edit before', async () => {
  // The names equal the codes and the table is sorted by name, so FR is row 0 and GB is row 1.
  const country = (code: string) => ({ code, name: code, vatPercentFamily: 20, purchaseAllowed: true });
  // Builds new objects for every load, which lets the test recognise a reload by the identity of a
  // row's data.
  const api = {
    getPaymentConfigs: vi.fn(async () => [country('FR'), country('GB')]),
    updateCountryPayment: vi.fn(async () => undefined),
  };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: CountryPaymentApi, useValue: api }],
  });
  const fixture = TestBed.createComponent(CountryPaymentAdminComponent);
  // The grid draws its rows only if it is part of the document.
  document.body.append(fixture.nativeElement);
  await fixture.whenStable();
  const grid = () => (fixture.componentInstance as unknown as { grid?: GridApi }).grid;
  await expect.poll(() => grid()?.getDisplayedRowCount(), patient).toBe(2);

  grid()!.getDisplayedRowAtIndex(0)!.setDataValue('vatPercentFamily', 5);
  grid()!.startEditingCell({ rowIndex: 1, colKey: 'vatPercentFamily' });
  const row = grid()!.getDisplayedRowAtIndex(1)!;
  const before = row.data;
  expect(grid()!.getEditingCells()).toHaveLength(1);
  // Waits until the reload has reached the grid, since the last check would prove nothing before
  // that.
  await expect.poll(() => grid()!.getDisplayedRowAtIndex(1)!.data !== before, patient).toBe(true);
  expect(api.updateCountryPayment).toHaveBeenCalledWith('FR', { vatPercentFamily: 5 });
  expect(grid()!.getEditingCells()).toHaveLength(1);
}, 30_000);
