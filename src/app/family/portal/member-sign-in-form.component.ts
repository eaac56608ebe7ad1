/*
 * Takes a member's secret, tries it with the sign-in service and keeps the reason if it is
 * refused. Whether the member is an adult decides between a password and a PIN that is collected
 * digit by digit. Both ways end in submit, which puts the text from tryToEnter into the error
 * signal; an empty text means that it worked. A refusal can come back as a value or be thrown, and
 * tryToEnter turns both into text.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { LoginErrorTextsService, type LoginFailure } from '#app/auth/login-form/login-error-texts.service';
import { PinNumpadComponent } from '#app/auth/login-form/pin-numpad.component';
import { ForgottenPwDialogComponent } from '#app/auth/password/forgotten-pw-dialog.component';
import { asMarkup } from '#app/core/display/wording';
import { isUnreachable } from '#app/core/net/clients/answer-of';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { AppStore } from '#app/core/state/app.store';
import { isAdult } from '#app/family/data/member-draft';
import { type MemberSecret, MemberSignInService } from '#app/family/data/member-sign-in.service';
import { PinBoxesComponent } from '#app/family/pin/pin-boxes.component';
import { PIN_LENGTH, withDigit, withoutLastDigit } from '#app/family/pin/pin-entry';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';

/** Asks an adult for the password and a learner for the PIN. What is typed is kept in this form only. */
@Component({
  selector: 'qlv-member-sign-in-form',
  imports: [
    ButtonSpinnerComponent,
    AutofocusDirective,
    DvIconComponent,
    FormsModule,
    LoadingComponent,
    MatButton,
    MatInputModule,
    MatTooltip,
    PinBoxesComponent,
    PinNumpadComponent,
    TranslatePipe,
  ],
  templateUrl: './member-sign-in-form.component.html',
  styleUrl: './member-sign-in-form.component.scss',
  host: { class: 'paper stack', '[class.above-pad]': 'store.isMobileBuild && !isAdult()' },
})
export class MemberSignInFormComponent {
  protected readonly store = inject(AppStore);
  private readonly signIn = inject(MemberSignInService);
  private readonly errorTexts = inject(LoginErrorTextsService);
  private readonly dialog = inject(DialogService);
  private readonly translate = inject(TranslateService);

  readonly member = input.required<FamilyMember>();

  protected readonly isAdult = computed(() => isAdult(this.member()));
  protected readonly password = signal('');
  protected readonly pin = signal('');
  protected readonly isPinComplete = computed(() => this.pin().length === PIN_LENGTH);
  protected readonly showPass = signal(false);
  protected readonly showForgottenPwInfo = signal(false);
  /** The reason why the member could not sign in, as markup. */
  protected readonly error = signal('');

  /**
   * The portal reads the busy state of this action to block its back button while a sign-in is
   * running.
   */
  readonly submit = action(async () => {
    // An incomplete secret ends here without a call, and a message that is already shown stays.
    if (this.isAdult() ? !this.password() : !this.isPinComplete()) return;
    const secret: MemberSecret = this.isAdult() ? { password: this.password() } : { pin: this.pin() };
    // The old reason disappears while the new attempt is running, so it can't be taken for the
    // answer to that one.
    this.error.set('');
    this.error.set(await this.tryToEnter(secret));
  });

  protected async addDigit(digit: number): Promise<void> {
    // Without this, a fifth key press would submit the same four digits again. This class doesn't
    // empty the PIN after a refusal, so a digit has to be removed before another one counts.
    if (this.isPinComplete()) return;
    this.pin.update((pin) => withDigit(pin, digit));
    // Called after each accepted digit, but submit returns at once until the PIN is complete. For
    // 1, 2, 3, 4 only the last digit leads to a sign-in.
    await this.submit();
  }

  protected removeDigit(): void {
    this.pin.update(withoutLastDigit);
    // The message was about the PIN as it stood before, so it goes as soon as that PIN is changed.
    this.error.set('');
  }

  protected forgotPassword(): void {
    this.dialog.open(ForgottenPwDialogComponent, { panelClass: 'forgotten-pw-dialog' });
  }

  /** Tries to sign the member in, and gives the reason if that doesn't work. */
  private async tryToEnter(secret: MemberSecret): Promise<string> {
    try {
      const refusal = await this.signIn.signIn(this.member(), secret);
      if (!refusal) return '';
      // This flag stands for a wrong PIN too; wrongSecret picks the text that suits the member.
      if (refusal.password) return this.wrongSecret();
      // The details fill the placeholders of the text: a startTime of 08:00 turns 'From
      // {{startTime}}' into 'From 08:00'. Without details the general text has to do.
      return refusal.errorData
        ? this.text('LOGIN.error.outsideCurfew', refusal.errorData)
        : this.text('familyPortal.login');
    } catch (failure) {
      // Checked before the reason is looked up, because a server that can't be reached has given
      // none.
      if (isUnreachable(failure)) return this.text('familyPortal.login');
      // The outer error may be missing and the inner one may be something other than text, so both
      // are checked before the search for a word.
      const code = (failure as LoginFailure).error?.error;
      if (typeof code === 'string' && code.includes('Password')) return this.wrongSecret();
      // The account may be locked, or it may be too late in the evening. The texts for such reasons are those of the
      // sign-in page.
      return this.errorTexts.getErrorMessage(failure as LoginFailure, this.isAdult() ? 'password' : 'pin', 'home');
    }
  }

  private wrongSecret(): string {
    return this.text(this.isAdult() ? 'familyPortal.wrongPassword' : 'familyPortal.wrongPin');
  }

  private text(key: string, params?: Record<string, unknown>): string {
    return asMarkup(this.translate, { key, params });
  }
}
