import { inject, Service } from '@angular/core';
import { orgProductInfo } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import {
  isOfSameSchool,
  mailOf,
  mayBeOfOthers,
  SentOrdersService,
} from '#app/commerce/subscriptions/form/submit/sent-orders.service';
import { asLocation, asExistingSchool } from '#app/commerce/subscriptions/model/form-rules';
import { orgIdOf } from '#app/commerce/subscriptions/model/subscription-form';
import { emptyForm, type FormSections } from './form-state';
import { revived, StoredFormService } from './stored-form.service';

export interface FormStart {
  sections: FormSections;
  /** Key of the text for the error card. */
  error?: string;
  /** Name of the organisation's country if nothing is sold there. */
  refused?: string;
  /** E-mail address that gets the receipt of an order which may have been paid, but hasn't arrived at the service. */
  awaited?: string;
  /** E-mail address that gets the receipt, if something has arrived which a colleague may have ordered. */
  unsure?: string;
}

const noCountry = 'subscriptionRenew.countryNotFound';

function locationNamed(countries: PurchaseCountry[], name = ''): PurchaseCountry | undefined {
  const country = countries.find((entry) => entry.name.toLowerCase() === name.toLowerCase());
  return country && asLocation(country);
}

/** Finds out with what the form begins. Each method rejects if the service can't be asked. */
@Service()
export class FormStartService {
  private readonly api = inject(SubscriptionApi);
  private readonly store = inject(AppStore);
  private readonly stored = inject(StoredFormService);
  private readonly orders = inject(SentOrdersService);

  /**
   * @param kept answers that the visitor has given already
   * @param orgId id of the organisation that the address names
   */
  async visitor(kept: FormSections | null, orgId?: number): Promise<FormStart> {
    if (kept && (!orgId || Number(kept.school?.id) === orgId)) return { sections: await this.renewed(kept) };
    if (!orgId) return { sections: emptyForm() };
    if (kept?.school) await this.stored.clear();
    return this.initSchoolFromParams(orgId, kept?.school ? emptyForm() : (kept ?? emptyForm()));
  }

  async loggedInOrg(kept: FormSections | null, orgId: number): Promise<FormStart> {
    const [{ subscriptions, upgrades }, countries, record] = await Promise.all([
      this.api.subsAndUpgrades(orgId),
      this.api.countryList2(),
      this.api.orgDetailsCheckExisting({ id: orgId }),
    ]);
    const { org } = this.store;
    if (org?.id !== orgId) return { sections: emptyForm() };
    const existingOrg = orgProductInfo(subscriptions, upgrades);
    this.store.org = { ...org, existingOrg, subscriptions, upgrades };

    const location = locationNamed(countries, record?.country);
    if (!location) return { sections: emptyForm(), error: noCountry };
    const school = { ...record, ...this.store.org, existingOrg: { ...existingOrg, id: orgId, orgId } };
    const isOfThis = kept?.school?.id === orgId;
    // A form that a visitor has left on this device isn't for the user who is signed in now.
    await this.stored.clear();
    return { sections: { ...emptyForm(), ...(isOfThis && kept), location, school } };
  }

  /**
   * Finds the order that was placed last or is being paid for; null if nothing has been ordered on this device.
   * @param isPaid true if the card checkout has led here
   */
  async initCompletedForm(isPaid: boolean): Promise<FormStart | null> {
    const orders = await this.orders.list();
    const underWay = orders.filter(({ placed }) => !placed);
    const arrived = await Promise.all(underWay.map((order) => this.orders.arrives(order)));
    const placed = underWay.find((_, index) => arrived[index]) ?? orders.find((order) => order.placed);
    if (placed && !isPaid && mayBeOfOthers(placed)) return { sections: emptyForm(), unsure: mailOf(placed.form) };
    if (placed) {
      if (!placed.placed) await this.stored.clearIf((left) => isOfSameSchool(left, placed.form));
      await this.orders.keep({ ...placed, placed: true });
      return { sections: { ...revived(placed.form), submission: true } };
    }
    const unpaid = underWay.find(({ checkout }) => checkout);
    return unpaid ? { sections: emptyForm(), awaited: mailOf(unpaid.form) } : null;
  }

  /**
   * Whether an order has arrived whose buyer doesn't know it yet, because the answer was lost or the payment ended in
   * another tab.
   */
  async hasNews(): Promise<boolean> {
    const orders = await this.orders.list();
    const news = orders.map(async (order) => !order.placed && (await this.orders.hasArrived(order)));
    return (await Promise.all(news)).includes(true);
  }

  /** Loads what may have changed since the form was filled in: taxes, ways to pay and what the school has. */
  private async renewed(sections: FormSections): Promise<FormSections> {
    const { location, school } = sections;
    if (!location) return sections;
    const orgId = orgIdOf(school);
    const [countries, place, details] = await Promise.all([
      this.api.countryList2(),
      school?.completed ? this.api.countryDetail(location.name, school.town, school.region) : null,
      orgId ? this.api.existingOrgDetails(orgId) : null,
    ]);
    const country = countries.find(({ id }) => id === location.id);
    return {
      ...sections,
      location: country ? asLocation({ ...country, ...place }) : null,
      school: school && details ? asExistingSchool(school, details) : school,
    };
  }

  private async initSchoolFromParams(id: number, sections: FormSections): Promise<FormStart> {
    const record = await this.api.orgDetailsCheckExisting({ id });
    if (!record) return { sections };
    const [countries, details] = await Promise.all([this.api.countryList2(), this.api.existingOrgDetails(id)]);
    const location = locationNamed(countries, record.country);
    if (!location) return { sections, error: noCountry };
    if (details.allowedSubs === false) {
      return { sections: { ...sections, location, school: null }, refused: details.country };
    }
    return { sections: { ...sections, location, school: asExistingSchool(record, details) } };
  }
}
