import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter, startWith } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { IntercomService } from '#app/shell/chrome/intercom.service';

/**
 * Shows visitors the help chat on addresses that allow it, for as long as the caller lives. Call it in an injection
 * context.
 */
export function initIntercom(): void {
  const store = inject(AppStore);
  const router = inject(Router);
  const chat = inject(IntercomService);

  const offer = (isOffered: boolean) => {
    if (store.user || isOffered === chat.isBooted()) return;
    if (isOffered) void chat.boot();
    else chat.shutdown();
  };
  router.events
    .pipe(
      filter((event) => event instanceof NavigationEnd),
      startWith(null),
      takeUntilDestroyed(),
    )
    .subscribe(() => offer(chat.exemptedVisitorUrl.includes(router.url)));
  inject(DestroyRef).onDestroy(() => offer(false));
}
