import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { isEmailAddress } from '#app/core/platform/email-validator';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { LanguageService } from '#app/shell/i18n/language.service';

/** Asks for an e-mail with a link to choose a new password. */
@Component({
  selector: 'qlv-forgotten-pw',
  imports: [
    AutofocusDirective,
    DvIconComponent,
    FormField,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatProgressBar,
    TranslatePipe,
  ],
  templateUrl: './forgotten-pw.component.html',
  styleUrl: './forgotten-pw.component.scss',
})
export class ForgottenPwComponent {
  protected readonly store = inject(AppStore);
  protected readonly language = inject(LanguageService);
  private readonly users = inject(UserService);
  private readonly router = inject(Router);

  /** Whether the password is that of the sibling product. */
  readonly isCogwick = input(false);
  /** The e-mail address that the field begins with. */
  readonly email = input<string | null>();
  /** Leads on to the login page at the end; without it, the host closes the form. */
  readonly redirectOnClose = input<boolean>();

  readonly finish = output<boolean>();

  private readonly entries = linkedSignal(() => ({ email: this.email() ?? '' }));
  protected readonly fields = form(this.entries, (path) => {
    required(path.email);
    validate(path.email, ({ value }) => (value() && !isEmailAddress(value()) ? { kind: 'invalid' } : undefined));
  });
  protected readonly send = action(async () => {
    this.submitted.set(await answerOf(this.users.forgottenPw(this.entries().email, this.isCogwick())));
  });
  protected readonly submitted = signal(false);
  protected readonly isOffline = signal(false);
  /** True while the address is being corrected: no error shows meanwhile. */
  protected readonly isTyping = signal(false);
  /**
   * Whether to say that the address is wrong: once the user has left the field, and at once for the one that was given.
   */
  protected readonly emailError = computed(() => {
    const field = this.fields.email();
    if (this.isTyping()) return false;
    return field.errors().some(({ kind }) => kind === 'invalid') && (field.touched() || field.value() === this.email());
  });

  protected async submit(): Promise<void> {
    if (!this.fields().valid()) return;
    this.isOffline.set(this.store.offline);
    if (!this.store.offline) await this.send();
  }

  protected close(): void {
    this.finish.emit(true);
    if (this.redirectOnClose()) void this.router.navigateByUrl('/auth/login');
  }
}
