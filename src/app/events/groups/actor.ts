import { inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';

/** The teacher, and the school or trust, in whose name groups and their tournaments are run. */
export function injectActor() {
  const { user, org } = inject(AppStore);
  return {
    userId: Number(user?.id),
    orgId: Number(org?.id),
    orgName: org?.name ?? '',
    isTrust: org?.type === OrgKind.Trust,
  };
}
