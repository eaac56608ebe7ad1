import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import type { PaymentMethodChoice } from '#app/commerce/subscriptions/model/subscription-form';

export type PaymentOffer = Pick<PurchaseCountry, 'ccAllowed' | 'invoiceAllowed' | 'ccProvider' | 'invoiceProvider'>;

export const noInvoiceDetails = { purchaseOrderNo: '', vendorNo: '', comment: '' };
export const noPaymentChoice: PaymentMethodChoice = { type: null, complete: false, invoice: noInvoiceDetails };

/**
 * Chooses a way to pay. An invoice without an order number isn't complete until the buyer goes on, so that they can
 * give one first.
 */
export function withMethod(
  choice: PaymentMethodChoice,
  type: 'card' | 'invoice',
  { ccProvider, invoiceProvider }: PaymentOffer,
): PaymentMethodChoice {
  return type === 'card'
    ? { ...choice, type, via: ccProvider?.id ?? 'stripe', complete: true }
    : { ...choice, type, via: invoiceProvider?.id ?? 'freeagent', complete: !!choice.invoice?.purchaseOrderNo };
}

/**
 * Fits the choice to the ways of paying in the country, and to the total. A country's only way is chosen even when
 * there is nothing to pay. If the choice fits already, the same record comes back.
 */
export function settled(choice: PaymentMethodChoice, total: number, offer: PaymentOffer): PaymentMethodChoice {
  if (!offer.ccAllowed && !offer.invoiceAllowed) return choice.type ? noPaymentChoice : choice;
  if (!offer.invoiceAllowed)
    return choice.type === 'card' && choice.complete ? choice : withMethod(choice, 'card', offer);
  if (!offer.ccAllowed) return choice.type === 'invoice' ? choice : withMethod(choice, 'invoice', offer);
  if ((total === 0) === (choice.type === 'free')) return choice;
  return { invoice: choice.invoice, type: total === 0 ? 'free' : null, complete: false };
}
