/*
 * Picks the words for an organisation's adults and for its learners from the flags in `AppStore`.
 * Each computed value reads the flags itself, so a reader passes no organisation and gets one
 * profile out of `userProfiles`. The imported tables and `processRoles` are handed on as fields,
 * by reference and unchanged.
 */
import { computed, inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { processRoles, roleList } from './build-records';
import { userProfiles } from './profile-words';
import type { OrgRecord, StudioGameEntry } from './session-records';

/** What both sign-ins, the current and the legacy one, do alike and answer alike. */
@Service()
export class SessionAccess {
  protected readonly store = inject(AppStore);

  readonly roleList = roleList;
  readonly userProfiles = userProfiles;
  readonly processRoles = processRoles;

  /** Words for the adult side of the organisation. */
  readonly managerProfile = computed(() => {
    // Family is asked first: with both flags set the answer is `parent`, and with neither it falls
    // through to `teacher`.
    if (this.store.isFamily) return userProfiles.parent;
    return this.store.isTutor ? userProfiles.tutor : userProfiles.teacher;
  });
  /** Words for the learner side of the organisation. */
  readonly studentProfile = computed(() => {
    // Keeps the order of `managerProfile`, so that the two sides match: parent with child, tutor
    // with tutee, teacher with student. A new kind of organisation needs its branch in both.
    if (this.store.isFamily) return userProfiles.child;
    return this.store.isTutor ? userProfiles.tutee : userProfiles.student;
  });

  isAdmin(): boolean {
    throw new Error('not built yet');
  }
  isManager(): boolean {
    throw new Error('not built yet');
  }
  isStudent(): boolean {
    throw new Error('not built yet');
  }
  isFamily(_org: OrgRecord | null = this.store.org): boolean {
    throw new Error('not built yet');
  }
  isTutor(_org: OrgRecord | null = this.store.org): boolean {
    throw new Error('not built yet');
  }
  setupComplete(): boolean {
    throw new Error('not built yet');
  }
  userRedirect(_target?: string | null, _familySidebar = false): Promise<unknown> {
    throw new Error('not built yet');
  }
  rerouteUserToWranglesRoleDefault(): Promise<boolean> {
    throw new Error('not built yet');
  }
  convertGameHistoryObjToArr(_history: Record<string, number | string> | null | undefined): StudioGameEntry[] {
    throw new Error('not built yet');
  }
  clean(_text: string): string {
    throw new Error('not built yet');
  }
}
