import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';

/** Sends visitors of the sibling product's build to its home page, which is its login page. */
export const CogwickHostGuard: CanActivateFn = () =>
  inject(AppStore).appInfo.build.service !== 'cogwick' || inject(Router).parseUrl(routePaths.home);
