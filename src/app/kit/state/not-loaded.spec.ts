import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { NotLoadedLineComponent } from './not-loaded-line.component';
import { NotLoadedComponent } from './not-loaded.component';

// Without a connection, a page that is loaded anew is gone, and with it all that can be done offline.
it.each([NotLoadedComponent, NotLoadedLineComponent])('%o loads the page anew only with a connection', async (type) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const network = TestBed.inject(NetworkStatusService);
  network.setOnline(false);
  const fixture = TestBed.createComponent<unknown>(type);
  await fixture.whenStable();
  const button = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  expect(button.disabled).toBe(true);
  network.setOnline(true);
  await fixture.whenStable();
  expect(button.disabled).toBe(false);
});
