import { inject, isDevMode, Service } from '@angular/core';
import { answerOf, hasLostAnswer } from '#app/core/net/clients/answer-of';
import type { Effect } from '#app/core/net/clients/effect';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { jsonWithoutSecrets } from '#app/core/net/clients/without-secrets';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { ProductId } from '#app/core/state/codes';

export interface SubscriptionCurrency {
  best_currency: string;
  exchange_rate: number;
  currency_precision: number;
}

export interface CountryVatEntry {
  id: number;
  countryCode: string;
  currency: string;
  /** Tax in per cent. */
  vat: number;
}

export interface FamilyPlan {
  id: number;
  name: string;
  description?: string;
  /** Pounds for one seat and a year, without tax. */
  fee_student: number | string;
  /** Price of one seat for a year in the country's own currency, if the country has a fixed price. */
  fee_student_local?: number | string | null;
}

export interface TutorSeatCosts {
  /** Set if the service could not work out the costs. */
  error?: unknown;
  /** Price of one seat for a day in the organisation's currency; `postVat` is with tax. */
  dailyCostPerSeat?: { postVat?: number; vatPercent: number; currency: string };
  currentSubscription?: { remainingDays?: number; currentTuteeCount: number; maxTuteesAllowed: number };
  billing?: Partial<Record<BillingField, string | null>>;
}

export type BillingField =
  'org_name' | 'first_line' | 'second_line' | 'town' | 'region' | 'postcode' | 'country' | 'phone_number';

export interface PlanDiscount {
  id?: number;
  percent?: number;
  /** Amount taken off, in pounds. */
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
  /** Amount in the smallest unit of the currency, such as pence. */
  amount: number;
  currency: string;
  userId?: number | null;
  userEmail?: string;
  successEndpoint: string;
  countryCode?: string;
}

export type PlanType = 'family' | 'tutor';

const attempts = 3;
/** Development builds pay with the provider's test cards. No screen passes another value for `test`. */
const testByDefault = () => isDevMode() || undefined;

/** Sells the older plans for families and tutors. */
@Service()
export class FamilySubscriptionApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly logApi = inject(LogApi);

  /** The publishable key of the card provider's account for a country. */
  async key(countryCode: string | undefined, test: boolean | undefined = testByDefault()): Promise<string> {
    return (await answerOf(this.qlvoApi.dvPugsPost<{ key: string }>('read', { test, countryCode }, 'stripeKey'))).key;
  }

  setupStripe(setup: StripeSetup): Promise<{ clientSecret: string }> {
    return answerOf(this.qlvoApi.dvPugsPost<{ clientSecret: string }>('once', setup, 'stripeSetup'));
  }

  /** Asks before a card is charged for somebody with an account. If the session is over, the user is told and led out. */
  isSessionOver(): Promise<boolean> {
    return this.qlvoApi.endIfOver();
  }

  currencies(): Promise<SubscriptionCurrency[]> {
    return this.legacy('read', 'currencies');
  }

  /** All countries by their English names. */
  countries(): Promise<Record<string, CountryVatEntry>> {
    return this.legacy('read', 'countries');
  }

  /**
   * Orders a plan. It tries three times, which founds one account at most, since the service takes a payment only once.
   * It never rejects: if it fails, the answer has `errors`.
   */
  async subscribeFamily(form: object, test: boolean | undefined = testByDefault()): Promise<SubscribeAnswer> {
    let answer: SubscribeAnswer | undefined;
    let isUnheard = false;
    for (let attempt = 0; attempt < attempts; attempt++) {
      answer = undefined;
      let failure: unknown;
      try {
        failure = answer = await this.legacy<SubscribeAnswer>('once', 'subscribeFamily', { ...form, test });
        if (!answer.error && !answer.errors) return answer;
      } catch (error) {
        failure = error;
        isUnheard ||= hasLostAnswer(error);
      }
      this.logApi
        .recordNoUser('failedSubscription', 'subscribeFamily', jsonWithoutSecrets(failure))
        .subscribe({ error: () => undefined });
      // This refusal may only say that an earlier try has founded the account.
      if (answer && isUnheard) break;
    }
    return { errors: {}, ...answer };
  }

  extendFamily(orgId: number, form: object, test: boolean | undefined = testByDefault()): Promise<ExtendAnswer> {
    return this.legacy('once', 'extendFamily', { orgId, ...form, test });
  }

  discountCode(code: string, planId: number | string): Promise<PlanDiscount> {
    return this.legacy('read', 'discountCode', { code, planId });
  }

  tutorSeatCosts(orgId: number): Promise<TutorSeatCosts> {
    return answerOf(this.qlvoApi.dvPugsGet<TutorSeatCosts>('tuteeSeatCosts', { orgId, service: ProductId.Qlvo }));
  }

  plan(type: PlanType, countryCode?: string): Promise<FamilyPlan> {
    return this.legacy('read', 'plan', { service: 'qlvo', type, countryCode });
  }

  private legacy<T>(effect: Effect, func: string, payload?: object): Promise<T> {
    return this.qlvoApi.call(effect, 'Subscription', func, payload);
  }

  // No screen asks for what follows yet

  lastCurrency(orgId: number): Promise<unknown> {
    return this.legacy('read', 'lastCurrency', { orgId });
  }

  tutorPurchaseSeats(form: object, orgId: number, test = false): Promise<unknown> {
    return answerOf(
      this.qlvoApi.dvPugsPost('once', { ...form, orgId, service: ProductId.Qlvo, test }, 'tutorPurchaseSeats'),
    );
  }
}
