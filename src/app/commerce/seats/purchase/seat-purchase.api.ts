/*
 * Loads what the purchase wizard sells and what it costs, for a sign-up, a renewal, another
 * product or more seats. The loads run inside `load`, which handles waiting and failures; those
 * for an existing organisation call `loadConfig` and then lay the organisation's own data over its
 * defaults. Results go into `SeatPurchaseState`, where later writes replace earlier ones, so the
 * order of the steps matters. Loads and prices pass their answers through `unlessReset`, so that
 * after a reset nothing behind such an await runs.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { PurchaseIntent, PurchaseOrgType, type ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { Latest } from './latest';
import { type PurchaseStage, PurchaseStages } from './purchase-stages';
import {
  type EmailCheckResult,
  EXCLUDED_COUNTRY_CODE,
  isRenewalEligible,
  type PricingRequest,
  type RenewalEligibility,
  type SeatAdditionPricing,
  type SeatAdditionPricingRequest,
  type SeatPricing,
  type SeatPurchaseConfig,
  type SeatPurchaseCountry,
} from './seat-purchase-records';
import { SeatPurchaseState } from './seat-purchase-state';

/** The most seats that an organisation can have. A larger one needs a school's subscription. */
const mostSeats = 50;
const homeCountryCode = 'GB';

/** Asks the service what is on sale, what it costs and who may renew, and writes the answers into the state. */
@Service()
export class SeatPurchaseApi {
  private readonly nest = inject(NestService);
  private readonly stages = inject(PurchaseStages);
  private readonly state = inject(SeatPurchaseState);
  private readonly translate = inject(TranslateService);

  private readonly prices = new Latest<SeatPricing>();
  private readonly additionPrices = new Latest<SeatAdditionPricing>();

  renewalEligibility(orgId: number, service: ServiceType): Promise<RenewalEligibility> {
    return this.nest.get(`seat-purchase/renewal-eligibility/${orgId}/${service}`);
  }

  checkEmail(email: string): Promise<EmailCheckResult> {
    // An address may contain a plus sign, which would be read as a space in a query if it weren't
    // encoded.
    return this.nest.get(`seat-purchase/check-email?email=${encodeURIComponent(email)}`);
  }

  /** Loads what is on sale, chooses the usual country and the fewest seats, and asks for their price. */
  loadConfig(orgType: PurchaseOrgType, service: ServiceType): Promise<void> {
    const stage = { name: 'load-config', extra: { orgType, service }, failure: 'seatPurchase.failures.configuration' };
    return this.load(stage, async () => {
      const path = `seat-purchase/config/${orgType}/${service}`;
      this.state.setConfig(await this.state.unlessReset(this.nest.get<SeatPurchaseConfig>(path)));
      this.state.setOrgType(orgType);
      // Read back from the state because `setConfig` has taken out the placeholder country, so
      // `countries[0]` can't be that one. `listed` looks in the same filtered list and therefore
      // needs the config to be set first.
      const config = this.state.config();
      const country = this.listed(config?.defaultCountryCode) ?? this.listed(homeCountryCode) ?? config?.countries[0];
      this.state.updateFormData({ country, seatCount: config?.product?.minSeats ?? 3 });
      // A price that fails makes the whole load fail, so its message ends up in `configError` as
      // well as in `pricingError`.
      await this.priceYear();
    });
  }

  async calculatePricing(): Promise<void> {
    // When seats are added, the form's `seatCount` is the number of extra seats, not the
    // organisation's total.
    if (this.state.seatAdditionMode()) await this.recalculateSeatAdditionPricing(this.state.formData().seatCount);
    else await this.priceYear();
  }

  private async priceYear(): Promise<void> {
    const { seatCount, country, discountCode } = this.state.formData();
    const config = this.state.config();
    // Without a country or a product there is nothing to price: no request is made, and the price
    // in the state stays as it was.
    if (!country || !config?.product) return;
    const { orgType, service } = config;
    const request: PricingRequest = { countryCode: country.code, seatCount, orgType, service, discountCode };
    const stage = {
      name: 'calculate-pricing',
      extra: { seatCount, countryCode: country.code },
      tell: this.state.setPricingError,
      failure: 'seatPurchase.steps.seats.priceFailed',
    };
    this.state.setPricingError(null);
    await this.stages.run(stage, async () => {
      this.state.setPricing(await this.priced(this.prices, this.nest.post('read', 'seat-purchase/pricing', request)));
    });
  }

