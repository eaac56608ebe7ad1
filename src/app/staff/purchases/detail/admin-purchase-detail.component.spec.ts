/*
 * Checks that the message about a finished confirmation names its purchase if the panel has moved
 * on to another one, and leaves the number out if it has not.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { AdminPurchaseDetailComponent } from './admin-purchase-detail.component';

it('names the purchase that was set up when another is in view by then', async () => {
  // Holds the resolvers of pending calls, so that the test decides when the service answers.
  const answers: (() => void)[] = [];
  const confirmPendingPurchase = () => new Promise<void>((resolve) => answers.push(resolve));
  vi.stubGlobal('confirm', () => true);
  const told = vi.fn();
  vi.stubGlobal('alert', told);
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: AdminApi, useValue: { confirmPendingPurchase } }],
  });
  // The empty template keeps the child components and what they need out of the test.
  TestBed.overrideComponent(AdminPurchaseDetailComponent, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(AdminPurchaseDetailComponent);
  const panel = fixture.componentInstance as unknown as { confirmPurchase(): Promise<boolean> };
  const confirmThen = async (shown: number) => {
    fixture.componentRef.setInput('purchase', { id: 1, status: 'processing' });
    const done = panel.confirmPurchase();
    fixture.componentRef.setInput('purchase', { id: shown, status: 'processing' });
    // The confirmation must have reached the stub by now, or there would be no resolver to take.
    answers.pop()!();
    await done;
  };

  await confirmThen(1);
  await confirmThen(2);
  expect(told.mock.calls).toEqual([
    ['Purchase confirmed successfully!'],
    ['Purchase #1: Purchase confirmed successfully!'],
  ]);
  vi.unstubAllGlobals();
});
