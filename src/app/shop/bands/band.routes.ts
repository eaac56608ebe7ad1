import type { Route, Routes } from '@angular/router';
import type { BandType } from '#app/core/session/account/session-records';
import { UserBandComponent } from './user-band.component';

/** A class has several addresses. All of them open the same page on its first tab. */
const pagesOf = (type: BandType, views: string[]): Routes => [
  { path: type, pathMatch: 'full', redirectTo: `${type}/stats` },
  ...views.map((view): Route => ({
    path: `${type}/${view}`,
    title: 'pageTitle.class',
    component: UserBandComponent,
    data: { type },
  })),
];

export const bandRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'maths/stats' },
  ...pagesOf('maths', ['stats', 'photo', 'gallery']),
  ...pagesOf('pastoral', ['stats', 'gallery']),
];