  loadRenewalConfig(orgId: number, userId: number, service: ServiceType): Promise<RenewalEligibility> {
    const stage = {
      name: 'load-renewal-config',
      extra: { orgId, service },
      failure: 'seatPurchase.failures.renewalCheck',
    };
    return this.load(stage, async () => {
      const eligibility = await this.state.unlessReset(this.renewalEligibility(orgId, service));
      this.state.setRenewalInfo(eligibility);
      // Set even if the renewal is refused, because `devOverrideRenewalEligibility` goes on from
      // this context and from the renewal info.
      this.state.setExistingOrgContext(orgId, userId);
      // A refusal isn't thrown: the promise resolves with the record, nothing is reported, and
      // only `configError` shows it.
      if (isRenewalEligible(eligibility)) await this.renew(eligibility, service);
      else this.state.setConfigError(`Not eligible for renewal: ${eligibility.reason}`);
      return eligibility;
    });
  }

  /** Lets staff go on with a renewal that the service doesn't allow. */
  async devOverrideRenewalEligibility(service: ServiceType): Promise<void> {
    const eligibility = this.state.renewalInfo();
    if (!eligibility) throw new Error('No renewal info available to override');
    const stage = {
      name: 'dev-override-renewal-eligibility',
      extra: { service },
      failure: 'seatPurchase.failures.renewal',
    };
    await this.load(stage, () => this.renew(eligibility, service));
  }

  loadAddProductConfig(orgId: number, userId: number, service: ServiceType): Promise<void> {
    const stage = {
      name: 'load-add-product-config',
      extra: { orgId, service },
      failure: 'seatPurchase.failures.product',
    };
    return this.load(stage, async () => {
      const record = await this.state.unlessReset(this.renewalEligibility(orgId, service));
      this.state.setExistingOrgContext(orgId, userId);
      this.state.setIntent(PurchaseIntent.ADD_PRODUCT);
      await this.loadConfig(orgTypeOf(record), service);
      this.seed(record);
      // `loadConfig` has priced the default country, but `seed` may have put the organisation's
      // own in its place, so the price is asked for again.
      await this.calculatePricing();
    });
  }

  /** @returns the price of one more seat */
  loadSeatAdditionConfig(orgId: number, userId: number, service: ServiceType): Promise<SeatAdditionPricing> {
    const stage = {
      name: 'load-seat-addition-config',
      extra: { orgId, service },
      failure: 'seatPurchase.failures.seatPrice',
    };
    return this.load(stage, async () => {
      // Asked for first, so that a failed quote stops the load before anything of the order is
      // written.
      const quote = await this.state.unlessReset(this.quote({ orgId, service, additionalSeats: 1 }));
      this.state.setExistingOrgContext(orgId, userId);
      const record = await this.state.unlessReset(this.renewalEligibility(orgId, service));
      this.state.setRenewalInfo(record);
      await this.loadConfig(orgTypeOf(record), service);
      this.state.setIntent(PurchaseIntent.ADD_SEATS);
      // This and the steps below must follow `loadConfig`, which writes the config, the fewest
      // seats and a price for a whole year. Each of these is replaced here by the value for an
      // addition.
      this.state.setSeatAdditionPricing(quote);
      const config = this.state.config();
      if (config?.product) {
        // With 12 seats at present, up to 38 can be added. With 50 or more the limit stays at 1,
        // so it never falls below `minSeats`.
        const maxSeats = Math.max(1, mostSeats - quote.currentSeatCount);
        this.state.setConfig({ ...config, product: { ...config.product, minSeats: 1, maxSeats } });
      }
      this.seed(record, { seatCount: 1 });
      this.state.setPricing(this.mapSeatAdditionToPricing(quote));
      return quote;
    });
  }

  async recalculateSeatAdditionPricing(additionalSeats: number): Promise<SeatAdditionPricing> {
    const orgId = this.state.renewalOrgId();
    const service = this.state.config()?.service;
    if (!orgId || !service) throw new Error('Missing seat addition context');
    const quote = await this.priced(this.additionPrices, this.quote({ orgId, service, additionalSeats }));
    this.state.setSeatAdditionPricing(quote);
    this.state.setPricing(this.mapSeatAdditionToPricing(quote));
    // The payment request sends the form's seat count together with the quote's total, so both
    // must come from the same answer.
    this.state.updateFormData({ seatCount: quote.additionalSeats });
    return quote;
  }

