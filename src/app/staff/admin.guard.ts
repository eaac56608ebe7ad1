import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';

/** Only the service's staff. */
export const AdminGuard: CanActivateFn = () =>
  inject(AppStore).isAdmin || inject(Router).parseUrl(routePaths.play.root);
