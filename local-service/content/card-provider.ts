import { cardScript } from '#local/commerce/card-script';
import { type Calls, FileReply, htmlReply, open } from '#local/http/calls';

/**
 * Fields for a card's number, expiry date and code. They alone know what is typed, while the page around them hears
 * only whether it is complete and valid.
 */
const cardFields = (kind: string | undefined) => `<!doctype html><html lang="en"><meta charset="utf-8">
  <title>Card fields</title><style>
    body { font: 1rem/1.4 system-ui; margin: 0; padding: 4px; color: #222 }
    form { display: flex; flex-wrap: wrap; gap: 0.75rem }
    label { flex: 1 1 7rem }
    label:first-of-type { flex: 3 1 ${kind === 'card' ? '14rem' : '100%'} }
    input { font: inherit; box-sizing: border-box; width: 100%; padding: 0.6rem; border: 1px solid #777; border-radius: 5px }
  </style><main aria-label="Card"><form>
    <label>Card number <input name="number" inputmode="numeric" autocomplete="cc-number" maxlength="19"></label>
    <label>Expiry date <input name="expiry" inputmode="numeric" autocomplete="cc-exp" placeholder="MM/YY" maxlength="5"></label>
    <label>Security code <input name="code" inputmode="numeric" autocomplete="cc-csc" maxlength="4"></label>
  </form></main><script>
    const { number, expiry, code } = document.forms[0].elements;
    const page = document.referrer ? new URL(document.referrer).origin : location.origin;
    const tell = (message) => parent.postMessage({ height: document.documentElement.offsetHeight, ...message }, page);

    function fault() {
      const [month, year] = expiry.value.split('/').map(Number);
      if (number.value && !/^[0-9 ]*$/.test(number.value)) return 'Your card number is invalid.';
      if (expiry.value.length < 5) return undefined;
      if (!(month >= 1 && month <= 12)) return 'Your card\\u2019s expiration date is invalid.';
      return new Date(2000 + year, month) < new Date() ? 'Your card\\u2019s expiration date is in the past.' : undefined;
    }
    document.forms[0].oninput = () => {
      const digits = number.value.replaceAll(' ', '').length;
      const error = fault();
      const complete = !error && digits === 16 && expiry.value.length === 5 && code.value.length >= 3;
      tell({ event: 'change', details: { complete, empty: !digits, error: error && { message: error } } });
    };
    document.forms[0].onsubmit = (event) => event.preventDefault();

    addEventListener('message', async ({ origin, data: { secret, returnUrl } }) => {
      if (origin !== page || !secret) return;
      const body = JSON.stringify({ number: number.value, returnUrl });
      try {
        const reply = await fetch('/account/checkout/' + secret + '/card', { method: 'POST', body });
        const { page, message, error, ...paymentIntent } = await reply.json();
        if (reply.ok) tell({ answer: page ? { page } : { paymentIntent } });
        else tell({ answer: { error: { type: 'card_error', code: error, message } } });
      } catch {
        tell({ answer: { error: { type: 'api_connection_error', message: 'The payment could not be reached.' } } });
      }
    });
    addEventListener('resize', () => tell({}));
    tell({ event: 'ready' });
  </script></html>`;

export const cardProvider: Calls = {
  'GET card-provider.js': open(({ origin }) => new FileReply(cardScript(origin), 'text/javascript')),
  'GET card-fields': open(({ query }) => htmlReply(cardFields(query['kind']))),
};
