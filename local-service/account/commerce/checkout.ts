import { money } from '#app/commerce/subscriptions/model/money';
import { pay, type Payment, paymentOf } from '#local/commerce/payments';
import { type Call, type Calls, FileReply, open } from '#local/http/calls';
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

/** What the stand-ins of both providers call. */
export const checkout: Calls = {
  'GET checkout/:secret': open((call) => new FileReply(checkoutPage(addressed(call)), 'text/html; charset=utf-8')),
  'GET checkout/:secret/details': open((call) => {
    const { amount, currency, description } = addressed(call);
    return { description, total: money(amount, currency) };
  }),
  'POST checkout/:secret/pay': open((call) => {
    const payment = addressed(call);
    pay(payment);
    return { id: String(payment.id), reference: `Q-${payment.id}`, returnTo: payment.successUrl };
  }),
  'POST checkout/:secret/cancel': open((call) => {
    const payment = addressed(call);
    if (payment.status === 'paid') return { returnTo: payment.successUrl };
    payment.status = 'cancelled';
    return { returnTo: payment.cancelUrl };
  }),
};
