import { computed, inject, InjectionToken, type Signal } from '@angular/core';
import { RouteContextService } from '#app/core/platform/start/route-context.service';
import { AppStore } from '#app/core/state/app.store';

/** True while the public area has painted the backdrop behind its pages, so that they need none of their own. */
export const SPLASH_BACKDROP_ACTIVE = new InjectionToken<Signal<boolean>>('splash backdrop is painted');

export function splashBackdropActive(): Signal<boolean> {
  const store = inject(AppStore);
  const page = inject(RouteContextService);
  return computed(() => store.appInfo.id !== 'cogwick' && (!store.isLoggedIn || page.homePage()));
}
