import { Component, computed, DestroyRef, effect, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { ActivatedRoute, Router, RouterLink, RouterPreloader } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { isObservable, type Observable } from 'rxjs';
import { whenIdle } from '#app/core/display/frames';
import { injectAsync } from '#app/core/platform/inject-async';
import type { SignInOrgKind } from '#app/core/session/auth3.service';
import { AuthService, type LoginTask } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { routePaths } from '#app/shell/routes/route-paths';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { StoreVersionComponent } from '#app/shell/support/store-version.component';
import { LoginFormComponent } from '#app/auth/login-form/login-form.component';
import { type PwdType, RememberedLoginService } from '#app/auth/login-form/remembered-login.service';
import { AuthCache } from '#app/auth/org-search/auth-cache';
import { MyLoginService } from '#app/auth/outside/my-login.service';
import { ForgottenPwComponent } from '#app/auth/password/forgotten-pw.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';

/** The address counts the restarts after sign-ins that went wrong. From this number on, the service may be down. */
const TROUBLE = 2;

/** Milliseconds before the games' pages are fetched: the form and the hub need the connection first. */
const OFFLINE_PLAY_AFTER_MS = 3000;

/** Choices that have a title of their own. */
const titles = new Set(['school', 'family', 'tutor', 'student', 'teacher', 'tutee', 'password']);

/**
 * The way to the login form: the kind of organisation, then who one is there. Each choice has its address, and a
 * visitor who comes back goes straight to the form that was used last.
 */
@Component({
  selector: 'qlv-login2',
  imports: [
    AutofocusDirective,
    DvIconComponent,
    ForgottenPwComponent,
    LoginFormComponent,
    MatProgressSpinner,
    NotLoadedComponent,
    RouterLink,
    SplashComponent,
    StoreVersionComponent,
    TranslatePipe,
  ],
  templateUrl: './login.component.html',
  styleUrl: './login.component.scss',
})
export class LoginComponent {
  protected readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);
  private readonly remembered = inject(RememberedLoginService);
  private readonly authCache = inject(AuthCache);
  private readonly outsideLogin = inject(MyLoginService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly destroyRef = inject(DestroyRef);
  private readonly offlinePlay = injectAsync(() =>
    import('#app/play/hub/offline-play.service').then((module) => module.OfflinePlayService),
  );

  private readonly params = toSignal(this.route.paramMap, { requireSync: true });
  private readonly query = toSignal(this.route.queryParamMap, { requireSync: true });

  protected readonly selectedOrg = computed(
    () => (this.params().get('orgType') ?? (this.store.isMerrowin ? 'school' : '')) as SignInOrgKind | '',
  );
  protected readonly selectedUser = computed(() => this.params().get('userType') ?? '');
  protected readonly orgId = computed(() => this.params().get('orgId'));
  protected readonly pwdType = linkedSignal(() => this.params().get('pwdType') as PwdType | null);
  protected readonly email = computed(() => this.query().get('email'));
  /**
   * An e-mail address in the query is that of an adult, who is to return to a page of theirs: neither concerns a learner.
   */
  protected readonly learnerQuery = computed(() => (this.email() ? '' : 'preserve'));
  protected readonly showStatus = computed(() => Number(this.query().get('status')) >= TROUBLE);

  protected readonly showResetPasswordForm = this.router.url.includes('reset-password');
  /** True while the last choice is being looked up. Nothing shows until then, so that no button jumps away. */
  protected readonly restoring = signal(false);

  /** True on the way to the outside sign-in. */
  protected readonly redirecting = signal(false);
  protected readonly offersMyLogin = computed(() => !this.store.isMobileBuild && !this.store.isMerrowin);

  protected readonly hasForm = computed(() => {
    const org = this.selectedOrg();
    return org === 'family' || ((org === 'school' || org === 'tutor') && !!this.selectedUser());
  });
  protected readonly title = computed(() => {
    const choices = [this.pwdType() && 'password', this.selectedUser(), this.selectedOrg()];
    return choices.find((choice) => choice && titles.has(choice)) ?? 'Login';
  });
  protected readonly ariaBackLabel = computed(() => {
    if (this.pwdType()) return 'LOGIN.back.password';
    if (this.selectedUser()) return 'LOGIN.back.user';
    return this.selectedOrg() ? 'LOGIN.back.organisation' : 'LOGIN.back.home';
  });

  constructor() {
    this.fetchAhead(this.auth.studentLoginTasks$, ['student', 'tutee']);
    this.fetchAhead(this.auth.teacherLoginTasks$, ['teacher']);
    // When this is the first page, the router has offered them before anybody listened, and so does it again.
    inject(RouterPreloader)
      .preload()
      .pipe(takeUntilDestroyed())
      .subscribe({ error: () => undefined });
    if (!this.showResetPasswordForm) void this.restoreChoice();
    effect((onCleanup) => {
      if (!['student', 'tutee'].includes(this.selectedUser())) return;
      const timer = setTimeout(() => void this.prepareOfflinePlay(), OFFLINE_PLAY_AFTER_MS);
      onCleanup(() => clearTimeout(timer));
    });
  }

  /** Remembers who signs in here. */
  protected selectUser(user: string): void {
    void this.remembered.set({ org: this.selectedOrg() as SignInOrgKind, user, pwdType: this.pwdType() });
  }

  protected async myLogin(): Promise<void> {
    if (this.redirecting()) return;
    this.redirecting.set(true);
    // Whoever goes on to another way in meanwhile is left alone.
    const isWanted = () => !this.destroyRef.destroyed && this.selectedOrg() === 'school' && !this.hasForm();
    try {
      await this.outsideLogin.redirectToLogin(isWanted);
    } catch {
      if (isWanted()) window.alert(this.translate.instant('LOGIN.myLoginProblem'));
    } finally {
      this.redirecting.set(false);
    }
  }

  /** Goes back one step: the form may have steps of its own. */
  protected backPressed(): void {
    if (this.hasForm()) this.auth.loginPageBackPressed$.next();
    else if (this.store.isMerrowin) void this.router.navigateByUrl(routePaths.home);
  }

  /** Leads from a form to the choice before it; the next visit begins with the choices again. */
  protected async backToStudentSelection(): Promise<void> {
    await this.remembered.clear();
    const choices = this.selectedOrg() === 'family' ? [] : [this.selectedOrg()];
    await this.router.navigate([routePaths.auth.root, ...choices], { queryParamsHandling: 'preserve' });
  }

  private async restoreChoice(): Promise<void> {
    const isRoot = /\/auth\/?(\?|$)/.test(this.router.url);
    // Whoever goes back from there wants to choose anew.
    const cameBack = /\/auth\/school\/?(\?|$)/.test(this.store.previousUrl ?? '');
    if (!isRoot || cameBack) return;
    this.restoring.set(true);
    const login = await this.remembered.get();
    if (login) {
      const isPupil = login.user === 'student' || login.user === 'tutee';
      if (isPupil && this.email()) return this.restoring.set(false);
      const org = isPupil ? await this.authCache.getOrg(login.org).catch(() => null) : null;
      const orgId = isPupil && (org?.id ?? login.orgId);
      const path = [login.org, login.user, orgId, orgId && login.user === 'student' && login.pwdType].filter(Boolean);
      await this.router.navigate([routePaths.auth.root, ...path], {
        queryParamsHandling: 'preserve',
        replaceUrl: true,
      });
    }
    this.restoring.set(false);
  }

  /**
   * Fetches the games' pages on a device where somebody has signed in before: that can be done again without a
   * connection.
   */
  private async prepareOfflinePlay(): Promise<void> {
    try {
      if (!(await this.authCache.getOrg(this.selectedOrg() as SignInOrgKind))) return;
      await whenIdle();
      (await this.offlinePlay()).fetchPages();
    } catch (reason) {
      console.warn('Playing without a connection is not prepared', reason);
    }
  }

  /** Fetches the pages that these users will need, while they still type. */
  private fetchAhead(tasks: Observable<LoginTask>, users: readonly string[]): void {
    tasks.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((task) => {
      if (!users.includes(this.selectedUser())) return;
      const loaded = task();
      // A failure is told when the page is opened.
      if (isObservable(loaded)) loaded.subscribe({ error: () => undefined });
    });
  }
}
