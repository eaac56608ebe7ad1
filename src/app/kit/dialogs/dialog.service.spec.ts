/*
 * Plays the browser's Back against a stack of three dialogs that differ in how they may be closed,
 * and checks after each step which page is shown and how many dialogs are left. The steps build on
 * each other, so their order matters.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { MatDialogState } from '@angular/material/dialog';
import { NavigationCancel, NavigationEnd, provideRouter, Router, withRouterConfig } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { DialogService } from './dialog.service';

@Component({ template: 'Sure?' })
class Question {}

it("closes the uppermost dialog at the browser's Back, and stays on the page", async () => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }], withRouterConfig({ canceledNavigationResolution: 'computed' })),
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
    ],
  });
  const router = TestBed.inject(Router);
  const location = TestBed.inject(Location);
  const dialogs = TestBed.inject(DialogService);
  // Without this call the router wouldn't hear of Back, as no initial navigation runs here.
  router.setUpLocationChangeListener();
  for (const page of ['/first', '/second']) await router.navigateByUrl(page);
  // Listens before it goes back, so that the outcome can't be missed. A cancelled navigation is
  // undone by a further step through the history, which may end after the event; hence the wait
  // until address and router agree.
  const back = async () => {
    const outcomes = [NavigationEnd, NavigationCancel];
    const done = firstValueFrom(router.events.pipe(filter((event) => outcomes.some((kind) => event instanceof kind))));
    location.back();
    await done;
    await vi.waitFor(() => expect(location.path()).toBe(router.url));
    return [router.url, dialogs.openDialogs.length];
  };

  dialogs.open(Question, { data: 'lasting', closeOnNavigation: false, disableClose: true });
  dialogs.open(Question, { data: 'form', disableClose: true });
  const upper = dialogs.open(Question, { data: 'question' });
  expect(await back()).toEqual(['/second', 2]);
  // Escape doesn't close the form because of disableClose, yet the page stays: 2 dialogs remain.
  expect(await back()).toEqual(['/second', 2]);
  expect(upper.getState()).toBe(MatDialogState.CLOSED);
  // With the form at index 1 gone, only the lasting dialog is left, and it doesn't hold the page.
  dialogs.openDialogs[1].close();
  expect(await back()).toEqual(['/first', 1]);
});
