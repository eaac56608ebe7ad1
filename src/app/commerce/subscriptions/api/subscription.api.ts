import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DvApi } from '#app/core/net/clients/dv.api';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import { ProductId } from '#app/core/state/codes';
import type { Person, SubscriptionForm, SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';
import { type CatalogueReply, type CatalogueService, processItems } from './catalogue';
import { formatSubmission, type OrderSubmission, quickTrialOrder } from './order-submission';
import { asPurchaseCountry, type CountryPaymentSettings, type PurchaseCountry } from './purchase-country';
import type {
  DiscountCodeInfo,
  ExistingOrgDetails,
  OrgHoldings,
  ProductExtras,
  SubmitResult,
} from './purchase-records';

/** Sells to schools: countries, catalogue, discounts and orders. Calls reject when they fail, and show no message. */
@Service()
export class SubscriptionApi {
  private readonly nest = inject(NestService);
  private readonly dvApi = inject(DvApi);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  async countryList2(): Promise<PurchaseCountry[]> {
    return (await this.nest.get<CountryPaymentSettings[]>('purchase/countries')).map(asPurchaseCountry);
  }

  /** How the service sells at a place: within a country, taxes can differ. */
  countryDetail(name: string, town?: string, region?: string): Promise<Partial<PurchaseCountry>> {
    return this.account('country-detail', { n: name, t: town, r: region });
  }

  clientLocation(): Promise<{ country_code?: string }> {
    return this.account('client-location');
  }

  /** Words that mark an address as a private one if they stand right after its "@". */
  barredEmails(country: string): Promise<string[]> {
    return this.account('barredEmails', { country });
  }

  getProductExtras(
    countryCode: string | undefined,
    orgId?: number | null,
    urn?: string | number | null,
    purchaseType?: string | null,
  ): Promise<ProductExtras> {
    return this.nest.get('products/items/extras', { countryCode, orgId, urn, purchaseType });
  }

  /**
   * Finds the organisation that the school has in the service already; null if there is none. What its record has no
   * value for is missing.
   */
  async orgDetailsCheckExisting({ id, urn, name, postcode }: SubscriptionSchool): Promise<SubscriptionSchool | null> {
    const query = { id, urn, name, postcode };
    const record = await this.nest.get<SubscriptionSchool | null>('purchase/org/existing', query);
    return record && Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null));
  }

  /** @param type 1 for whoever buys for the organisation; 2 for its own people, who also see the schools of a trust */
  existingOrgDetails(orgId: number, type: 1 | 2 = 1): Promise<ExistingOrgDetails> {
    return this.nest.get(`purchase/org/${orgId}/subscription/existing`, { type });
  }

  /** The details for the organisation's own people. */
  existingOrgDetails2(orgId: number): Promise<ExistingOrgDetails> {
    return this.existingOrgDetails(orgId, 2);
  }

  subsAndUpgrades(orgId: number): Promise<OrgHoldings> {
    return this.qlvoApi.call('read', 'Subscription', 'subsAndUpgrades', { orgId });
  }

  /** The catalogue in the country's currency. The product that this build is made for comes first. */
  async items(
    country: string,
    discountCode: string | null = null,
    mcode: string | null = null,
    orgId: number | null = null,
  ): Promise<CatalogueService[]> {
    const reply = await this.account<CatalogueReply>('items', { country, discountCode, mcode, orgId });
    const { id: app, build } = this.store.appInfo;
    const catalogue = processItems(reply, (name) =>
      this.translate.instant(`subscriptionOverview.productDesc.${name}`, { app }),
    );
    return build.service === 'cogwick' ? catalogue.reverse() : catalogue;
  }

  /** The name by which screens ask for `items`. */
  products(...query: Parameters<SubscriptionApi['items']>): Promise<CatalogueService[]> {
    return this.items(...query);
  }

  discountCode(code: string): Promise<DiscountCodeInfo> {
    return this.account('discountCode', { code });
  }

  /** @param via code of the marketing campaign that brought the buyer */
  async submit(form: SubscriptionForm, via?: string | null): Promise<SubmitResult> {
    return this.order(form.school?.id, this.formatSubmission(form, via));
  }

  quickTrial(
    orgId: number | undefined,
    user: Partial<Person>,
    service: number,
    mcode: string | null = null,
  ): Promise<SubmitResult> {
    return this.order(orgId, quickTrialOrder(orgId, user, service === ProductId.Cogwick ? 'cogwick' : 'qlvo', mcode));
  }

  formatSubmission(form: SubscriptionForm, via?: string | null): OrderSubmission {
    return formatSubmission(form, via, this.store.user);
  }

  private order(orgId: number | undefined, body: object): Promise<SubmitResult> {
    if (this.dvApi.useOldApi()) return answerOf(this.qlvoApi.dvPugsPost<SubmitResult>('once', body, 'buy3'));
    return this.dvApi.call('once', 'POST', orgId ? 'org/update' : 'org/register', { body });
  }

  private account<T>(path: string, query?: Record<string, unknown>): Promise<T> {
    return answerOf(this.qlvoApi.dvPugsGet<T>(path, query));
  }

  // No screen asks for what follows yet

  countryList(): Promise<unknown> {
    return this.account('country-list');
  }

  buyCC(): Promise<unknown> {
    return answerOf(this.qlvoApi.dvPugsPost('once', {}, 'buyCC'));
  }
}
