import { inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';

/** The signed-in teacher and their school or trust. Groups and tournaments are made in their name. */
export function injectActor() {
  const { user, org } = inject(AppStore);
  return {
    userId: Number(user?.id),
    orgId: Number(org?.id),
    orgName: org?.name ?? '',
    isTrust: org?.type === OrgKind.Trust,
  };
}
