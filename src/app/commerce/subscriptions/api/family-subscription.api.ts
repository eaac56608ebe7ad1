import { inject, isDevMode, Service } from '@angular/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { jsonWithoutSecrets } from '#app/core/net/clients/without-secrets';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { ProductId } from '#app/core/state/constants';

export interface SubscriptionCurrency {
  best_currency: string;
  exchange_rate: number;
  currency_precision: number;
}

export interface CountryVatEntry {
  id: number;
  countryCode: string;
  currency: string;
  /** Percent. */
  vat: number;
}

export interface FamilyPlan {
  id: number;
  name: string;
  description?: string;
  /** Pounds for one seat and a year, without tax. */
  fee_student: number | string;
  /** The same in the country's own currency, where the price there is fixed. */
  fee_student_local?: number | string | null;
}

export interface TutorSeatCosts {
  /** The service could not work out the costs. */
  error?: unknown;
  /** With tax, in the organisation's currency. */
  dailyCostPerSeat?: { postVat?: number; vatPercent: number; currency: string };
  currentSubscription?: { remainingDays?: number; currentTuteeCount: number; maxTuteesAllowed: number };
  billing?: Partial<Record<BillingField, string | null>>;
}

export type BillingField =
  'org_name' | 'first_line' | 'second_line' | 'town' | 'region' | 'postcode' | 'country' | 'phone_number';

export interface PlanDiscount {
  id?: number;
  percent?: number;
  /** Pounds. */
  amount?: number;
  errorCode?: 'invalid' | 'plan' | 'maxuses' | 'expired';
}

interface SubscribeAnswer {
  org_id?: number;
  error?: unknown;
  errors?: unknown;
}

interface ExtendAnswer {
  success?: boolean;
  errors?: unknown;
}

interface StripeSetup {
  test?: boolean;
  form: object;
  /** In the currency's minor units. */
  amount: number;
  currency: string;
  userId?: number | null;
  userEmail?: string;
  successEndpoint: string;
  countryCode?: string;
}

export type PlanType = 'family' | 'tutor';

const attempts = 3;
/** A development build pays with the provider's test cards. */
const testByDefault = () => isDevMode() || undefined;

/** The older plans of families and tutors. */
@Service()
export class FamilySubscriptionApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly logApi = inject(LogApi);

  /** The card provider's publishable key. */
  async key(countryCode: string | undefined, test: boolean | undefined = testByDefault()): Promise<string> {
    return (await answerOf(this.qlvoApi.dvPugsPost<{ key: string }>({ test, countryCode }, 'stripeKey'))).key;
  }

  setupStripe(setup: StripeSetup): Promise<{ clientSecret: string }> {
    return answerOf(this.qlvoApi.dvPugsPost<{ clientSecret: string }>(setup, 'stripeSetup'));
  }

  currencies(): Promise<SubscriptionCurrency[]> {
    return this.legacy('currencies');
  }

  /** By English name. */
  countries(): Promise<Record<string, CountryVatEntry>> {
    return this.legacy('countries');
  }

  /** Tries three times and never rejects: the last answer has `errors`, or there is none. */
  async subscribeFamily(
    form: object,
    test: boolean | undefined = testByDefault(),
    attempt = 1,
  ): Promise<SubscribeAnswer | undefined> {
    let answer: SubscribeAnswer | undefined;
    let failure: unknown;
    try {
      failure = answer = await this.legacy<SubscribeAnswer>('subscribeFamily', { ...form, test });
      if (!answer.error && !answer.errors) return answer;
    } catch (error) {
      failure = error;
    }
    this.logApi
      .recordNoUser('failedSubscription', 'subscribeFamily', jsonWithoutSecrets(failure))
      .subscribe({ error: () => undefined });
    return attempt < attempts ? this.subscribeFamily(form, test, attempt + 1) : answer;
  }

  extendFamily(orgId: number, form: object, test: boolean | undefined = testByDefault()): Promise<ExtendAnswer> {
    return this.legacy('extendFamily', { orgId, ...form, test });
  }

  discountCode(code: string, planId: number | string): Promise<PlanDiscount> {
    return this.legacy('discountCode', { code, planId });
  }

  tutorSeatCosts(orgId: number): Promise<TutorSeatCosts> {
    return answerOf(this.qlvoApi.dvPugsGet<TutorSeatCosts>('tuteeSeatCosts', { orgId, service: ProductId.Qlvo }));
  }

  plan(type: PlanType, countryCode?: string): Promise<FamilyPlan> {
    return this.legacy('plan', { service: 'qlvo', type, countryCode });
  }

  private legacy<T>(func: string, payload?: object): Promise<T> {
    return this.qlvoApi.call('Subscription', func, payload);
  }

  // No screen asks for what follows yet

  lastCurrency(orgId: number): Promise<unknown> {
    return this.legacy('lastCurrency', { orgId });
  }

  tutorPurchaseSeats(form: object, orgId: number, test = false): Promise<unknown> {
    return answerOf(this.qlvoApi.dvPugsPost({ ...form, orgId, service: ProductId.Qlvo, test }, 'tutorPurchaseSeats'));
  }
}
