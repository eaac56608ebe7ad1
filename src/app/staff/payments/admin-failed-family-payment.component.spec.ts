/*
 * Checks that marking a payment as resolved takes away the whole list and the open form until the
 * next list has arrived. The fake service holds back its second answer until the test releases it,
 * which makes the time in between observable.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { AdminFailedFamilyPaymentComponent } from './admin-failed-family-payment.component';

/** A busy machine takes a while. */
const until = (value: () => unknown) => expect.poll(value, { timeout: 10_000 });

it('lets nobody edit a form that the next list would take away', async () => {
  const failure = (id: number) => ({ id, email: `${id}@family.example`, ts: 1_700_000_000, form: { seats: id } });
  const api = {
    getFailedFamilyPayments: vi.fn().mockResolvedValueOnce([failure(1), failure(2)]),
    resolveFailedFamilyPayment: vi.fn().mockResolvedValue({ success: true }),
  };
  // The promise's callback runs at once, so this is set before the component exists.
  let answer!: (list: object[]) => void;
  api.getFailedFamilyPayments.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: AdminApi, useValue: api },
      { provide: ConfirmationService, useValue: { ask: async () => true } },
    ],
  });
  const fixture = TestBed.createComponent(AdminFailedFamilyPaymentComponent);
  const element: HTMLElement = fixture.nativeElement;
  // Searches anew on each call, because the buttons are replaced when the list is.
  const button = (text: string) =>
    [...element.querySelectorAll('button')].find(({ textContent }) => textContent.includes(text));
  await until(() => button('1@family')).toBeTruthy();
  button('1@family')!.click();
  await until(() => element.querySelector('textarea')?.value).toContain('"seats": 1');

  button('Mark as resolved')!.click();
  await until(() => api.getFailedFamilyPayments.mock.calls.length).toBe(2);
  // Payment 2 wasn't resolved, so its absence shows that the list itself is hidden, not just one
  // row.
  await until(() => button('2@family')).toBeUndefined();
  answer([failure(2)]);
  await until(() => button('2@family')).toBeTruthy();
  // The new list starts with nothing selected, so no form is open.
  expect(element.querySelector('textarea')).toBeNull();
}, 30_000);
