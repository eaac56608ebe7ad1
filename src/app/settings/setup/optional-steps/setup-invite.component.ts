/*
 * Loads the school's present managers and sends invitations typed into four prepared form rows.
 * The two halves are independent: the managers come through a resource that starts by itself,
 * while the rows stay local until the `next` action runs. That action collects the filled rows,
 * waits for the service and only then emits `done`, so a call that throws doesn't move the wizard
 * on.
 */
import { Component, inject, output, resource } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatInput, MatLabel } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { OrgService } from '#app/core/domain/org.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { SetupCoachComponent } from '#app/settings/setup/setup-coach.component';

/** Shows a new manager who else manages the school, and invites up to four more. */
@Component({
  selector: 'qlv-setup-invite',
  imports: [
    AvatarComponent,
    DvIconComponent,
    Loaded,
    MatButton,
    MatFormField,
    MatInput,
    MatLabel,
    ReactiveFormsModule,
    ScrollAreaDirective,
    SetupCoachComponent,
    TranslatePipe,
  ],
  templateUrl: './setup-invite.component.html',
  styles: `
    :host {
      max-inline-size: 100%;
    }
    th,
    td {
      padding: var(--space-1) var(--space-2);
      text-align: var(--line-start);
    }
    dv-icon {
      color: var(--line);
    }
    .held {
      color: var(--success);
    }
    .auto-columns {
      --column-width: 12rem;
    }
  `,
})
export class SetupInviteComponent {
  private readonly builder = inject(NonNullableFormBuilder);
  private readonly orgs = inject(OrgService);
  private readonly store = inject(AppStore);

  readonly done = output();

  protected readonly marks = [
    { role: 'Chief band manager', icon: 'star' },
    { role: 'Billing contact', icon: 'credit-card' },
  ];
  protected readonly fields = [
    { name: 'salutation', label: 'COMMON.title' },
    { name: 'first_name', label: 'setupPage.firstName' },
    { name: 'last_name', label: 'setupPage.lastName' },
    { name: 'email', label: 'COMMON.email' },
  ];

  /**
   * Without `params` the loader runs once. Reading `store.org` inside it isn't tracked, so a later
   * change of school needs an explicit reload.
   */
  protected readonly managers = resource({
    loader: () => answerOf(this.orgs.getManagers$(Number(this.store.org?.id))),
  });
  /**
   * The factory runs once per row, so the four groups share no controls. `role` has no entry in
   * `fields`, and starts as 'manager' in each row.
   */
  protected readonly emailInvites = Array.from({ length: 4 }, () =>
    this.builder.group({ salutation: '', first_name: '', last_name: '', email: '', role: 'manager' }),
  );
  /**
   * With no row filled in, the service still gets an empty list, and `done` follows its answer.
   */
  protected readonly next = action(async () => {
    await answerOf(this.orgs.inviteManagers(this.invitations()));
    this.done.emit();
  });

  /**
   * The email alone decides whether a row counts. With emails in the first and third rows, two
   * invitations result, in that order; a row with just a name is dropped.
   */
  protected invitations() {
    return this.emailInvites.map((row) => row.getRawValue()).filter(({ email }) => email);
  }
}
