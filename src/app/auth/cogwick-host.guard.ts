import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';

/** The sibling product's build has a login page of its own: its home page. */
export const CogwickHostGuard: CanActivateFn = () =>
  inject(AppStore).appInfo.build.service !== 'cogwick' || inject(Router).parseUrl(routePaths.home);
