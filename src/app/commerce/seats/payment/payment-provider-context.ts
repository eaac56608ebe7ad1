import type { BillingAddress, PaymentResponse } from '#app/commerce/seats/purchase/seat-purchase-records';

/** What the payment step hands to the provider's form. */
export interface PaymentProviderContext {
  paymentResponse: PaymentResponse;
  /** What is paid, as it is shown everywhere. */
  formattedTotal: string;
  countryCode: string;
  /** Of a new buyer. */
  customerName?: string;
  customerEmail?: string;
  billingAddress: Omit<BillingAddress, 'phoneNumber' | 'orgName'>;
}
