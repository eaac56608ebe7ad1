import type { BillingAddress, PaymentResponse } from '#app/commerce/seats/purchase/seat-purchase-records';

/** What the payment step passes to the provider's form. */
export interface PaymentProviderContext {
  paymentResponse: PaymentResponse;
  /** The total, written as everywhere else in the purchase. */
  formattedTotal: string;
  countryCode: string;
  /** Name of a new buyer. */
  customerName?: string;
  customerEmail?: string;
  billingAddress: Omit<BillingAddress, 'phoneNumber' | 'orgName'>;
}