  mapSeatAdditionToPricing(quote: SeatAdditionPricing): SeatPricing {
    // The rest, such as the total, the currency and the provider, carries over unchanged. A quote
    // for 2 seats at 10 each with a rate of 0.2 becomes `seatCount` 2, `unitPrice` 10 and
    // `taxRate` 0.2.
    const { unitPricePreVat, additionalSeats, vatRate, currentSeatCount: _, remainingDays: _days, ...price } = quote;
    return { ...price, unitPrice: unitPricePreVat, seatCount: additionalSeats, taxRate: vatRate };
  }

  private async renew(record: RenewalEligibility, service: ServiceType): Promise<void> {
    this.state.setIntent(PurchaseIntent.RENEWAL);
    await this.loadConfig(orgTypeOf(record), service);
    const { seatCount } = record;
    // A missing count or 0 is left out, which keeps the product's minimum that `loadConfig` has
    // chosen.
    this.seed(record, seatCount ? { seatCount } : {});
    await this.calculatePricing();
  }

  /**
   * Fills the order from the organisation's record. It buys in its own country, so it fails if nothing is sold there.
   */
  private seed({ billingAddress, orgName, countryCode }: RenewalEligibility, seats: { seatCount?: number } = {}): void {
    const country = this.listed(countryCode);
    // A record without a country, or with the placeholder, keeps the country from `loadConfig`.
    // Any other code must be in the list and open for sale.
    if (countryCode && countryCode !== EXCLUDED_COUNTRY_CODE && !country?.purchaseAllowed) {
      const name = country?.name ?? billingAddress?.country;
      const shown = name ? this.translate.instant(`country.${name}`) : countryCode;
      // Translated here because `PurchaseStages.run` shows the message of an `Error` as it is.
      throw new Error(this.translate.instant('seatPurchase.steps.country.unavailableDescription', { country: shown }));
    }
    // `billingAddress` and `orgName` are written even when undefined and so clear earlier values,
    // while a missing country or seat count leaves the form's value alone.
    this.state.updateFormData({ billingAddress, orgName, ...(country && { country }), ...seats });
  }

  private listed(code?: string): SeatPurchaseCountry | undefined {
    return this.state.countries().find((country) => country.code === code);
  }

  private quote(request: SeatAdditionPricingRequest): Promise<SeatAdditionPricing> {
    return this.nest.post('read', 'seat-purchase/seat-addition/pricing', request);
  }

  private async priced<T>(prices: Latest<T>, request: Promise<T>): Promise<T> {
    this.state.setPricingLoading(true);
    try {
      // After a reset this never settles and the `finally` doesn't run, so an abandoned request
      // can't switch off the waiting of a newer purchase. `reset` clears the flag itself.
      return await this.state.unlessReset(prices.of(request));
    } finally {
      this.state.setPricingLoading(false);
    }
  }

  /**
   * Shows the waiting and the failure of a load. Loads can be nested: then the outermost decides when the waiting ends.
   */
  private async load<T>(stage: Omit<PurchaseStage, 'tell'>, work: () => Promise<T>): Promise<T> {
    // If `loadSeatAdditionConfig` calls `loadConfig`, the inner call finds true here and puts true
    // back at its end; only the outer one, which found false, ends the waiting.
    const isPart = this.state.configLoading();
    if (!isPart) this.state.loadedAt = Date.now();
    this.state.setConfigLoading(true);
    this.state.setConfigError(null);
    try {
      // A failure in a nested load passes through here once per level. The outermost writes last,
      // so its `failure` key is the one shown if what was thrown isn't an `Error`.
      return await this.stages.run({ ...stage, tell: this.state.setConfigError }, work);
    } finally {
      this.state.setConfigLoading(isPart);
    }
  }
}

/**
 * A record that names no kind of organisation is treated as a family's, since the path of the
 * config request needs one.
 */
const orgTypeOf = ({ orgType }: RenewalEligibility): PurchaseOrgType => orgType ?? PurchaseOrgType.FAMILY;
