import { NavigationEnd, type Router } from '@angular/router';
import { filter, map, takeWhile } from 'rxjs';

/**
 * Removes secrets from the page's address, so that they stay neither there nor in the history. Call it while the page
 * opens. If another navigation overtakes the removal and brings them back, they are removed again.
 */
export function removeFromAddress(router: Router, names: readonly string[]): void {
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      map(() => router.parseUrl(router.url)),
      takeWhile(({ queryParams }) => names.some((name) => name in queryParams)),
    )
    .subscribe((address) => {
      const kept = Object.entries(address.queryParams).filter(([name]) => !names.includes(name));
      address.queryParams = Object.fromEntries(kept);
      void router.navigateByUrl(address, { replaceUrl: true });
    });
}
