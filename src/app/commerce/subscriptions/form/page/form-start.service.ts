import { inject, Service } from '@angular/core';
import { orgProductInfo } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { mailOf, mayBeOfOthers, SentOrdersService } from '#app/commerce/subscriptions/form/submit/sent-orders.service';
import { asLocation, asExistingSchool } from '#app/commerce/subscriptions/model/form-rules';
import { orgIdOf } from '#app/commerce/subscriptions/model/subscription-form';
import { emptyForm, type FormSections } from './form-state';
import { revived, StoredFormService } from './stored-form.service';

export interface FormStart {
  sections: FormSections;
  /** For the error card. */
  error?: string;
  /** The country of an organisation that can't be sold to. */
  refused?: string;
  /** Where the receipt goes of an order that may have been paid, but hasn't arrived. */
  awaited?: string;
  /** The same where something has arrived, which may be a colleague's order. */
  unsure?: string;
}

const noCountry = 'Cannot find your country';

function locationNamed(countries: PurchaseCountry[], name = ''): PurchaseCountry | undefined {
  const country = countries.find((entry) => entry.name.toLowerCase() === name.toLowerCase());
  return country && asLocation(country);
}

/** The ways in which the form begins. Each rejects when the service can't be asked. */
@Service()
export class FormStartService {
  private readonly api = inject(SubscriptionApi);
  private readonly store = inject(AppStore);
  private readonly stored = inject(StoredFormService);
  private readonly orders = inject(SentOrdersService);

  /**
   * @param kept what has been filled in already
   * @param orgId the organisation that the address names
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
    // What a visitor has left is not theirs.
    await this.stored.clear();
    return { sections: { ...emptyForm(), ...(isOfThis && kept), location, school } };
  }

  /**
   * The order that was placed last, or is just being paid for; none when nothing has been ordered from here.
   * @param isPaid the card checkout has led here
   */
  async initCompletedForm(isPaid: boolean): Promise<FormStart | null> {
    const orders = await this.orders.list();
    const underWay = orders.filter(({ placed }) => !placed);
    const arrived = await Promise.all(underWay.map((order) => this.orders.arrives(order)));
    const placed = underWay.find((_, index) => arrived[index]) ?? orders.find((order) => order.placed);
    if (placed && !isPaid && mayBeOfOthers(placed)) return { sections: emptyForm(), unsure: mailOf(placed.form) };
    if (placed) {
      await this.orders.keep({ ...placed, placed: true });
      return { sections: { ...revived(placed.form), submission: true } };
    }
    const unpaid = underWay.find(({ checkout }) => checkout);
    return unpaid ? { sections: emptyForm(), awaited: mailOf(unpaid.form) } : null;
  }

  /** Its answer was lost, or its payment ended in another tab; whoever ordered has still to hear of it. */
  async hasNews(): Promise<boolean> {
    const orders = await this.orders.list();
    const news = orders.map(async (order) => !order.placed && (await this.orders.hasArrived(order)));
    return (await Promise.all(news)).includes(true);
  }

  /** Taxes, ways to pay and what a school has may have changed since the form was filled in. */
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
