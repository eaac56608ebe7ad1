/*
 * Takes a new password, sends it with the reset key and signs the user in with what comes back.
 * `submit` locks the form and runs `reset`, then `enter` if there is a login. `reset` gives null
 * once it has dealt with a failure itself, either through `trouble` or by leading elsewhere with a
 * notice. `mayBeSaved` lasts from one try to the next, because a lost answer changes what a later
 * refusal means.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, timeout, TimeoutError } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { answerOf, gaveNothing, hasLostAnswer } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { isRefusal } from '#app/core/net/clients/server-text';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { AuthService } from '#app/core/session/auth.service';
import { Auth3Service } from '#app/core/session/auth3.service';
import { LogoutService } from '#app/core/session/logout.service';
import type { LegacyLoginReply } from '#app/core/session/account/session-records';
import { SetupService } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { routePaths } from '#app/shell/routes/route-paths';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { FindNumberValidator, FindUppercaseValidator, MatchPasswordValidator } from './password-rules';

/**
 * The longest wait for the reset call; after it the try counts as one whose answer was lost.
 */
const LIMIT_MS = 30_000;

/** Sets a new password with the key of a reset e-mail, and signs its owner in. */
@Component({
  selector: 'qlv-reset-password',
  imports: [
    AutofocusDirective,
    MatButton,
    MatCheckbox,
    MatFormField,
    MatIcon,
    MatInput,
    MatLabel,
    MatProgressBar,
    MobileToolbarComponent,
    ReactiveFormsModule,
    SplashComponent,
    TranslatePipe,
  ],
  templateUrl: './reset-password.component.html',
  styleUrl: './reset-password.component.scss',
})
export class ResetPasswordComponent {
  protected readonly store = inject(AppStore);
  private readonly api = inject(AuthApi);
  private readonly auth = inject(AuthService);
  private readonly auth3 = inject(Auth3Service);
  private readonly setup = inject(SetupService);
  private readonly log = inject(LogApi);
  private readonly logoutService = inject(LogoutService);
  private readonly router = inject(Router);
  private readonly notices = inject(NoticesService);

  readonly resetKey = input.required<string>();

  /**
   * An empty confirmation needs no rule of its own: the password can't be empty, so the two would
   * not match. The rules of the group and those of the fields all count in `form.invalid`.
   */
  protected readonly form = inject(NonNullableFormBuilder).group(
    {
      password: ['', [Validators.required, Validators.minLength(8), Validators.maxLength(255)]],
      confirm_password: ['', Validators.maxLength(255)],
      showPassword: false,
    },
    {
      validators: [
        MatchPasswordValidator.MatchPassword,
        FindNumberValidator.findNumber,
        FindUppercaseValidator.findUppercase,
      ],
    },
  );
  private readonly value = toSignal(this.form.valueChanges, { initialValue: this.form.value });
  /**
   * Only advises the user; `submit` goes by the validators of the form. With "guitar12" and no
   * confirmation, length and number are met, while the capital letter and the match are not. Two
   * empty fields are equal, hence the check that there is a password.
   */
  protected readonly passwordRequirements = computed(() => {
    const { password = '', confirm_password } = this.value();
    return [
      { text: 'LOGIN.reset.length', met: password.length >= 8 },
      { text: 'LOGIN.reset.number', met: /[0-9]/.test(password) },
      // The form itself takes capital letters of any script.
      { text: 'LOGIN.reset.uppercase', met: /[A-Z]/.test(password) },
      { text: 'LOGIN.reset.match', met: !!password && password === confirm_password },
    ];
  });
  protected readonly productName = this.store.appInfo.name;
  /** Key of what kept the service from judging the key: the same entries may then be sent again. */
  protected readonly trouble = signal<string | null>(null);
  /** Whether the answer to a try was lost. The password may then be saved, and the key used up. */
  private mayBeSaved = false;

