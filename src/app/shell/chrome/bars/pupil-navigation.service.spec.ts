import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { BandService } from '#app/core/domain/band.service';
import { AppStore } from '#app/core/state/app.store';
import { PupilNavigationService } from './pupil-navigation.service';

@Component({ template: '' })
class Page {}

it('leads into the shop once, and nobody who has gone elsewhere meanwhile', async () => {
  let answer = (_isLocked: boolean): void => undefined;
  const syncShopStatus = vi.fn(() => new Promise<boolean>((resolve) => (answer = resolve)));
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', component: Page }]),
      provideTranslateService(),
      { provide: BandService, useValue: { syncShopStatus } },
    ],
  });
  const router = TestBed.inject(Router);
  TestBed.inject(AppStore).user = { id: 1, bands: [{ id: 7 }] } as AppStore['user'];
  const navigation = TestBed.inject(PupilNavigationService);

  const first = navigation.enterShop('/shop');
  await navigation.enterShop('/shop');
  expect(syncShopStatus).toHaveBeenCalledOnce();
  answer(false);
  await first;
  await vi.waitFor(() => expect(router.url).toBe('/shop'));

  const late = navigation.enterShop('/shop');
  await router.navigateByUrl('/game');
  answer(false);
  await late;
  await new Promise((resolve) => setTimeout(resolve));
  expect(router.url).toBe('/game');
});
