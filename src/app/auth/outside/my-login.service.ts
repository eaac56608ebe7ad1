import { DOCUMENT, inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { leaveFor } from './leave-for';
import { SignInStateService } from './sign-in-state.service';

const PATIENCE_MS = 15_000;

/** Sends the browser to the MyLogin provider, which sends it back to the return page. */
@Service()
export class MyLoginService {
  private readonly nest = inject(NestService);
  private readonly states = inject(SignInStateService);
  private readonly document = inject(DOCUMENT);

  /** @param isWanted tells whether the user still waits for it once the provider's address is known */
  async redirectToLogin(isWanted = (): boolean => true): Promise<void> {
    const { location } = this.document;
    const state = await this.states.make('mylogin');
    const answer = this.nest.get<{ uri: string }>('auth3/redirectUri/mylogin', { domain: location.origin });
    const { uri } = await withTimeout(answer, 'address of the provider', PATIENCE_MS);
    if (!isWanted()) return;
    const address = new URL(uri);
    address.searchParams.set('state', state);
    await leaveFor(address);
  }
}
