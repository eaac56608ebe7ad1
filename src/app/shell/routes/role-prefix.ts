import type { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { routePaths } from './route-paths';

type Roles = Pick<AppStore, 'isLoggedIn' | 'isStudent' | 'isManager' | 'isFamily' | 'isTutor' | 'isAdmin' | 'orgType'>;

/** Path of the role area that belongs to the signed-in user. */
export function rolePrefix(store: Roles): string {
  if (!store.isLoggedIn) return '/public';
  if (store.isFamily && !store.isStudent) return '/family/parent';
  if (store.isTutor && !store.isStudent) return '/tutor/tutor';
  if (store.isManager) return '/school/teacher';
  if (store.isStudent) {
    if (store.orgType === 'family') return '/family/child';
    return store.orgType === 'tutor' ? '/tutor/tutee' : '/school/student';
  }
  return store.isAdmin ? '/admin' : '/public';
}

/** The first page of school staff, or of a trust's staff. */
export function staffHomeOf({ org }: Pick<AppStore, 'org'>): string {
  const { dashboard, matStats } = routePaths.teacher.qlvo;
  return org?.type === OrgKind.Trust ? matStats : dashboard;
}
