import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter, map } from 'rxjs';

/** The router's address with its query, as of the last completed navigation. Call it where you inject. */
export function currentAddress(): Signal<string> {
  const router = inject(Router);
  return toSignal(
    router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((event) => event.urlAfterRedirects),
    ),
    { initialValue: router.url },
  );
}

/** Whether a page is at an address or below it, whatever its query. */
export function isAtOrBelow(page: string, address: string): boolean {
  const path = decodeURI(page.split(/[?#;]/)[0]);
  return path === address || path.startsWith(`${address}/`);
}
