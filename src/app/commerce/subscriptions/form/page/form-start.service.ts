import { inject, Service } from '@angular/core';
import { orgProductInfo } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { asLocation, asExistingSchool } from '#app/commerce/subscriptions/model/form-rules';
import { orgIdOf } from '#app/commerce/subscriptions/model/subscription-form';
import { emptyForm, type FormSections } from './form-state';
import { StoredFormService } from './stored-form.service';

export interface FormStart {
  sections: FormSections;
  /** For the error card. */
  error?: string;
  /** The country of an organisation that can't be sold to. */
  refused?: string;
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

  /** @param orgId the organisation that the address names */
  async visitor(orgId?: number): Promise<FormStart> {
    const [stored] = await Promise.all([this.stored.loadFormFromStorage(), this.stored.forgetCheckout()]);
    if (!orgId) return { sections: stored ? await this.withFreshHoldings(stored) : emptyForm() };
    const isOfAnother = stored?.school && Number(stored.school.id) !== orgId;
    if (isOfAnother) await this.stored.clear();
    return this.initSchoolFromParams(orgId, (!isOfAnother && stored) || emptyForm());
  }

  async loggedInOrg(orgId: number): Promise<FormStart> {
    const [{ subscriptions, upgrades }, countries, record] = await Promise.all([
      this.api.subsAndUpgrades(orgId),
      this.api.countryList2(),
      this.api.orgDetailsCheckExisting({ id: orgId }),
      this.stored.clear(),
    ]);
    const { org } = this.store;
    if (org?.id !== orgId) return { sections: emptyForm() };
    const existingOrg = orgProductInfo(subscriptions, upgrades);
    this.store.org = { ...org, existingOrg, subscriptions, upgrades };

    const location = locationNamed(countries, record?.country);
    if (!location) return { sections: emptyForm(), error: noCountry };
    const school = { ...record, ...this.store.org, existingOrg: { ...existingOrg, id: orgId, orgId } };
    return { sections: { ...emptyForm(), location, school } };
  }

  /**
   * The order that has just been paid by card; none when this device has been at no checkout. It is shown once.
   * @param orgId the organisation that is signed in
   */
  async initCompletedForm(orgId?: number): Promise<FormStart | null> {
    const [hasCheckout, stored] = await Promise.all([this.stored.hasCheckout(), this.stored.loadFormFromStorage()]);
    if (!hasCheckout || !stored || (orgId && Number(stored.school?.id) !== orgId)) return null;
    await this.stored.clear();
    return { sections: { ...stored, submission: true } };
  }

  /** Prices follow from what a school holds, and it may have bought since: by this very form, its answer lost. */
  private async withFreshHoldings(sections: FormSections): Promise<FormSections> {
    const { school } = sections;
    const orgId = orgIdOf(school);
    if (!school || !orgId) return sections;
    return { ...sections, school: asExistingSchool(school, await this.api.existingOrgDetails(orgId)) };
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
