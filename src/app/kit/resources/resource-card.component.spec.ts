/*
 * These tests press rendered tiles and watch where each press leads: a new window, this window,
 * the router, the phone's download or nowhere. The services behind the tile are mocks that share
 * their state through the `describe` block, and `beforeEach` resets them and sets up the providers
 * again. Everything goes through `press`, which clicks the anchor as a user would. What the tile
 * does after an `await` is polled with `vi.waitFor`.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { type Observable, of, Subject, throwError } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { NoticesService } from '#app/core/display/notices.service';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { ResourceCardComponent } from './resource-card.component';

describe('ResourceCardComponent', () => {
  // Holds the configured fragment, by which the tile tells a video; nothing else in the address
  // asks for a new window.
  const video = `https://a${environment.videoHostFragment}.example/guide`;
  const file = vi.fn<() => Observable<unknown>>();
  const open = vi.fn();
  const navigate = vi.fn();
  const mobileDownload = vi.fn();
  const failure = vi.fn();

  beforeEach(() => {
    for (const mock of [file, open, navigate, mobileDownload, failure]) mock.mockReset();
    // The log answers at once unless a test puts another observable in its place.
    file.mockReturnValue(of(null));
    vi.spyOn(window, 'open').mockImplementation(open);
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: LogApi, useValue: { file } },
        { provide: Router, useValue: { navigate } },
        { provide: MobileService, useValue: { mobileDownload } },
        { provide: NoticesService, useValue: { failure } },
      ],
    });
  });

  afterEach(() => vi.restoreAllMocks());

  function press(resource: ResourceCard): void {
    const fixture = TestBed.createComponent(ResourceCardComponent);
    fixture.componentRef.setInput('resource', resource);
    fixture.componentRef.setInput('service', '2');
    fixture.detectChanges();
    (fixture.nativeElement as HTMLElement).querySelector('a')!.click();
  }

  it.each([{ link: '/a.pdf' }, { link: video }, { link: '/a.doc', targetBlank: true }])(
    'opens %j in a new window without waiting for the log',
    (resource) => {
      // This log call gives no answer during the test, so a window that waited for it would not
      // open. Completing it afterwards ends the wait and its timeout.
      const log = new Subject<never>();
      onTestFinished(() => log.complete());
      file.mockReturnValue(log);
      press({ ...resource, title: 'x'.repeat(120) });
      expect(open).toHaveBeenCalledExactlyOnceWith(resource.link, '_blank', 'noopener');
      // Without a filename the title is logged, cut from 120 characters to 100.
      expect(file).toHaveBeenCalledExactlyOnceWith('x'.repeat(100), resource.link, '2');
    },
  );

  it('opens other files in this window after the log call, also when that fails', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    file.mockReturnValue(throwError(() => new Error('gone')));
    press({ link: '/a.doc', filename: 'a.doc' });
    // Even a log call that fails at once is awaited, so right after the press nothing is open yet.
    expect(open).not.toHaveBeenCalled();
    await vi.waitFor(() => expect(open).toHaveBeenCalledExactlyOnceWith('/a.doc', '_self'));
  });

  it('navigates without a link, and does nothing when disabled or for a script', async () => {
    press({ link: '/a.pdf', routerLink: '/no', disabled: true });
    // The text "pdf" in it would ask for a new window, but the address is refused before anything
    // is opened or logged. This is the one press that ends in a failure notice.
    press({ link: 'javascript:alert("pdf")' });
    press({ routerLink: '/play', queryParams: { t: 1 } });
    await vi.waitFor(() => expect(failure).toHaveBeenCalledOnce());
    expect(navigate).toHaveBeenCalledExactlyOnceWith(['/play'], { queryParams: { t: 1 } });
    expect([...open.mock.calls, ...file.mock.calls]).toEqual([]);
  });

  it('in the phone app saves a file, but shows a video in the browser', async () => {
    TestBed.inject(AppInfoService).appType = 'mobileApp';
    press({ link: '/a.pdf', filename: 'a.pdf' });
    // An empty filename counts as none, so the app opens the link instead of saving it.
    press({ link: video, filename: '' });
    await vi.waitFor(() => expect(mobileDownload).toHaveBeenCalledExactlyOnceWith('a.pdf', '/a.pdf'));
    expect(open).toHaveBeenCalledExactlyOnceWith(video, '_blank', 'noopener');
    expect(file).not.toHaveBeenCalled();
  });
});
