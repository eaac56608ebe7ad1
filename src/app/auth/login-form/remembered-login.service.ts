import { inject, Service } from '@angular/core';
import type { SignInOrgKind } from '#app/core/session/auth3.service';
import { StorageService } from '#app/core/storage/storage.service';

export type PwdType = 'pin' | 'password';

/** What was chosen at the last sign-in on this device. */
export interface RememberedLogin {
  org: SignInOrgKind;
  /** "student", "tutee", "teacher", "tutor" or "parent". */
  user: string;
  orgId?: number | string;
  pwdType?: PwdType | null;
  username?: string;
}

const KEY = 'login';

/** Nobody needs this to sign in: where the storage fails, there is no remembered login. */
@Service()
export class RememberedLoginService {
  private readonly storage = inject(StorageService);

  get(): Promise<RememberedLogin | null> {
    return this.storage.getItem<RememberedLogin>(KEY).catch(() => null);
  }

  async set(login: RememberedLogin): Promise<void> {
    await this.storage.setItem(KEY, login).catch(() => undefined);
  }

  /** Changes the record if there is one. */
  async update(change: Partial<RememberedLogin>): Promise<void> {
    const login = await this.get();
    if (login) await this.set({ ...login, ...change });
  }

  /** Whoever has signed in last is offered next time. A device that remembers no name learns none. */
  async rename(username: string): Promise<void> {
    if ((await this.get())?.username) await this.update({ username });
  }

  async clear(): Promise<void> {
    await this.storage.removeItem(KEY).catch(() => undefined);
  }
}
