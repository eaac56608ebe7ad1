import { computed, inject, resource, type Signal } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import type { CatalogueService } from '#app/commerce/subscriptions/api/catalogue';
import type { DiscountCodeInfo, ProductExtras } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { withTimeout } from '#app/core/platform/with-timeout';

export interface Customer {
  country: string;
  countryCode: string;
  orgId?: number;
  urn?: string | number;
  initType?: string;
}

interface Codes {
  /**
   * The discount code. Null means that the buyer has removed it; while it is undefined, an automatic code may be used.
   */
  discountCode?: DiscountCodeInfo | null;
  mcode?: string | null;
}

/** A catalogue together with the codes for which its prices hold. */
export interface Offers extends Codes {
  catalogue: CatalogueService[];
}

/** The form often passes new records with the same content. Comparing the content avoids loading everything again. */
const byContent = { equal: (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b) };

const EXTRAS_LIMIT_MS = 10_000;

/** Loads what is on offer to a school, again whenever the school or a code changes. Call it in an injection context. */
export function productOffers(customerOf: () => Customer | undefined, codes: Signal<Codes>) {
  const api = inject(SubscriptionApi);
  const customer = computed(customerOf, byContent);

  /**
   * Automatic discounts and the offer until a given day. Nothing is offered before they are loaded, or a school might
   * pay too much.
   */
  const extras = resource({
    params: customer,
    loader: async ({ params: { countryCode, orgId, urn, initType } }) => {
      const inTime = <T>(answer: Promise<T>, failure: string) =>
        withTimeout(answer, 'the extras', EXTRAS_LIMIT_MS).catch((error: unknown) => {
          console.warn(failure, errorToText(error));
          throw error;
        });
      const answer: ProductExtras = await inTime(
        api.getProductExtras(countryCode, orgId, urn, initType),
        'Failed to load pro-rata data:',
      );
      const code = answer.autoDiscounts?.at(0);
      const auto = code ? await inTime(api.discountCode(code), 'Failed to apply auto discount:') : undefined;
      return { ...(initType !== 'trial' && answer), autoDiscount: auto?.id && !auto.error ? auto : undefined };
    },
  });
  const knownExtras = computed(() => (extras.hasValue() ? extras.value() : undefined));

  const request = computed(() => {
    const [who, known] = [customer(), knownExtras()];
    const { discountCode = known?.autoDiscount, mcode } = codes();
    return who && known && { ...who, discountCode, mcode: mcode || null };
  }, byContent);

  const offers = resource({
    params: request,
    loader: async ({ params: { country, orgId, initType, discountCode, mcode } }): Promise<Offers> => {
      const catalogue = await api.products(country, discountCode?.code, mcode, orgId);
      return {
        catalogue: initType && initType !== 'trial' ? withoutTrials(catalogue) : catalogue,
        discountCode,
        mcode,
      };
    },
  });

  return {
    customer,
    extras: knownExtras,
    offers,
    error: computed(() => extras.error() ?? offers.error()),
    retry: () => (extras.error() ? extras : offers).reload(),
  };
}

const withoutTrials = (catalogue: CatalogueService[]) =>
  catalogue.map((product) => ({ ...product, trial: { ...product.trial, enabled: false, hidden: true } }));
