import type { Route, Routes } from '@angular/router';
import { LoggedInGuard, ManagerGuard } from './route-guards';

const tiles: Pick<Route, 'loadComponent'> = {
  loadComponent: () => import('#app/shell/manage/teacher-home.component').then((module) => module.TeacherHomeComponent),
};

/**
 * The pages behind the teacher's menus, by their address below "/school/teacher". A page gets its menu entry by standing
 * here; more exact addresses come first.
 */
const pages: Routes = [
  { path: 'qlvo/dashboard', ...tiles },
  { path: 'qlvo/mat/stats', ...tiles },
  { path: 'cogwick/dashboard', ...tiles },
];

/**
 * The frame of these pages has the same path as the one of the pupils' pages, which takes what is not here.
 * @param home where the bare path leads
 */
export const teacherArea = (home: string): Routes => [
  { path: 'school/teacher', pathMatch: 'full', redirectTo: `school/teacher/${home}` },
  {
    path: 'school/teacher',
    loadComponent: () =>
      import('#app/shell/manage/manage-layout.component').then((module) => module.ManageLayoutComponent),
    canActivate: [LoggedInGuard, ManagerGuard],
    children: pages,
  },
];
