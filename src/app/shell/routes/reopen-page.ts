import { DOCUMENT, LocationStrategy } from '@angular/common';
import { inject } from '@angular/core';
import { type NavigationError, NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { isMissingCode, isServed } from '#app/core/platform/missing-code';
import { NetworkStatusService } from '#app/core/state/network-status.service';

/**
 * Opens a page by loading its address as a whole, when its code can't be had. That helps once a newer release is
 * published, since the code of pages that were not open yet is then gone; and it helps after a lost connection, since a
 * browser asks again for a script that it failed to fetch only when the page is loaded anew.
 */
export function reopenPage({ error, url }: NavigationError): void {
  const router = inject(Router);
  // The first page has its own ways out, in `StartUpService`.
  if (!router.navigated || !isMissingCode(error)) return;
  const { location } = inject(DOCUMENT);
  const address = inject(LocationStrategy).prepareExternalUrl(url);
  const notices = inject(NoticesService);
  const network = inject(NetworkStatusService);

  const reopen = async () => {
    // Whoever goes elsewhere meanwhile, perhaps into a game, stays there.
    let hasMovedOn = false;
    const following = router.events
      .pipe(filter((event) => event instanceof NavigationStart))
      .subscribe(() => (hasMovedOn = true));
    const helps = await isServed(address);
    following.unsubscribe();
    if (hasMovedOn) return;
    if (helps) return location.assign(address);
    const message = { key: network.online ? 'failure.notLoaded' : 'failure.notLoadedOffline' };
    await notices.failure(error, { title: { key: 'failure.title' }, message });
  };
  void reopen();
}
