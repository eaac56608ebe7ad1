/*
 * Turns the answer of a sign-in provider into a session, or into one of the views that the
 * template draws from `view`. On creation, `init` compares the returned state with the stored one,
 * resets the device and hands the code to `signIn`. Failures of the server calls go through
 * `processErrors`, which picks the next view from what the server said. The code can be traded
 * only once, so a reply that has arrived is handed on to later tries.
 */
import { Location } from '@angular/common';
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, lastValueFrom } from 'rxjs';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { isRefusal } from '#app/core/net/clients/server-text';
import { Auth3Api, type OutsideSignInReply } from '#app/core/net/endpoints/account/auth3.api';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { AuthService } from '#app/core/session/auth.service';
import { Auth3Service } from '#app/core/session/auth3.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { iconNames } from '#app/kit/dv/icons/icon-names';
import { routePaths } from '#app/shell/routes/route-paths';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { LoginFormComponent } from '#app/auth/login-form/login-form.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { ClassLinkSSOApi } from './class-link-sso.api';
import { FreshSessionService } from './fresh-session.service';
import { MyLoginService } from './my-login.service';
import type { ConnectAccountData, OutsideRefusal, OutsideService } from './outside-service';
import { type ProviderId, SignInStateService } from './sign-in-state.service';

/**
 * `action` decides which other fields exist. Setting a new view replaces the whole object, so the
 * connection token in `data` is held here only as long as its view shows.
 */
type View =
  | { action: 'loading' }
  /** The school is not connected to the provider yet, or only this teacher isn't. */
  | { action: 'connectAccount' | 'connectTeacherAccount'; data: ConnectAccountData }
  /** A teacher has to import the pupil first; the service may say no more than that. */
  | { action: 'teacherNeedsToImport'; data?: ConnectAccountData; service?: OutsideService }
  | { action: 'reloginExternal'; service: OutsideService }
  /** `tryAgain` goes on with the provider's answer, unless the service has refused it. */
  | { action: 'error'; message: string; service?: OutsideService; tryAgain?: () => unknown };

/**
 * Stands in where the server names no service, and supplies the name and icon when the user is
 * asked to sign in again.
 */
const providers: Readonly<Record<ProviderId, OutsideService>> = {
  mylogin: { id: 'mylogin', service: 'mylogin', name: 'MyLogin', iconUrl: 'mylogin' },
  classlink: { id: 'classlink', service: 'classlink', name: 'ClassLink' },
};
/** The service names MyLogin by the `service` of its record, and ClassLink by the `id`. */
const providerOf = ({ id, service }: OutsideService): ProviderId | undefined =>
  service === 'mylogin' ? service : id === 'classlink' ? id : undefined;
/**
 * `Object.hasOwn` looks at own keys only. With `in`, a route value such as "toString" would pass,
 * since every object inherits it.
 */
const isProvider = (service: string): service is ProviderId => Object.hasOwn(providers, service);

/** How long the note shows that an account was made. */
const CREATED_MS = 5000;

/** Facts about a failed sign-in, for the error reports. */
type Tags = Record<string, string>;

/** Where outside sign-in providers send people back to: signs them in, or shows how to connect an account. */
@Component({
  selector: 'qlv-page-oauth',
  imports: [
    DvIconComponent,
    LoadingComponent,
    LoginFormComponent,
    MatButton,
    NotLoadedComponent,
    RouterLink,
    SplashComponent,
    TranslatePipe,
  ],
  templateUrl: './oauth-page.component.html',
  styleUrl: './oauth-page.component.scss',
})
export class OAuthPageComponent {
  private readonly store = inject(AppStore);
  private readonly api = inject(Auth3Api);
  private readonly auth = inject(AuthService);
  private readonly auth3 = inject(Auth3Service);
  private readonly jwt = inject(JwtService);
  private readonly states = inject(SignInStateService);
  private readonly freshSession = inject(FreshSessionService);
  private readonly myLogin = inject(MyLoginService);
  private readonly classLink = inject(ClassLinkSSOApi);
  private readonly reports = inject(ErrorReportService);
  private readonly translate = inject(TranslateService);
  private readonly snackBar = injectAsync(() =>
    import('@angular/material/snack-bar').then((module) => module.MatSnackBar),
  );
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  private readonly provider = inject(ActivatedRoute).snapshot.paramMap.get('service') ?? '';
  protected readonly view = signal<View>({ action: 'loading' });
  /** Whether the form shows that connects an existing account. */
  protected readonly isLogin = signal(false);

  /**
   * The service within `data` wins over the one beside it. A 'teacherNeedsToImport' view may lack
   * `data`, and then falls back to its own `service`; 'loading' has neither and gives undefined.
   */
  protected readonly service = computed((): OutsideService | undefined => {
    const view = this.view();
    if ('data' in view && view.data) return view.data.service;
    return 'service' in view ? view.service : undefined;
  });
  /**
   * A known icon name is tried first, then an address that starts with a slash, "http:/" or
   * "https:/". Any other text gives no icon, so an unknown bare name is not requested as a
   * picture.
   */
  protected readonly icon = computed(() => {
    const { iconUrl = '' } = this.service() ?? {};
    if (iconNames.includes(iconUrl)) return { name: iconUrl };
    return /^(https?:)?\//.test(iconUrl) ? { picture: iconUrl } : undefined;
  });

