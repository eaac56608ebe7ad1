/*
 * Joins the tables of the areas into one ordered list and turns it into Angular routes, with the
 * pages that the caller hands in.
 */
import type { Routes } from '@angular/router';
import { legacyPathMatcher } from './legacy-path-matcher';
import { legacyRedirectRoutes } from './tables/legacy-redirect.routes';
import { routesOf, type Pages, type TableRoute } from './tables/page-table';
import { publicAreaRoutes } from './tables/public-area.routes';
import { roleAreaRoutes } from './tables/role-area.routes';
import { setupRoutes } from './tables/setup.routes';
import { teacherAreaRoutes } from './tables/teacher-area.routes';

/** Every address of the client. The order counts: the first entry that matches holds. */
export const appTable: readonly TableRoute[] = [
  ...teacherAreaRoutes,
  ...roleAreaRoutes,
  ...publicAreaRoutes,
  { path: 'admin', page: 'StandardLayoutComponent', children: [{ path: '', page: 'adminRoutes' }] },
  ...setupRoutes,
  ...legacyRedirectRoutes,
];

/**
 * The catch-all must stay last, as it would swallow whatever followed. Its matcher answers every
 * address with a redirect, so the empty children never open.
 */
export const routesFor = (pages: Pages): Routes => [
  ...routesOf(appTable, pages),
  { path: '**', canMatch: [legacyPathMatcher], children: [] },
];
