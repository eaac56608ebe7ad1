/*
 * Asks for one person's details and lets the step complete only after the address has passed two
 * hurdles. When the barred words have loaded, the stored answers fill the form; after that every
 * edit is emitted without the mark of completion, which brings back the continue button.
 * Continuing first asks the service whether the address is taken, then has the user confirm it,
 * and only then emits the answers as complete.
 */
import { Component, DestroyRef, effect, inject, input, output, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import {
  type NewUserRecord,
  orgIdOf,
  type SubscriptionSchool,
} from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { barredEmailsOf } from './barred-emails';
import { PersonFieldsComponent, personGroup, personOf, takeUp } from './person-fields.component';
import { SubscriptionEmailexistsDialogComponent } from './subscription-emailexists-dialog.component';

/** Asks who wants the trial, if the service knows the school already. */
@Component({
  selector: 'qlv-subscription-new-teacher',
  imports: [PersonFieldsComponent, SubscriptionPartComponent, TranslatePipe],
  template: `
    <qlv-subscription-part
      [title]="'subscriptionRenew.yourDetails' | translate"
      [loading]="barred.isLoading()"
      [error]="barred.error()"
      [continueEnabled]="form.valid"
      [continueLoading]="continue.busy()"
      [hideContinue]="!!newUser().complete"
      (continue)="continue()"
      (retry)="barred.reload()"
    >
      <qlv-person-fields card1 [group]="form" />
    </qlv-subscription-part>
  `,
})
export class SubscriptionNewTeacherComponent {
  private readonly subscriptions = inject(SubscriptionService);
  private readonly message = inject(MessageService);
  private readonly dialog = inject(DialogService);
  private readonly life = inject(DestroyRef);

  readonly school = input.required<SubscriptionSchool>();
  /** Fills the fields when the step opens; later changes of this input are ignored. */
  readonly newUser = input.required<NewUserRecord>();
  /** The step's answers after every change, whether they are complete or not. */
  readonly completed = output<NewUserRecord>();

  /**
   * Must be declared before the form, whose e-mail validator reads it.
   */
  protected readonly barred = barredEmailsOf(this.school);
  protected readonly form = personGroup(this.barred);

  /**
   * The answers are taken once at the start, and the same record is checked, confirmed and
   * emitted. A taken address ends in a dialog, and a refused confirmation ends silently; both
   * leave the step incomplete.
   */
  protected readonly continue = action(async () => {
    const typed = this.form.value;
    const emails = [this.form.controls.email.value];
    const taken = await this.subscriptions.checkEmailExists(emails, orgIdOf(this.school()));
    // The step may have closed or the user may have typed on during the request. A form group
    // builds a new value object on every change, so comparing identity is enough to notice an
    // edit, and the outdated answer is dropped.
    if (this.life.destroyed || typed !== this.form.value) return;
    // What the service returns for a taken address goes to the dialog as the address to show.
    if (taken) this.dialog.open(SubscriptionEmailexistsDialogComponent, { data: taken });
    else if (await firstValueFrom(this.message.confirmEmails({ emails }).afterClosed())) {
      this.completed.emit({ ...typed, complete: true });
    }
  });

  constructor() {
    effect(() => {
      if (!this.barred.hasValue()) return;
      // Read untracked, as each edit is emitted and may come back through this input; tracking it
      // would fill the form again while the user types.
      const newUser = untracked(this.newUser);
      takeUp(this.form, personOf(newUser), !!newUser.complete);
    });
    // Emits the bare form value. As it has no complete flag, changing a finished step opens it
    // again.
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe((typed) => this.completed.emit(typed));
  }
}
