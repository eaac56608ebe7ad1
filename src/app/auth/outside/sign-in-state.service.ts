import { inject, Service } from '@angular/core';
import { StorageService } from '#app/core/storage/storage.service';

export type ProviderId = 'mylogin' | 'classlink';

const kept: Readonly<Record<ProviderId, { key: string; prefix: string }>> = {
  mylogin: { key: 'myLoginState', prefix: 'ml_' },
  classlink: { key: 'classLink', prefix: 'cl_' },
};

/**
 * Ties the answer of an outside sign-in to the question that this device asked: without the value that left with the
 * user, nobody is signed in.
 */
@Service()
export class SignInStateService {
  private readonly storage = inject(StorageService);

  async make(provider: ProviderId): Promise<string> {
    const random = crypto.getRandomValues(new Uint8Array(16));
    const state = kept[provider].prefix + Array.from(random, (byte) => byte.toString(16).padStart(2, '0')).join('');
    await this.storage.setItem(kept[provider].key, state);
    return state;
  }

  /** The value that left with the user; each can be taken only once. */
  async take(provider: ProviderId): Promise<string | null> {
    const { key } = kept[provider];
    const state = await this.storage.getItem<string>(key);
    await this.storage.removeItem(key);
    return state;
  }
}
