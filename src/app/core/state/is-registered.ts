import type { Route, Router, Routes } from '@angular/router';

/**
 * Whether the address has a page: some entries of the menus have none, and some areas lack a page that others have.
 * A feature's own table is taken at its word: what lies below it is known only once it has been loaded.
 */
export const isRegistered = (router: Router, address: string): boolean =>
  hasPage(router.config, address.split(/[?#]/)[0].split('/').filter(Boolean));

function hasPage(routes: Routes, segments: string[]): boolean {
  return routes.some((route) => {
    if (route.path === undefined || route.path === '**') return false;
    const own = route.path.split('/').filter(Boolean);
    const matches = own.every((part, index) =>
      part.startsWith(':') ? segments[index] !== undefined : part === segments[index],
    );
    if (!matches) return false;
    const rest = segments.slice(own.length);
    if (typeof route.redirectTo === 'string') {
      if (route.pathMatch === 'full' && rest.length) return false;
      // Redirects to full addresses aren't followed.
      const to = route.redirectTo.split('/').filter(Boolean);
      return !route.redirectTo.startsWith('/') && hasPage(withoutRedirects(routes), [...to, ...rest]);
    }
    if (route.loadChildren) return true;
    if (route.children?.length) return hasPage(route.children, rest);
    return !rest.length && isPage(route);
  });
}

const isPage = (route: Route): boolean => !!(route.component ?? route.loadComponent);

const withoutRedirects = (routes: Routes): Routes => routes.filter((route) => route.redirectTo === undefined);
