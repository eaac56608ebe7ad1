import { inject, Service } from '@angular/core';
import type { SignInOrgKind } from '#app/core/session/auth3.service';
import { StorageService } from '#app/core/storage/storage.service';

export type PwdType = 'pin' | 'password';

/** What was chosen at the last sign-in on this device. */
interface RememberedLogin {
  org: SignInOrgKind;
  /** "student", "tutee", "teacher", "tutor" or "parent". */
  user: string;
  /** Only in records of former releases: `AuthCache` keeps the organisation now. */
  orgId?: number | string;
  pwdType?: PwdType | null;
  username?: string;
}

const KEY = 'login';

/**
 * Keeps the choices of the last sign-in. Nobody needs them to sign in: where the storage fails, there are none. Once
 * they are known, a change is handed to the storage before the call returns, since the page may go in the next moment.
 */
@Service()
export class RememberedLoginService {
  private readonly storage = inject(StorageService);
  private login: RememberedLogin | null = null;

  async get(): Promise<RememberedLogin | null> {
    const before = this.login;
    const kept = await this.storage.getItem<RememberedLogin>(KEY).catch(() => null);
    // What was chosen while the storage was read is newer.
    if (this.login === before) this.login = kept;
    return this.login;
  }

  async set(login: RememberedLogin): Promise<void> {
    this.login = login;
    await this.storage.setItemAtOnce(KEY, login).catch(() => undefined);
  }

  /**
   * Changes the record, if there is one of such a user. Whoever comes by a bookmark may be another than was there before.
   */
  async update(of: Pick<RememberedLogin, 'org' | 'user'>, change: Partial<RememberedLogin>): Promise<void> {
    if (!this.login) await this.get();
    if (this.login?.org === of.org && this.login.user === of.user) await this.set({ ...this.login, ...change });
  }

  /** Offers this name next time. A device that remembers no name learns none. */
  async rename(of: Pick<RememberedLogin, 'org' | 'user'>, username: string): Promise<void> {
    if (!this.login) await this.get();
    if (this.login?.username) await this.update(of, { username });
  }

  async clear(): Promise<void> {
    this.login = null;
    await this.storage.removeItem(KEY).catch(() => undefined);
  }
}
