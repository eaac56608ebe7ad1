import type { Route, Routes } from '@angular/router';
import { LoggedInGuard, ManagerGuard } from './route-guards';

const home: Pick<Route, 'loadComponent'> = {
  loadComponent: () => import('#app/shell/manage/teacher-home.component').then((module) => module.TeacherHomeComponent),
};

/**
 * The pages behind the teacher's menus, by their address below "/school/teacher". A page gets its menu entry by standing
 * here; more exact addresses come first.
 */
const pages: Routes = [
  { path: 'qlvo/dashboard', ...home },
  { path: 'qlvo/mat/stats', ...home },
  { path: 'cogwick/dashboard', ...home },
];

/** The same path as the area with the pupils' pages, which takes what is not here. */
export const teacherArea: Route = {
  path: 'school/teacher',
  loadComponent: () =>
    import('#app/shell/manage/manage-layout.component').then((module) => module.ManageLayoutComponent),
  canActivate: [LoggedInGuard, ManagerGuard],
  children: pages,
};
