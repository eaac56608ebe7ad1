import type { Routes } from '@angular/router';
import { StandardLayoutComponent } from '#app/shell/chrome/standard-layout.component';
import { legacyPathMatcher } from '#app/shell/routes/legacy-path-matcher';
import { legacyRedirectRoutes } from './legacy-redirect.routes';
import { publicAreaRoutes } from './public-area.routes';
import { roleAreaRoutes } from './role-area.routes';
import { setupRoutes } from './setup.routes';
import { teacherAreaRoutes } from './teacher-area.routes';

/** Every address of the client. The order counts: the first entry that matches holds. */
export const appRoutes: Routes = [
  ...teacherAreaRoutes,
  ...roleAreaRoutes,
  ...publicAreaRoutes,
  {
    path: 'admin',
    component: StandardLayoutComponent,
    children: [
      { path: '', loadChildren: () => import('#app/staff/admin.routes').then((module) => module.adminRoutes) },
    ],
  },
  ...setupRoutes,
  ...legacyRedirectRoutes,
  { path: '**', canMatch: [legacyPathMatcher], children: [] },
];