  /**
   * The code and state are read from the snapshot here, before `init` takes them out of the
   * address.
   */
  constructor() {
    const { queryParamMap } = inject(ActivatedRoute).snapshot;
    void this.init(queryParamMap.get('code'), queryParamMap.get('state'));
  }

  protected toLogin(): void {
    void this.router.navigateByUrl(routePaths.auth.root);
  }

  /**
   * Has to be asked before `redirectToLogin`, which treats whatever is not MyLogin as ClassLink.
   * ClassLink also needs its settings in this deployment, while MyLogin's address is fetched from
   * the server when it is needed.
   */
  protected canRestart(service: OutsideService): boolean {
    const provider = providerOf(service);
    return provider === 'mylogin' || (provider === 'classlink' && this.classLink.isAvailable);
  }

  protected async redirectToLogin(service: OutsideService): Promise<void> {
    this.view.set({ action: 'loading' });
    const isMyLogin = providerOf(service) === 'mylogin';
    try {
      await (isMyLogin ? this.myLogin : this.classLink).redirectToLogin();
    } catch (error) {
      this.report(error, { stage: 'redirect_to_login' });
      const message: string = this.translate.instant(isMyLogin ? 'LOGIN.myLoginProblem' : 'LOGIN.connect.failed');
      this.view.set({ action: 'error', message, service, tryAgain: () => this.redirectToLogin(service) });
      return;
    }
    // Reached when the user comes back to this page as the browser kept it: that is when the
    // promise of `leaveFor` ends. Without a new view, the page would go on showing that it loads.
    this.view.set({ action: 'reloginExternal', service });
  }

  protected async newAccount(person: ConnectAccountData): Promise<void> {
    const { service, token } = person;
    this.view.set({ action: 'loading' });
    try {
      await this.auth3.createNewTeacherAndLogin(service.id, token);
    } catch (failure) {
      // This `action` replaces the 'unknown' in `processErrors`, which spreads the given tags
      // after its own default.
      const tags = { stage: 'new_account', action: 'connectTeacherAccount' };
      // Trying again sends the same token, since `person` is kept by the closure.
      this.processErrors(failure, tags, () => this.newAccount(person));
      return;
    }
    const text: string = this.translate.instant('LOGIN.connect.created', { service: service.name ?? service.id });
    const title: string = this.translate.instant('LOGIN.connect.createdTitle');
    // The account exists by now, so a snack bar that can't be loaded only leaves a warning in the
    // console and doesn't count as a failed sign-in.
    this.snackBar().then((bar) => bar.open(text, title, { duration: CREATED_MS }), console.warn);
  }

  private async init(code: string | null, state: string | null): Promise<void> {
    const { provider } = this;
    // Whoever has signed in and goes back comes here once more, without an answer.
    if (!code && !state && this.store.isLoggedIn) {
      await this.router.navigateByUrl(routePaths.home, { replaceUrl: true });
      return;
    }
    // Takes the code and state out of the address bar and the history entry before anything is
    // awaited. It starts no navigation, so this component stays. The provider comes from the route
    // and is escaped again.
    this.location.replaceState(`${routePaths.auth.root}/oauth/${encodeURIComponent(provider)}`);
    this.note('Initializing OAuth flow', { hasCode: !!code });
    // A name that isn't in `providers` has no stored state and no request to send its code to. It
    // is shown as it came, and `canRestart` says no to it.
    if (!isProvider(provider)) {
      this.report(new Error('Invalid OAuth service'), { stage: 'init', errorType: 'invalid_service' });
      this.view.set({ action: 'reloginExternal', service: { id: provider, name: provider } });
      return;
    }
    try {
      // `take` removes the stored value whether or not it matches, so a wrong state also ends the
      // sign-in that was under way. With no state in the address, `take` isn't called and the
      // stored value stays. An empty store gives null, which can't equal a state that is present.
      const isAnswer = !!state && state === (await this.states.take(provider));
      // Only an answer to a question of this device signs out whoever is signed in here.
      if (isAnswer) await this.freshSession.begin('auto_logout_oauth');
      // A matching state without a code, as when the provider turns the user down, goes on to the
      // report below and the offer to sign in again. By then the old session has already been
      // ended.
      if (isAnswer && code) {
        await this.auth.initDeviceId();
        await this.signIn(provider, code);
        return;
      }
      this.report(new Error('Missing OAuth token'), { stage: 'init', errorType: 'missing_token' });
    } catch (error) {
      // Failures of the sign-in calls are caught in `signIn`, so this is mainly for the stored
      // state, the reset and the device id.
      this.report(error, { stage: 'init', errorType: 'unexpected' });
    }
    this.view.set({ action: 'reloginExternal', service: providers[provider] });
  }

