import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import type { PaymentMethodChoice } from '#app/commerce/subscriptions/model/subscription-form';

export type PaymentOffer = Pick<PurchaseCountry, 'ccAllowed' | 'invoiceAllowed' | 'ccProvider' | 'invoiceProvider'>;

export const noInvoiceDetails = { purchaseOrderNo: '', vendorNo: '', comment: '' };
export const noPaymentChoice: PaymentMethodChoice = { type: null, complete: false, invoice: noInvoiceDetails };

/** An invoice without an order number waits for Continue, in case the school has one to give. */
export function withMethod(
  choice: PaymentMethodChoice,
  type: 'card' | 'invoice',
  { ccProvider, invoiceProvider }: PaymentOffer,
): PaymentMethodChoice {
  return type === 'card'
    ? { ...choice, type, via: ccProvider?.id ?? 'stripe', complete: true }
    : { ...choice, type, via: invoiceProvider?.id ?? 'freeagent', complete: !!choice.invoice?.purchaseOrderNo };
}

/** What the total and the country leave of a choice; the same record where it stands. */
export function settled(choice: PaymentMethodChoice, total: number, offer: PaymentOffer): PaymentMethodChoice {
  if (!offer.ccAllowed && !offer.invoiceAllowed) return choice.type ? noPaymentChoice : choice;
  if (!offer.invoiceAllowed)
    return choice.type === 'card' && choice.complete ? choice : withMethod(choice, 'card', offer);
  if (!offer.ccAllowed) return choice.type === 'invoice' ? choice : withMethod(choice, 'invoice', offer);
  if ((total === 0) === (choice.type === 'free')) return choice;
  return { invoice: choice.invoice, type: total === 0 ? 'free' : null, complete: false };
}
