/*
 * Takes a new password, checks it against the form's rules and stores it. `submit` works in a
 * fixed order: the server first, then the sign-in kept for offline use, then the cached summaries,
 * and `done` last. `passwordFault` turns the form's errors into one text key at a time for the
 * template. When the user has no password to choose, the component emits `done` by itself right
 * after it starts.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, type OnInit, output } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormField, MatInput, MatLabel } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { FindNumberValidator, FindUppercaseValidator, MatchPasswordValidator } from '#app/auth/password/password-rules';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { SetupService } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { action } from '#app/kit/state/action';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { SetupCoachComponent } from '#app/settings/setup/setup-coach.component';
import { SetupWelcomeComponent } from './setup-welcome.component';

/** Lets somebody whose account was made for them choose a password of their own. */
@Component({
  selector: 'qlv-setup-password',
  imports: [
    AutofocusDirective,
    MatButton,
    MatCheckbox,
    MatFormField,
    MatInput,
    MatLabel,
    MatProgressBar,
    NgTemplateOutlet,
    ReactiveFormsModule,
    SetupCoachComponent,
    SetupWelcomeComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './setup-password.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      justify-items: center;
      gap: var(--space-4);
      max-inline-size: 100%;
    }
    qlv-setup-coach {
      max-inline-size: 100%;
    }
    form {
      inline-size: 24rem;
      max-inline-size: 100%;
      gap: var(--space-2);
    }
    .text-danger {
      min-block-size: 1.5em;
      font-size: var(--text-sm);
    }
  `,
})
export class SetupPasswordComponent implements OnInit {
  protected readonly store = inject(AppStore);
  private readonly setup = inject(SetupService);
  private readonly summaries = inject(SummaryCache);
  /**
   * The dynamic import lets this service load apart from the wizard's own code. Only the family
   * and tutor branch of `renewOfflineSignIn` asks for it.
   */
  private readonly familyOfflineMode = injectAsync(() =>
    import('#app/core/session/offline/offline-mode.service').then((module) => module.OfflineModeService),
  );
  private readonly offlineMode = inject(OfflineModeAuth3Service);

  /** Shows a short greeting instead of the mascot's. */
  readonly simple = input(false);
  readonly done = output();

  /**
   * The three validators below belong to the group, so their errors sit on the form and not on the
   * password control, which is why `passwordFault` asks both. `showPassword` is only a display
   * setting and isn't sent.
   */
  protected readonly form = inject(NonNullableFormBuilder).group(
    {
      password: ['', [Validators.minLength(8), Validators.maxLength(255)]],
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

  protected readonly submit = action(async () => {
    if (!this.form.valid) return;
    const { password } = this.form.getRawValue();
    const { org } = this.store;
    // Comes first, since the steps after it are right only once the server has the new password.
    // If it throws, offline sign-in and cache stay as they were and `done` isn't emitted. The
    // double negation turns a missing organisation or flag into false.
    await answerOf(this.setup.updatePassword(password, true, !!org?.hasCogwick, !!org?.hasQLVO));
    // The server has the new password by now, so a failure here is only logged. Letting it through
    // would hold the user at a step that has in fact succeeded.
    await this.renewOfflineSignIn(password).catch((failure) =>
      console.warn('The new password needs a connection:', errorToText(failure)),
    );
    // After a reload, the cached sign-in would ask for a new password again.
    await this.summaries.clear();
    // Emitted only after the cache is cleared, so that the host can't move on while the old
    // summaries are still there.
    this.done.emit();
  });

  /**
   * Passes over this step when nothing has to be chosen, which includes having no user in the
   * store.
   */
  ngOnInit(): void {
    // The wizard can't turn to another step while it is drawing this one.
    if (!this.store.user?.needsPw) queueMicrotask(() => this.done.emit());
  }

  /** Makes sign-ins without a connection take the new password and no longer the first one. */
  private async renewOfflineSignIn(password: string): Promise<void> {
    // Pupils are stored under school id and username, family and tutor accounts under their email.
    // Other users, such as managers, match neither branch, and nothing is renewed for them.
    const { user, org, isStudent, isFamily, isTutor } = this.store;
    if (org && isStudent && user?.username) await this.offlineMode.savePassword(org.id, user.username, password);
    else if (user?.email && (isFamily || isTutor)) {
      // The same email is given twice, since only the password changes.
      await (await this.familyOfflineMode()).changeSignIn(user.email, { email: user.email, password });
    }
  }

  /** Text key of the first rule that the password breaks; null when it breaks none. */
  protected passwordFault(): string | null {
    const { password } = this.form.controls;
    // An untouched field shows no complaint before typing starts.
    if (!password.value) return null;
    // The order decides which text appears when several rules are broken: number, then capital
    // letter, then length. A password of four characters that passes the first two gets the text
    // about length, as the minimum is 8. A mismatch with the second field isn't reported here.
    if (this.form.hasError('noNumber')) return 'setupPage.passwordNeedsNumber';
    if (this.form.hasError('noUppercase')) return 'setupPage.passwordNeedsCapitalLetter';
    return password.hasError('minlength') ? 'setupPage.passwordNeedsCharacters' : null;
  }
}
