/*
 * Opens the form for an organisation known only by its id, leaves while the name is still being
 * fetched, and then lets the name arrive. That late answer must neither change the address nor
 * report a failure. The services are stubs that hold just enough for the form to get as far as the
 * fetch.
 */
import { Location } from '@angular/common';
import { provideLocationMocks } from '@angular/common/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, Subject } from 'rxjs';
import { AuthCache } from '#app/auth/org-search/auth-cache';
import { NoticesService } from '#app/core/display/notices.service';
import { OrgService } from '#app/core/domain/org.service';
import { Auth3Service } from '#app/core/session/auth3.service';
import { AuthService } from '#app/core/session/auth.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { LoginFormComponent } from './login-form.component';
import { RememberedLoginService } from './remembered-login.service';

it('a school that is found too late disturbs nobody on the next page', async () => {
  const found = new Subject<{ id: number; name: string }>();
  const failure = vi.fn();
  // With nothing in the cache, findOrg takes 101 from the input and gives it an empty name, which
  // is what makes restore call nameOrg.
  TestBed.configureTestingModule({
    providers: [
      provideLocationMocks(),
      provideTranslateService(),
      { provide: Auth3Service, useValue: {} },
      { provide: AuthCache, useValue: { getOrg: async () => null } },
      { provide: AuthService, useValue: { loginPageBackPressed$: NEVER } },
      { provide: LanguageService, useValue: {} },
      { provide: NoticesService, useValue: { failure } },
      { provide: OfflineModeService, useValue: { checkOfflineState: async () => undefined } },
      { provide: OrgService, useValue: { getOrgBasic: () => found } },
      { provide: RememberedLoginService, useValue: { get: async () => null } },
    ],
  });
  TestBed.overrideComponent(LoginFormComponent, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(LoginFormComponent);
  fixture.componentRef.setInput('orgId', '101');
  await fixture.whenStable();
  // The fetch starts only after the awaits in restore. A name sent before that would be lost,
  // since a Subject keeps no value for later subscribers.
  await vi.waitFor(() => expect(found.observed).toBe(true));

  const location = TestBed.inject(Location);
  location.go('/auth/school');
  fixture.destroy();
  found.next({ id: 101, name: 'Larkhill' });
  // firstValueFrom hands the name on through a promise, so a timer turn lets the code behind its
  // await run before the checks.
  await new Promise((resolve) => setTimeout(resolve));
  expect(location.path()).toBe('/auth/school');
  expect(failure).not.toHaveBeenCalled();
});