  protected async submit(): Promise<void> {
    // A form that is disabled is not `invalid`, so both are asked. The disabled state marks a try
    // that is still running and keeps a second one from starting.
    if (this.form.invalid || this.form.disabled) return;
    const { password } = this.form.getRawValue();
    this.trouble.set(null);
    this.form.disable();
    try {
      const login = await this.reset(password);
      // Null means that `reset` has already told the user, so nothing is left to do.
      if (login) await this.enter(login, password);
    } finally {
      // Runs after every outcome. The entries are still there, so the same password can be sent
      // again.
      this.form.enable();
    }
  }

  protected logout(): void {
    void this.logoutService.logout(245, 'pw_reset');
  }

  protected toStart(): void {
    void this.router.navigateByUrl(routePaths.home);
  }

  private async reset(password: string): Promise<LegacyLoginReply | null> {
    try {
      const call = this.api.resetPw(this.resetKey(), password, true).pipe(timeout(LIMIT_MS));
      const reply = (await answerOf(call)) as { login?: LegacyLoginReply } | null;
      // A reply without a login is recorded and then handled below like a refusal.
      if (reply?.login) return reply.login;
      this.record('pw_reset_error_expired', JSON.stringify(reply));
    } catch (failure) {
      // A refusal, or an answer that `gaveNothing` recognizes, falls through to the steps after
      // the `try`. Other failures don't judge the key, so the user stays on the form and may try
      // again.
      if (!isRefusal(failure) && !gaveNothing(failure)) {
        // `||=` keeps an earlier true: a later try that fails in another way must not erase that
        // the password may be saved.
        this.mayBeSaved ||= hasLostAnswer(failure) || failure instanceof TimeoutError;
        // A timeout has no status and a broken connection has 0, and both count as unreachable. A
        // status such as 502 shows that something answered.
        this.trouble.set((failure as { status?: number }).status ? 'LOGIN.connect.failed' : 'LOGIN.error.unreachable');
        return null;
      }
    }
    // Suppose that the first try times out and the second is refused. The first may have set the
    // password and used up the key, so the user is led to the login instead of being told that the
    // link has expired.
    if (this.mayBeSaved) {
      await this.router.navigateByUrl(routePaths.auth.root);
      await this.notices.alert({ title: { key: 'LOGIN.reset.title' }, message: { key: 'LOGIN.reset.mayBeSaved' } });
      return null;
    }
    await this.router.navigateByUrl('/auth/reset-password');
    await this.notices.alert({ title: { key: 'LOGIN.error.linkExpired' }, message: { key: 'LOGIN.reset.linkOver' } });
    return null;
  }

  /** Signs in. The new password holds by now, whatever happens here. */
  private async enter(login: LegacyLoginReply, password: string): Promise<void> {
    try {
      // The login record is used only in this build. Elsewhere it has merely shown that the reset
      // succeeded, and the session is opened anew.
      if (this.store.appInfo.build.service === 'cogwick') {
        await this.auth.userLoggedIn(login, routePaths.teacher.cogwick.dashboard);
      } else {
        await this.auth3.reAuthenticate(null, { forceFreshSummary: true });
      }
    } catch {
      // Clears away a half-opened session and leads to the login page, where the new password can
      // be entered. The `return` keeps the second saving from running without a signed-in user.
      await this.logoutService.logout(1, 'not_opened', false);
      await this.router.navigateByUrl(routePaths.auth.root);
      return;
    }
    // Once more, now for the user who is signed in. No mail goes out, and nobody is told of a failure.
    const saving = this.setup.updatePassword(password, false, false, false);
    // The default covers a stream that ends empty, and the catch turns a failure into a record. So
    // `enter` doesn't fail over this step, as the password has been set already.
    await firstValueFrom(saving, { defaultValue: null }).catch((error) =>
      this.record('pw_reset_error_2', errorToText(error)),
    );
  }

  /** Records a failure, without the key and the password. */
  private record(category: string, data: string): void {
    // Without an error handler, RxJS would throw a failed request as an unhandled error. A failure
    // to record must not disturb the reset.
    this.log.recordNoUser(category, 'fail', data).subscribe({ error: () => undefined });
  }
}
