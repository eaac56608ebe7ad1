import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { DvApi } from '#app/core/net/clients/dv.api';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { LegacyLoginReply } from '#app/core/session/account/session-records';

/** What a sign-in by name or e-mail sends. */
interface Credentials {
  username?: string | null;
  email?: string | null;
  password?: string | null;
  pin?: string | null;
  orgId?: number | null;
  device?: string;
  /** Id of the device. */
  did?: string | null;
  deviceVersion?: string | null;
}

const namespace = 'Auth';

/**
 * Signs in on the legacy API, on the account services, and by the first endpoints of the user API. Of the numbered
 * sign-ins, `login4` is in use; the later ones are in `Auth3Api`.
 */
@Service()
export class AuthApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly dvApi = inject(DvApi);

  login4(credentials: Credentials): Promise<LegacyLoginReply | null> {
    return this.dvApi.postDvpugs('once', 'auth/login', credentials);
  }

  switchOrg(orgId: number): Observable<{ login?: LegacyLoginReply }> {
    return this.qlvoApi.post('set', { orgId }, namespace, 'switchOrg');
  }

  /** Tells who is signed in. Without a connection it is the last answer that this device had for the same user. */
  loginInfo(): Observable<LegacyLoginReply | null> {
    return this.qlvoApi.postOffline({}, namespace, 'loginInfoConfig');
  }

  resetPw(key: string, password: string, sendEmail: boolean): Observable<unknown> {
    return this.qlvoApi.post('once', { key, password, sendEmail }, namespace, 'resetPw');
  }

  // No screen asks for what follows yet

  login(
    username: string,
    password: string | null,
    pin: string | null,
    orgId: number,
    device: string,
    deviceVersion: string | null,
  ): Observable<LegacyLoginReply> {
    return this.qlvoApi.post('once', { username, pin, password, orgId, device, deviceVersion }, namespace, 'login');
  }

  logout(uid: number, did: string | null, reason: string): Observable<unknown> {
    return this.qlvoApi.dvPugsPost('once', { uid, did, r: reason }, 'auth/logout');
  }

  /** @param s code of the site on which somebody signs in */
  login2(
    user: string,
    pass: string,
    oid: number,
    device: string,
    s: string,
    did: string | null,
    deviceVersion: string | null,
  ): Observable<LegacyLoginReply> {
    return this.qlvoApi.dvPugsPost('once', { user, pass, oid, device, s, did, deviceVersion }, 'auth');
  }

  login3(credentials: Credentials): Promise<LegacyLoginReply | null> {
    const { username, email, password, pin, orgId, device, did, deviceVersion } = credentials;
    const user = username || email;
    const legacy = { user, pass: password, pin, oid: orgId, device, service: 'qlvo', did, deviceVersion };
    return this.dvApi.postDvpugs('once', 'auth/login', credentials, null, null, 'auth', legacy);
  }

  loginWithKey(key: string): Observable<LegacyLoginReply> {
    return this.qlvoApi.post('once', { key }, namespace, 'loginWithKey');
  }

  googleLogin(token: string, orgId?: number | null): Promise<LegacyLoginReply | null> {
    return this.dvApi.post('once', 'auth/googleLogin', { token, orgId });
  }

  amazonLogin(token: string, orgId?: number | null): Promise<LegacyLoginReply | null> {
    return this.dvApi.post('once', 'auth/amazonLogin', { token, orgId });
  }

  msLogin(token: string, orgId?: number | null): Promise<LegacyLoginReply | null> {
    return this.dvApi.post('once', 'auth/msLogin', { token, orgId });
  }

  appleLogin(token: string, orgId?: number | null): Promise<LegacyLoginReply | null> {
    return this.dvApi.post('once', 'auth/appleLogin', { token, orgId });
  }

  hb(uid: number, did: string): Observable<unknown> {
    return this.qlvoApi.dvPugsPost('read', { uid, did }, 'auth/hb');
  }
}
