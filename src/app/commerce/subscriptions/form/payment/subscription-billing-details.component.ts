/*
 * Collects the billing contact and address, and hands every change to the parent as one flat
 * record. Two loads come first, the organisation's teachers and the barred e-mail words; once both
 * are there, the stored answers fill the form. From then on each edit emits a record without the
 * completed flag, and only the continue action emits one with it. The contact is either a teacher
 * from the list, whose details are copied from there, or somebody else, whose details come from
 * the person fields.
 */
import { Component, computed, effect, inject, input, output, resource, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { type Teacher, TeacherApi } from '#app/core/net/endpoints/school/teacher.api';
import { AppStore } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { AddressFieldsComponent, addressGroup } from '#app/commerce/subscriptions/form/address-fields.component';
import { barredEmailsOf } from '#app/commerce/subscriptions/form/people/barred-emails';
import {
  PersonFieldsComponent,
  personGroup,
  personOf,
  takeUp,
} from '#app/commerce/subscriptions/form/people/person-fields.component';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import {
  addressOf,
  type PaymentMethodChoice,
  type SubscriptionBilling,
  type SubscriptionSchool,
} from '#app/commerce/subscriptions/model/subscription-form';

/** Value of the entry "somebody else" in the list of contacts. */
const newContact = 0;

const finance = 'subscriptionBillingDetails.detailsOfFinancePerson';
/**
 * Translation keys by type of payment: the subtitle belongs to the step, the question to the
 * dialog that confirms a new contact's address.
 */
const wordings = {
  free: { subtitle: finance, question: finance },
  card: {
    subtitle: 'subscriptionBillingDetails.creditCardReceiptWillBeEmailed',
    question: 'subscriptionBillingDetails.receiptWillBeSentTo',
  },
  invoice: {
    subtitle: 'subscriptionBillingDetails.invoiceWillBeEmailed',
    question: 'subscriptionBillingDetails.invoiceWillBeSentTo',
  },
};

/**
 * Looks for the billing role by its id first, then for the named role, and settles for the first
 * teacher in the list. With an empty list it gives undefined, which fill turns into the entry for
 * somebody else.
 */
const usualContact = (teachers: Teacher[]): Teacher | undefined =>
  teachers.find(({ role_id }) => Number(role_id) === RoleId.Billing) ??
  teachers.find(({ roles }) => roles['Billing contact']) ??
  teachers[0];

/** Asks who gets the receipt or invoice, and at which address. */
@Component({
  selector: 'qlv-subscription-billing-details',
  imports: [
    AddressFieldsComponent,
    MatCheckbox,
    MatSelectModule,
    PersonFieldsComponent,
    ReactiveFormsModule,
    SubscriptionPartComponent,
    TranslatePipe,
  ],
  templateUrl: './subscription-billing-details.component.html',
})
export class SubscriptionBillingDetailsComponent {
  private readonly teacherApi = inject(TeacherApi);
  private readonly message = inject(MessageService);
  private readonly translate = inject(TranslateService);
  /**
   * Read once, when the component is created. Without an organisation the list of teachers is
   * empty and no request is made.
   */
  private readonly orgId = inject(AppStore).org?.id;

  readonly school = input.required<SubscriptionSchool>();
  /** Fills the fields when the step opens; later changes of this input are ignored. */
  readonly billing = input.required<SubscriptionBilling>();
  readonly paymentType = input<PaymentMethodChoice | null>(null);
  /** The step's answers after every change, whether they are complete or not. */
  readonly completed = output<SubscriptionBilling>();

  protected readonly newContact = newContact;
  /**
   * While no way to pay is chosen, the wording for invoices is used.
   */
  protected readonly wording = computed(() => wordings[this.paymentType()?.type ?? 'invoice']);
  /**
   * The signal itself is handed over, not its value, because a required input can't be read yet at
   * this point. This field must stay above the form, whose validators use it.
   */
  protected readonly barred = barredEmailsOf(this.school);
  protected readonly teachers = resource({
    loader: async () => (this.orgId ? this.teacherApi.listFromOrg(this.orgId) : []),
  });
  protected readonly form = new FormGroup({
    contact: new FormControl(newContact, { nonNullable: true }),
    person: personGroup(this.barred),
    address: addressGroup(),
    noAddress: new FormControl(true, { nonNullable: true }),
  });

  /**
   * A teacher from the list goes through at once; a contact without an id must have the e-mail
   * address confirmed, and refusing leaves the step open. The record is taken before the dialog
   * opens, so what is emitted is what was confirmed.
   */
  protected readonly continue = action(async () => {
    const billing = this.record();
    if (!billing.id) {
      const desc: string = this.translate.instant(this.wording().question);
      const question = this.message.confirmEmails({ emails: [billing.email ?? ''], desc });
      if (!(await firstValueFrom(question.afterClosed()))) return;
    }
    this.completed.emit({ ...billing, completed: true });
  });

  constructor() {
    effect(() => {
      // The barred words must be there before filling, since the validators run while the values
      // are set and don't run again when the list arrives later.
      if (!this.teachers.hasValue() || !this.barred.hasValue()) return;
      const teachers = this.teachers.value();
      // Untracked, so that a record which comes back through the billing input after an edit
      // doesn't refill the form under the user's hands.
      untracked(() => this.fill(this.billing(), teachers));
    });
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.completed.emit(this.record()));
  }

  /**
   * The person fields count only for somebody else, and the address fields only if the school's
   * address isn't used, so hidden or stale entries there can't block the step.
   */
  protected isValid(): boolean {
    const { contact, person, address, noAddress } = this.form.controls;
    return (contact.value !== newContact || person.valid) && (noAddress.value || address.valid);
  }

  protected retry(): void {
    // Reloads only what failed and keeps a list that has arrived.
    for (const loaded of [this.barred, this.teachers]) if (loaded.error()) loaded.reload();
  }

  /**
   * An empty record means a first visit and gets the usual contact; otherwise the stored id
   * decides, and an id that is null or no longer listed selects somebody else with the stored
   * details. For example, an empty record and a single teacher with id 7 give contact 7, blank
   * person fields and the school's address. Only an explicit false in noAddress brings back a
   * separate address.
   */
  private fill(billing: SubscriptionBilling, teachers: Teacher[]): void {
    const isEmpty = Object.keys(billing).length === 0;
    const contact = isEmpty ? usualContact(teachers) : teachers.find(({ id }) => id === billing.id);
    const noAddress = billing.noAddress !== false;
    const value = {
      contact: contact?.id ?? newContact,
      person: personOf(contact ? null : billing),
      address: addressOf(noAddress ? {} : billing),
      noAddress,
    };
    takeUp(this.form, value, !!billing.completed);
  }

  /**
   * Builds the flat record from the form. It leaves out the completed flag, so any edit after
   * completion withdraws it. The country is spread last and is thus the school's, whichever
   * address is used.
   */
  private record(): SubscriptionBilling {
    const { contact, person, address, noAddress } = this.form.getRawValue();
    const school = this.school();
    const teacher = this.teachers.value()?.find(({ id }) => id === contact);
    return {
      id: teacher?.id ?? null,
      ...(teacher ? personOf({ ...teacher, firstName: teacher.first_name, lastName: teacher.last_name }) : person),
      ...(noAddress ? addressOf(school) : address),
      country: school.country,
      noAddress,
    };
  }
}
