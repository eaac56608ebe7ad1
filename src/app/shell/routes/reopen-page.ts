import { DOCUMENT, LocationStrategy } from '@angular/common';
import { inject } from '@angular/core';
import { type NavigationError, Router } from '@angular/router';
import { NoticesService } from '#app/core/display/notices.service';
import { isMissingCode } from '#app/core/platform/missing-code';
import { NetworkStatusService } from '#app/core/state/network-status.service';

/**
 * Once a newer release is published, the code of pages that were not open yet is gone; and a browser refuses a script
 * for good that it failed to fetch once. Loading the address as a whole helps in both cases.
 */
export function reopenPage({ error, url }: NavigationError): void {
  // The start-up has its own ways out.
  if (!inject(Router).navigated || !isMissingCode(error)) return;
  const { location } = inject(DOCUMENT);
  const address = inject(LocationStrategy).prepareExternalUrl(url);
  const notices = inject(NoticesService);
  const network = inject(NetworkStatusService);

  const reopen = async () => {
    const isServed = await fetch(address, { cache: 'no-store' }).then(
      (reply) => reply.ok,
      () => false,
    );
    if (isServed) return location.assign(address);
    const message = { key: network.online ? 'failure.notLoaded' : 'failure.notLoadedOffline' };
    await notices.failure(error, { title: { key: 'failure.title' }, message });
  };
  void reopen();
}
