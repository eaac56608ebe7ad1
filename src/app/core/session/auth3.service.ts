import { Service } from '@angular/core';
import type { ServiceId } from '#app/core/config/product-config';
import { SessionAccess } from './session-access';
import type { LoginSummary } from './session-records';

export type SecretKind = 'pw' | 'pin';
export type SignInOrgKind = 'school' | 'family' | 'tutor';

export interface ReAuthenticateOptions {
  /** Ask the server for the summary even when a fresh one is on the device. */
  forceFreshSummary?: boolean;
}

/** Signs users in on the current login API. */
@Service()
export class Auth3Service extends SessionAccess {
  loginWithEmail(_email: string, _password: string, _service: ServiceId = 'qlvo'): Promise<void> {
    throw new Error('not built yet');
  }
  loginToOrg(
    _orgId: number,
    _username: string,
    _secret: string,
    _kind: SecretKind,
    _orgKind: SignInOrgKind,
  ): Promise<LoginSummary> {
    throw new Error('not built yet');
  }
  loginWithEmailAndConnect(_email: string, _password: string, _serviceId: string, _token: string): Promise<void> {
    throw new Error('not built yet');
  }
  createNewTeacherAndLogin(_serviceId: string, _token: string): Promise<void> {
    throw new Error('not built yet');
  }
  reAuthenticate(_target?: string | null, _options: ReAuthenticateOptions = {}): Promise<void> {
    throw new Error('not built yet');
  }
  unlockAccount(_key: string): Promise<unknown> {
    throw new Error('not built yet');
  }
  loginWithResetKey(_key: string): Promise<LoginSummary> {
    throw new Error('not built yet');
  }
  loginWithMagicLink(_token: string): Promise<void> {
    throw new Error('not built yet');
  }
  processLoginSuccess(
    _summary: LoginSummary,
    _service: ServiceId = 'qlvo',
    _target?: string | null,
    _options: { summaryFromCache?: boolean } = {},
  ): Promise<void> {
    throw new Error('not built yet');
  }
  saveJwt(_token: string, _service: ServiceId = 'qlvo'): Promise<void> {
    throw new Error('not built yet');
  }
  logout(_reason: string): void {
    throw new Error('not built yet');
  }
  savePendingGames(): Promise<void> {
    throw new Error('not built yet');
  }
  multiDeviceLoginCheck(): Promise<void> {
    throw new Error('not built yet');
  }
}
