/*
 * Runs the real tour and promo settings services over a faked dialog, store, cache and user API,
 * and checks which promo keys are saved once the dialog has closed.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { TourDialogService } from './tour-dialog.service';

// The third row still saves an empty list, because an answer other than true removes the key. In
// the fourth, the dialog opens although `tour` was dismissed, since it may not be dismissed there,
// and the answer false takes `tour` off the list.
it.each([
  // what the user has, may it be dismissed, the dialog's answer, what is saved
  [{}, true, true, ['tour']],
  [{ DismissedFeaturedPromos: ['other'] }, true, true, ['other', 'tour']],
  [undefined, true, undefined, []],
  [{ DismissedFeaturedPromos: ['tour', 'other'] }, false, false, ['other']],
  [{ DismissedFeaturedPromos: ['tour'] }, true, true, 'no dialog'],
])('with %j, dismissable %s and the answer %s saves %j', async (promoSettings, canDismiss, answer, saved) => {
  const open = vi.fn(() => ({ afterClosed: () => of(answer) }));
  const savePromoSettings = vi.fn();
  const updatePromoSettings = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: AppStore, useValue: { user: { id: 7, settings: { promoSettings } }, settings: {} } },
      { provide: DialogService, useValue: { open } },
      { provide: SummaryCache, useValue: { updatePromoSettings } },
      { provide: UserApi, useValue: { savePromoSettings } },
    ],
  });
  // Saving isn't awaited by `showDialog`, but both mocks are called before its first pause, so the
  // checks can follow at once.
  await TestBed.inject(TourDialogService).showDialog('tour', { videoUrl: 'video', canDismiss });
  if (saved === 'no dialog') return expect([open.mock.calls, savePromoSettings.mock.calls]).toEqual([[], []]);
  expect(savePromoSettings).toHaveBeenCalledExactlyOnceWith({ DismissedFeaturedPromos: saved });
  expect(updatePromoSettings).toHaveBeenCalledExactlyOnceWith(7, { DismissedFeaturedPromos: saved });
});
