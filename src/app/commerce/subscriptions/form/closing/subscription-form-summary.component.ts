/*
 * Turns the form's answers into plain tables of label and value. One computed list feeds the whole
 * template: the school first, then the billing contact, then one table for each lead teacher.
 * Labels stay translation keys until the template's pipe resolves them, whereas titles are
 * translated while the list is built, as some of them take a product name.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { nameInEdition } from '#app/commerce/subscriptions/model/name-in-edition';
import type { Person, PostalAddress, SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';

/** Key of the label, and the value. */
type Row = [string, string | undefined];

/**
 * Empty parts are dropped before joining, so no stray blanks appear: no salutation, 'Ann' and
 * 'Lee' give 'Ann Lee'. If all three are missing, the name is '' and its row remains.
 */
const personRows = ({ salutation, firstName, lastName, email }: Partial<Person>): Row[] => [
  ['COMMON.name', [salutation, firstName, lastName].filter(Boolean).join(' ')],
  ['COMMON.email', email],
];

/**
 * Serves the school and the billing contact alike. Fields without a value keep their row with an
 * empty cell, which lets the buyer notice what was left out.
 */
const addressRows = (address: PostalAddress): Row[] => [
  ['subscriptionRenew.addressLine1', address.address1],
  ['subscriptionRenew.addressLine2', address.address2],
  ['subscriptionRenew.town', address.town],
  ['subscriptionRenew.regionOrState', address.region],
  ['subscriptionRenew.country', address.country],
  ['subscriptionRenew.postcodeOrZipcode', address.postcode],
  ['subscriptionRenew.phoneNumber', address.phone_number],
];

/** Shows the school, the billing contact and the lead teachers for a last check. */
@Component({
  selector: 'qlv-subscription-form-summary',
  imports: [TranslatePipe],
  template: `
    @for (table of tables(); track $index) {
      <table>
        <caption>
          {{
            table.title
          }}
        </caption>
        @for (row of table.rows; track $index) {
          <tr>
            <th scope="row">{{ row[0] | translate }}</th>
            <td>{{ row[1] }}</td>
          </tr>
        }
      </table>
    }
  `,
  styles: `
    table {
      inline-size: 100%;
      border-collapse: collapse;
      table-layout: fixed;
    }
    caption {
      padding-block-end: var(--space-1);
      border-block-end: 1px solid var(--line-strong);
      font-weight: 700;
      text-align: var(--line-start);
    }
    th,
    td {
      padding: var(--space-1) 0 0;
      vertical-align: top;
    }
    th {
      inline-size: 42%;
      color: var(--text-dim);
      font-weight: 400;
      text-align: var(--line-start);
    }
  `,
  host: { class: 'stack' },
})
export class SubscriptionFormSummaryComponent {
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  readonly form = input.required<Pick<SubscriptionForm, 'school' | 'billing' | 'teachers'>>();
  readonly trialOnly = input(false);

  /**
   * Builds the list anew when the form or `trialOnly` changes. `instant` doesn't wait for
   * translations: if they aren't loaded yet, it gives back the key, which would then stand as the
   * title.
   */
  protected readonly tables = computed(() => {
    const { school, billing, teachers } = this.form();
    const tables: { title: string; rows: Row[] }[] = [];
    if (school) {
      const rows: Row[] = [['COMMON.name', school.name], ...addressRows(school)];
      tables.push({ title: this.translate.instant('subscriptionSummary.schoolDetails'), rows });
    }
    // The e-mail address stands for the whole billing section: without it, the table is left out
    // even if other billing fields are filled. A trial leaves it out in any case.
    if (billing.email && !this.trialOnly()) {
      const rows = [...personRows(billing), ...addressRows(billing)];
      tables.push({ title: this.translate.instant('subscriptionBillingDetails.billingDetails'), rows });
    }
    for (const teacher of teachers) {
      const product = nameInEdition(this.store.isMerrowin, teacher.productName);
      // A single teacher gets the general title. With two or more, each title is given the
      // product, as the tables would otherwise be hard to tell apart: three teachers make three
      // tables under `teacherOf`.
      const title = this.translate.instant(
        teachers.length === 1 ? 'subscriptionTeacherDetails.mainTeacherDetails' : 'subscriptionSummary.teacherOf',
        { product },
      );
      tables.push({ title, rows: personRows(teacher) });
    }
    return tables;
  });
}
