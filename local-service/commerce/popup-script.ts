/** The popup provider's storefront script: its builder, its data attributes and its two callbacks. */
export const popupScript = (origin: string): string => `(() => {
  const { dataset } = document.getElementById('fsc-api');
  const call = (name, ...values) => window[dataset[name]]?.(...values);
  let checkout;

  async function ask(step, method) {
    const reply = await fetch(checkout + step, { method });
    if (!reply.ok) throw new Error((await reply.json()).message);
    return reply.json();
  }

  function show({ description, total }) {
    const popup = document.createElement('dialog');
    const add = (tag, text) => popup.appendChild(Object.assign(document.createElement(tag), { textContent: text }));
    const end = (...callback) => {
      popup.remove();
      call(...callback);
    };
    const buttons = {
      Pay: () => ask('/pay', 'POST').then((order) => end('popupClosed', order), (e) => end('errorCallback', '1001', e.message)),
      Decline: () => end('errorCallback', '2000', 'The payment was declined.'),
      Close: () => end('popupClosed', null),
    };
    popup.ariaLabel = 'Payment popup';
    popup.style.cssText = 'max-width: 26rem; padding: 1.5rem; border: 0; border-radius: 12px; background: #fff; color: #222';
    add('h2', total);
    add('p', description);
    add('p', 'This popup stands in for the payment provider. No money moves.');
    for (const [label, onclick] of Object.entries(buttons)) {
      Object.assign(add('button', label), { onclick }).style.cssText = 'font: inherit; margin: 0.25rem; padding: 0.6rem 1.2rem';
    }
    popup.oncancel = buttons.Close;
    document.body.append(popup);
    popup.showModal();
  }

  window.fastspring = {
    builder: {
      reset: () => void (checkout = undefined),
      language: () => undefined,
      secure: (payload, key) => void (checkout = payload && '${origin}/account/checkout/' + key),
      checkout() {
        if (!dataset.storefront || !dataset.accessKey || !checkout) throw new Error('There is no order to pay.');
        ask('/details', 'GET').then(show, (e) => call('errorCallback', '1000', e.message));
      },
    },
  };
})();`;
