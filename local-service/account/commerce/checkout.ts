import { money } from '#app/commerce/subscriptions/model/money';
import { cancel, intentOf, pay, payByCard, type Payment, paymentOf } from '#local/commerce/payments';
import { type Call, type Calls, htmlReply, open, Refusal } from '#local/http/calls';
import { escaped, page } from '#local/world/mail';

const addressed = ({ world, params }: Call) => paymentOf(world, params['secret']);

/** The card provider's hosted page. A declined card leaves the buyer here, to try again or to give up. */
function checkoutPage({ secret, amount, currency, description }: Payment): string {
  return page(
    'Card checkout',
    `<main><p>${escaped(description)}</p><h2>${money(amount, currency)}</h2>
    <p>This page stands in for the card provider. No money moves.</p>
    <p><button id="pay">Pay</button> <button id="decline">Decline</button> <button id="cancel">Cancel</button></p>
    <p id="failure" role="alert"></p></main>
    <style>button { font: inherit; padding: 0.6rem 1.4rem } #failure { color: #b3261e }</style>
    <script>
      const tell = (text) => (document.getElementById('failure').textContent = text);
      document.getElementById('decline').onclick = () => tell('Your card was declined.');
      for (const step of ['pay', 'cancel']) {
        document.getElementById(step).onclick = async () => {
          const { returnTo, message } = await (await fetch('${secret}/' + step, { method: 'POST' })).json();
          if (returnTo) location.replace(returnTo);
          else tell(message ?? 'The payment failed.');
        };
      }
    </script>`,
  );
}

/** The states of a payment, in the card provider's words. */
const intentStates: Readonly<Record<Payment['status'], string>> = {
  open: 'requires_payment_method',
  processing: 'processing',
  paid: 'succeeded',
  cancelled: 'canceled',
};

/** The calls that the stand-ins of both payment providers make. */
export const checkout: Calls = {
  'GET checkout/:secret': open((call) => htmlReply(checkoutPage(addressed(call)))),
  'GET checkout/:secret/details': open((call) => {
    const { amount, currency, description } = addressed(call);
    return { description, total: money(amount, currency) };
  }),
  'GET checkout/:secret/intent': open((call) => {
    const payment = addressed(call);
    return { id: intentOf(payment).id, status: intentStates[payment.status] };
  }),
  'POST checkout/:secret/pay': open((call) => {
    const payment = addressed(call);
    pay(payment);
    return { id: String(payment.id), reference: `Q-${payment.id}`, returnTo: payment.successUrl };
  }),
  'POST checkout/:secret/cancel': open((call) => {
    const payment = addressed(call);
    // A buyer who doesn't answer the bank's question hasn't given up, and may pay with another card.
    if (payment.isBankQuestion && payment.status === 'open') payment.onUnpaid?.('declined');
    else cancel(payment);
    return { returnTo: payment.status === 'paid' ? payment.successUrl : payment.cancelUrl };
  }),
  /**
   * Pays with a card. Some cards need the hosted page, which then leads back to the address that the buyer's page gave.
   */
  'POST checkout/:secret/card': open((call: Call<{ number: string; returnUrl?: string }>) => {
    const { world, body, origin } = call;
    const payment = addressed(call);
    const status = payByCard(world, payment, body.number);
    const { id, clientSecret } = intentOf(payment);
    if (status !== 'hosted') return { id, status: status === 'paid' ? 'succeeded' : status };
    const { returnUrl } = body;
    if (!returnUrl) throw new Refusal(402, { error: 'authentication_required', message: 'Take another card.' });
    const back = (redirect_status: string) => {
      const address = new URL(returnUrl);
      const told = { payment_intent: id, payment_intent_client_secret: clientSecret, redirect_status };
      for (const entry of Object.entries(told)) address.searchParams.set(...entry);
      return address.href;
    };
    Object.assign(payment, { successUrl: back('succeeded'), cancelUrl: back('failed'), isBankQuestion: true });
    return { id, status: 'requires_action', page: `${origin}/account/checkout/${payment.secret}` };
  }),
};
