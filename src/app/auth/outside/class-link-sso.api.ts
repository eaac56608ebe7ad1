/*
 * Builds the authorization address of ClassLink from the deployment's settings and leaves for it.
 * The state value is made and stored before the browser goes, so that the return page can compare
 * it with the one that comes back. Callers check `isAvailable` first, since an empty address would
 * make the `URL` constructor throw.
 */
import { DOCUMENT, inject, Service } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { leaveFor } from './leave-for';
import { SignInStateService } from './sign-in-state.service';

/** Sends the browser to the ClassLink provider, which sends it back to the return page. */
@Service()
export class ClassLinkSSOApi {
  private readonly appInfo = inject(AppInfoService);
  private readonly states = inject(SignInStateService);
  private readonly document = inject(DOCUMENT);

  /** Whether this deployment is known to the provider. */
  get isAvailable(): boolean {
    const { classLinkClientId, classLinkAuthUri } = this.appInfo.config;
    return !!classLinkClientId && !!classLinkAuthUri;
  }

  async redirectToLogin(): Promise<void> {
    const { classLinkClientId, classLinkAuthUri } = this.appInfo.config;
    const { location } = this.document;
    const address = new URL(classLinkAuthUri);
    const query = {
      client_id: classLinkClientId,
      redirect_uri: `${location.origin}/auth/oauth/classlink`,
      response_type: 'code',
      scope: 'full',
      state: await this.states.make('classlink'),
    };
    // `set` escapes the values and keeps other parameters that the configured address already
    // carries.
    for (const [name, value] of Object.entries(query)) address.searchParams.set(name, value);
    await leaveFor(address);
  }
}
