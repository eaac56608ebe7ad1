import { Component, computed, DestroyRef, effect, inject, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import type { PlanType } from '#app/commerce/subscriptions/api/family-subscription.api';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import type { FamilyRegistrationForm } from './registration-form';
import { SubscriptionfamilyEmailexistsDialogComponent } from './subscriptionfamily-emailexists-dialog.component';

/** What may be wrong with a password, and the text for it. The buyer is told of the first that applies. */
const passwordFaults = [
  ['noNumber', 'passwordNeedsNumber'],
  ['noUppercase', 'passwordCapital'],
  ['minlength', 'passwordChars'],
  ['noMatch', 'passwordsNotMatch'],
] as const;

const nameFields = [
  { name: 'title', label: 'title', autofill: 'honorific-prefix', longest: 9 },
  { name: 'first_name', label: 'firstName', autofill: 'given-name', longest: 29 },
  { name: 'last_name', label: 'lastName', autofill: 'family-name', longest: 29 },
] as const;

/**
 * Asks for the name, e-mail address and password of the parent or tutor. The address must not belong to an account yet.
 */
@Component({
  selector: 'registration-family-details',
  imports: [MatButton, MatInputModule, ReactiveFormsModule, TranslatePipe],
  templateUrl: './registration-family-details.component.html',
  styles: `
    .match {
      color: color-mix(in srgb, var(--status-good) 60%, var(--on-surface));
    }
  `,
})
export class RegistrationFamilyDetailsComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);
  private readonly message = inject(MessageService);
  private readonly subscriptions = inject(SubscriptionService);

  readonly form = input.required<FamilyRegistrationForm>();
  readonly type = input<PlanType>('family');
  readonly done = output();

  protected readonly nameFields = nameFields;
  private readonly value = rawValueOf(this.form);
  /** The adult's fields. They count as changed with all that is typed, so that the template looks at them again. */
  protected readonly parent = computed(
    () => {
      this.value();
      return this.form().controls.Parent;
    },
    { equal: () => false },
  );
  /** Key of the text for the password's first fault; empty if it has none. */
  protected readonly passwordFault = computed(() => {
    const { passwords } = this.parent().controls;
    const errors = { ...passwords.errors, ...passwords.controls.password.errors };
    return passwordFaults.find(([error]) => error in errors)?.[1] ?? '';
  });

  protected readonly submit = action(async () => {
    const { email_address: email } = this.form().getRawValue().Parent;
    const taken = await this.subscriptions.checkEmailExists([email]);
    // Somebody who has left this step meanwhile must not be asked anything there.
    if (this.destroyRef.destroyed) return;
    if (taken) {
      this.dialog.open(SubscriptionfamilyEmailexistsDialogComponent, { data: taken });
      return;
    }
    const question = this.message.confirm({
      title: { key: 'registrationFamily.confirmEmailAddress' },
      message: { key: 'registrationFamily.pleaseConfirmThatYourEmailIsCorrect', params: { email } },
      action: { key: 'registrationFamily.emailAddressIsCorrect' },
    });
    if (await firstValueFrom(question.afterClosed())) this.done.emit();
  });

  constructor() {
    // When the address is corrected, the field that repeats it has to be checked again.
    effect((onCleanup) => {
      const { email_address, confirmEmail } = this.form().controls.Parent.controls;
      const changing = email_address.valueChanges.subscribe(() => confirmEmail.updateValueAndValidity());
      onCleanup(() => changing.unsubscribe());
    });
  }
}
