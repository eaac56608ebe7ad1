/*
 * Signs a teacher in by e-mail address and password through Auth3Service, and offers a link to the
 * school login on the play site. The fields live in a signal form, whose values are read at the
 * moment of signing in. The dialog for a forgotten password is loaded on request.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { action } from '#app/kit/state/action';
import { cogwickPlaySite } from '#app/core/config/cogwick-play-site';
import { isRefusal } from '#app/core/net/clients/server-text';
import { Auth3Service } from '#app/core/session/auth3.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The sibling product's login page for teachers, in that product's look. */
@Component({
  selector: 'qlv-cogwick',
  imports: [DvIconComponent, FormField, TranslatePipe],
  templateUrl: './cogwick.component.html',
  styleUrl: './cogwick.component.scss',
})
export class CogwickComponent {
  private readonly auth3 = inject(Auth3Service);
  private readonly dialog = inject(DialogService);

  protected readonly schoolLogin = `${cogwickPlaySite()}/#/account/school-login-type`;
  protected readonly fields = form(signal({ username: '', password: '' }));
  protected readonly passwordType = signal<'password' | 'text'>('password');
  /** Signing in leads to the dashboard of the sibling product. */
  protected readonly signIn = action(
    () => this.auth3.loginWithEmail(this.fields.username().value(), this.fields.password().value()),
    {
      inline: true,
      // Only a refusal is put down to a wrong address or password. Any other failure gives null,
      // so that a lost connection, for instance, isn't blamed on what the teacher typed.
      failureKey: (failure) => (isRefusal(failure) ? 'LOGIN.error.incorrectEmailOrPwd' : null),
    },
  );

  protected togglePassword(): void {
    this.passwordType.update((type) => (type === 'password' ? 'text' : 'password'));
  }

  protected async forgottenPasswordDialog(): Promise<void> {
    // Imported here and not at the top, so that this page doesn't have to load the dialog's code
    // before somebody asks for it.
    const { ForgottenPwDialogComponent } = await import('#app/auth/password/forgotten-pw-dialog.component');
    const dialog = this.dialog.open(ForgottenPwDialogComponent, { panelClass: 'forgotten-pw-dialog' });
    // The instance exists once open() has returned, so the dialog's constructor has already run
    // and can't rely on this flag.
    dialog.componentInstance.isCogwick = true;
  }
}
