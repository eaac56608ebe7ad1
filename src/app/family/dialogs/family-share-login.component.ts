/*
 * Puts together what the template shows about an account: the name, the organisation and the
 * sender's address. Beside it stands a form with one field for an e-mail address. The dialog sends
 * nothing itself: it hands a valid address to whoever opened it, who can open it again with that
 * address if sending fails.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { fullName, type MemberDraft } from '#app/family/data/member-draft';
import { PinBoxesComponent } from '#app/family/pin/pin-boxes.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

export interface ShareLoginData {
  /**
   * A draft may lack any field, so what reads it has to cope with missing names.
   */
  user: MemberDraft;
  /** Set right after the account was made, to say so. */
  showMessage: boolean;
  /** The address that was typed before, if sending to it has failed. */
  email?: string;
}

/** Shows how a tutee signs in. Closes with the e-mail address to send that to, or with nothing. */
@Component({
  selector: 'qlv-family-share-login',
  imports: [DialogComponent, MatButton, MatInputModule, PinBoxesComponent, ReactiveFormsModule, TranslatePipe],
  templateUrl: './family-share-login.component.html',
  styles: `
    h3 {
      font-size: var(--text-lg);
    }
    .paper {
      gap: var(--space-3);
    }
    dl {
      --column-width: 150px;

      gap: var(--space-3);
      margin: 0;
    }
    dl > div {
      padding: var(--space-3);
      border-radius: var(--radius-md);
    }
    .pin {
      grid-column: 1 / -1;
    }
    dt {
      font-size: var(--text-sm);
    }
    dd {
      margin: var(--space-1) 0 0;
      font-size: var(--text-lg);
      font-weight: 700;
      overflow-wrap: anywhere;
    }
    mat-form-field {
      flex: 1 1 220px;
    }
  `,
})
export class FamilyShareLoginComponent {
  protected readonly data = inject<ShareLoginData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);

  /**
   * Missing parts leave no stray space: "Juno" without a last name gives "Juno", and a draft with
   * neither name gives an empty text.
   */
  protected readonly name = fullName(this.data.user);
  protected readonly orgName = inject(AppStore).org?.name;
  protected readonly sender = environment.supportEmail;
  /**
   * An address passed in the data fills the field at once, so the user can correct it instead of
   * typing it again.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    email: [this.data.email ?? '', [Validators.required, Validators.email]],
  });

  /**
   * With an invalid address the dialog stays open. As the field is required, a result from here is
   * never an empty text.
   */
  protected send(): void {
    if (this.form.valid) this.dialog.close(this.form.getRawValue().email);
  }
}
