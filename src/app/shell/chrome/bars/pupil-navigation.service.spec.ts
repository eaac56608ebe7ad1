/*
 * Tests how pupils get into the shop while the server's answer about its lock is still on its way.
 * The band service is replaced by a stub whose promises the tests settle by hand, so they decide
 * whether the pupil moves on before or after the answer. The router is real and accepts any
 * address, which lets the tests check where the pupil ends up.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { BandService } from '#app/core/domain/band.service';
import { NoticesService } from '#app/core/display/notices.service';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { PupilNavigationService } from './pupil-navigation.service';

@Component({ template: '' })
class Page {}

describe('the way into the shop', () => {
  let answer: (isLocked: boolean) => void;
  let refuse: (error: Error) => void;
  // Each request stores its own resolve and reject in `answer` and `refuse`, so these settle the
  // latest request only.
  const syncShopStatus = vi.fn(() => new Promise<boolean>((resolve, reject) => ([answer, refuse] = [resolve, reject])));
  const open = vi.fn();
  const failure = vi.fn(async () => undefined);
  const shop = { id: 'shop', link: '/shop', label: '', icon: '' } as const;
  let router: Router;
  let navigation: PupilNavigationService;

  beforeEach(() => {
    // The mocks are shared by both tests; clearing resets their call counts but keeps what they
    // do.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', component: Page }]),
        provideTranslateService(),
        { provide: BandService, useValue: { syncShopStatus } },
        { provide: DialogService, useValue: { open } },
        { provide: NoticesService, useValue: { failure } },
      ],
    });
    router = TestBed.inject(Router);
    // Set before the service is created, so that it finds a user with a band from the start.
    TestBed.inject(AppStore).user = { id: 1, bands: [{ id: 7 }] } as AppStore['user'];
    navigation = TestBed.inject(PupilNavigationService);
  });

  it('opens a closed shop once it is open again, and calls nobody back who has gone elsewhere', async () => {
    const first = navigation.enterShop('/shop');
    // Awaited while the first request is still open: a repeated press must end by itself and not
    // ask again.
    await navigation.enterShop('/shop');
    expect(syncShopStatus).toHaveBeenCalledOnce();
    answer(false);
    await first;
    await vi.waitFor(() => expect(router.url).toBe('/shop'));

    const late = navigation.enterShop('/shop');
    // The pupil leaves before the answer, so the shop that is open after all must not pull them
    // back.
    await router.navigateByUrl('/game');
    answer(false);
    await late;
    // Lets waiting callbacks run first; otherwise the check could pass before an unwanted
    // navigation has begun.
    await new Promise((resolve) => setTimeout(resolve));
    expect(router.url).toBe('/game');
  });

  it('says over the open page that the shop is closed, and nothing when nobody knows or wants to know', async () => {
    // Replies are passed as functions because `answer` and `refuse` get their values only when the
    // request is made.
    const press = async (reply: () => void, next?: string) => {
      navigation.follow(shop);
      await router.navigateByUrl('/shop');
      if (next) await router.navigateByUrl(next);
      reply();
      await new Promise((resolve) => setTimeout(resolve));
    };
    vi.spyOn(console, 'warn').mockReturnValue();
    // The request fails while the pupil is in the shop, here with a query in the address: no
    // dialog.
    await press(() => refuse(new Error('line lost')), '/shop?tab=collections');
    // The shop is locked, but the pupil has gone to the game: no dialog either.
    await press(() => answer(true), '/game');
    expect(open).not.toHaveBeenCalled();
    // Same answer, but the pupil has stayed, so this press alone opens the dialog.
    await press(() => answer(true));
    expect(open).toHaveBeenCalledOnce();
    expect(failure).not.toHaveBeenCalled();
  });
});
