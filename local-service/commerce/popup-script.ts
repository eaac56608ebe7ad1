/**
 * The browser library of the payment provider "fastspring", which countries without "stripe" pay through: its builder,
 * its data attributes and its callbacks. An embedded storefront fills its container as soon as it has an order, any
 * other opens a popup when it is told to. Errors have the provider's codes: 1000 for an order that can't
 * be opened any more, 1001 for one that can't be delivered, 2000 for a declined payment.
 */
export const popupScript = (origin: string): string => `(() => {
  const { dataset } = document.getElementById('fsc-api');
  const isEmbedded = dataset.storefront?.endsWith('/embedded');
  const call = (name, ...values) => window[dataset[name]]?.(...values);
  const container = () => document.getElementById('fsc-embedded-checkout-container');
  let payment;

  async function ask(step, method) {
    const reply = await fetch(payment + step, { method });
    if (!reply.ok) throw new Error((await reply.json()).message);
    return reply.json();
  }

  function show({ description, total }) {
    const form = document.createElement(isEmbedded ? 'div' : 'dialog');
    const add = (tag, text) => form.appendChild(Object.assign(document.createElement(tag), { textContent: text }));
    const end = (...callback) => {
      form.remove();
      call(...callback);
    };
    const fail = (...error) => (isEmbedded ? call('errorCallback', ...error) : end('errorCallback', ...error));
    const paid = (order) => {
      call('popupWebhookReceived', order);
      end('popupClosed', order);
    };
    const buttons = {
      Pay: () => ask('/pay', 'POST').then(paid, (e) => fail('1001', e.message)),
      Decline: () => fail('2000', 'The payment was declined.'),
      Close: () => end('popupClosed', null),
    };
    form.style.cssText = 'max-width: 26rem; padding: 1.5rem; border: 0; border-radius: 12px; background: #fff; color: #222';
    add(isEmbedded ? 'p' : 'h2', total);
    add('p', description);
    add('p', 'This form stands in for the payment provider. No money moves.');
    for (const [label, onclick] of Object.entries(buttons)) {
      Object.assign(add('button', label), { onclick, type: 'button' }).style.cssText =
        'font: inherit; margin: 0.25rem; padding: 0.6rem 1.2rem';
    }
    if (isEmbedded) return container()?.replaceChildren(form);
    form.ariaLabel = 'Payment popup';
    form.oncancel = buttons.Close;
    document.body.append(form);
    form.showModal();
  }

  function open() {
    if (!dataset.storefront || !dataset.accessKey || !payment) throw new Error('There is no order to pay.');
    ask('/details', 'GET').then(show, (e) => call('errorCallback', '1000', e.message));
  }

  window.fastspring = {
    builder: {
      reset: () => void (payment = undefined),
      language: () => undefined,
      secure(payload, key) {
        payment = payload && '${origin}/account/checkout/' + key;
        if (isEmbedded && payment) open();
      },
      checkout: open,
    },
  };
})();`;
