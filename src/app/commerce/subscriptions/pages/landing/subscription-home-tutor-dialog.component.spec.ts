/*
 * Opens the tutor dialog through the real dialog service, clicks its action button and checks both
 * effects of that click: the new address and the empty list of open dialogs.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { SubscriptionHomeTutorDialogComponent } from './subscription-home-tutor-dialog.component';

it('the advice to tutors leads to the registration and closes', async () => {
  // The router rejects addresses that match no route, so the target needs an entry, even one
  // without a component.
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideRouter([{ path: 'registration', children: [] }]), provideTranslateService()],
  });
  const dialogs = TestBed.inject(DialogService);
  dialogs.open(SubscriptionHomeTutorDialogComponent);
  await TestBed.inject(ApplicationRef).whenStable();
  document.querySelector<HTMLElement>('button[actions]')!.click();
  // Navigating and closing both finish after the click returns, so the check repeats until both
  // hold at once.
  await vi.waitFor(() => expect([TestBed.inject(Router).url, dialogs.openDialogs]).toEqual(['/registration', []]));
});
