import { Service } from '@angular/core';
import { Subject, type Observable } from 'rxjs';
import { SessionAccess } from './session-access';
import type { LegacyLoginReply, OrgRecord } from './session-records';

export interface LegacyCredentials {
  username?: string;
  email?: string;
  password?: string;
  pin?: string;
  orgId?: number;
}

/** A loader of code that the user will need next. */
export type LoginTask = () => unknown;

/** Restores the session at start-up, signs in on the legacy API, and ends sessions. */
@Service()
export class AuthService extends SessionAccess {
  /** Run once the user has said on the sign-in page who they are. */
  readonly studentLoginTasks$ = new Subject<LoginTask>();
  readonly teacherLoginTasks$ = new Subject<LoginTask>();
  /** The back control of the sign-in page. */
  readonly loginPageBackPressed$ = new Subject<void>();

  init(): Observable<void> {
    throw new Error('not built yet');
  }
  checkCurrentUser(_target?: string | null, _forceFreshSummary = false): Observable<void> {
    throw new Error('not built yet');
  }
  reAuthenticate(_target?: string | null): Promise<void> {
    throw new Error('not built yet');
  }
  login2(_target?: string | null, _fromApp = false, _context?: unknown): Observable<LegacyLoginReply> {
    throw new Error('not built yet');
  }
  loginUnPw2(_credentials: LegacyCredentials): Promise<LegacyLoginReply> {
    throw new Error('not built yet');
  }
  userLoggedIn(
    _reply: LegacyLoginReply,
    _target?: string | null,
    _fromOffline = false,
    _familySidebar = false,
  ): Promise<void> {
    throw new Error('not built yet');
  }
  /** @param code decides the page shown afterwards: 15 leads to the sign-in page, every other to the goodbye page */
  logout(_code: number, _reason = ''): Promise<boolean> {
    throw new Error('not built yet');
  }
  checkExpiredCurfewTime(): boolean {
    throw new Error('not built yet');
  }
  checkIfOutsideCurfewInOfflineMode(_org: OrgRecord | null | undefined): boolean | undefined {
    throw new Error('not built yet');
  }
  initDeviceId(): Promise<void> {
    throw new Error('not built yet');
  }
}