  /** @param known the service's answer to the code, which is good only once */
  private async signIn(provider: ProviderId, code: string, known?: OutsideSignInReply): Promise<void> {
    this.view.set({ action: 'loading' });
    let reply = known;
    const did = this.store.loginHeartbeatCheck?.did ?? null;
    const { origin } = window.location;
    // Replaced at the start of each later stage, so that the catch below reports the stage that
    // failed.
    let tags: Tags = { stage: 'sso_login', domain: origin };
    try {
      // Trades the code only if no reply is known. If this call fails, `reply` stays undefined and
      // a new try sends the code again; if a later step fails, the new try starts with the reply
      // and skips the call.
      reply ??= await (provider === 'mylogin'
        ? this.api.myLoginSSOLogin(code, did, origin)
        : this.api.classLinkSSOLogin(code, did));
      // After going back, the user may be signing in otherwise, or somebody else may be.
      if (this.destroyRef.destroyed) return;
      this.note('SSO login successful');
      if (reply.isStudent) {
        tags = { stage: 'student_login', isStudent: 'true' };
        // The token has to be stored before the check that follows, which isn't handed one.
        await this.jwt.saveJwt(reply.token);
        this.note('JWT saved for student');
        await firstValueFrom(this.auth.checkCurrentUser(routePaths.play.root, true));
        // Without an answer, the session waits for the next attempt.
        if (this.auth.waitingSession()) return this.toLogin();
        // The call above restores no session from a token of the legacy login.
        if (!this.store.isLoggedIn) {
          // `lastValueFrom` rejects when a stream ends without a value; the default turns that
          // into null, so an empty answer is no failure here. The check above has no such default,
          // and an empty stream there ends in the catch.
          await lastValueFrom(this.auth.login2(routePaths.play.root), { defaultValue: null });
        }
      } else {
        tags = { stage: 'non_student_login', isStudent: 'false' };
        await this.auth3.processLoginSuccess(reply);
        this.note('Non-student login processed successfully');
      }
    } catch (failure) {
      this.processErrors(failure, tags, () => this.signIn(provider, code, reply));
    }
  }

  /**
   * Chooses a view from the first case that fits. Both connecting views need `data`, so a refusal
   * without it falls through to the expired token or the general error. A failure that carries no
   * `error`, such as a plain exception, gives an empty refusal and also ends as the general error.
   */
  private processErrors(failure: unknown, tags: Tags, tryAgain: () => unknown): void {
    const refusal = ((failure as { error?: OutsideRefusal | null }).error ?? {}) as OutsideRefusal;
    const { connectionError, data, expiredToken, general } = refusal;
    // The server's own description comes first. The fallback is undefined for an unknown provider,
    // and an expired token then shows as a general error, since signing in again needs a service.
    const service = refusal.service ?? (isProvider(this.provider) ? providers[this.provider] : undefined);
    // The failure itself is not reported, since it holds the connection token.
    this.report(new Error('The outside sign-in was refused'), {
      action: 'unknown',
      ...tags,
      connectionError: connectionError ?? 'unknown',
    });
    this.reports.addBreadcrumb({ category: 'error_handling', message: 'Processing OAuth error' });
    if (connectionError === 'studentWondeNotImported') {
      this.note('Student Wonde not imported');
      this.view.set({ action: 'teacherNeedsToImport', data, service });
    } else if (connectionError === 'requiresConnection' && data) {
      this.note('Connection required');
      this.view.set({ action: 'connectAccount', data });
    } else if (connectionError === 'requiresTeacherConnection' && data) {
      this.note('Teacher connection required');
      // Begins with the form for an existing account if there is one with this e-mail address; a
      // missing `userExists` counts as no.
      this.isLogin.set(!!data.userExists);
      this.view.set({ action: 'connectTeacherAccount', data });
    } else if (expiredToken && service) {
      this.note('Token expired', {}, 'warning');
      this.view.set({ action: 'reloginExternal', service });
    } else {
      this.note('General error occurred', {}, 'error');
      // The service sends a sentence, this client the key of one.
      const message: string = this.translate.instant(general || 'LOGIN.connect.failed');
      // Spreading `false` adds nothing, so after a refusal the view has no `tryAgain` at all.
      this.view.set({ action: 'error', message, service, ...(!isRefusal(failure) && { tryAgain }) });
    }
  }

  /** Leaves a trace for the error reports. Neither codes nor tokens belong in it. */
  private note(
    message: string,
    data: Record<string, unknown> = {},
    level: 'info' | 'warning' | 'error' = 'info',
  ): void {
    this.reports.addBreadcrumb({ category: 'auth_flow', message, level, data: { provider: this.provider, ...data } });
  }

  private report(error: unknown, tags: Tags): void {
    // The provider is an empty string if the route names none, and is then reported as 'unknown'.
    this.reports.captureCritical(error, { tags: { provider: this.provider || 'unknown', ...tags } });
  }
}
