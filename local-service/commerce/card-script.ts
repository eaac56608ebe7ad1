/**
 * The card provider's browser library: as much of `Stripe` as the two payment forms use. The fields are in a frame of
 * this service, so that the client never sees the card.
 */
export const cardScript = (origin: string): string => `(() => {
  const missing = (what) => {
    throw Object.assign(new Error('Please provide ' + what), { name: 'IntegrationError' });
  };

  class Element {
    #handlers = { change: new Set(), ready: new Set(), loaderror: new Set() };
    #frame = document.createElement('iframe');
    #answer;
    #isThere = false;
    #hear = ({ source, origin, data }) => {
      if (source !== this.#frame.contentWindow || origin !== '${origin}') return;
      if (data.height) this.#frame.style.height = data.height + 'px';
      if (data.answer) this.#answer?.(data.answer);
      if (data.event) this.#tell(data.event, data.details);
    };

    #tell(event, details) {
      this.#isThere ||= event === 'ready';
      this.#handlers[event]?.forEach((handler) => handler({ elementType: this.kind, ...details }));
    }

    constructor(kind, options = {}) {
      Object.assign(this, { kind, options });
    }
    on(event, handler) {
      this.#handlers[event]?.add(handler);
      return this;
    }
    off(event, handler) {
      this.#handlers[event]?.delete(handler);
      return this;
    }
    mount(place) {
      const target = typeof place === 'string' ? document.querySelector(place) : place;
      if (!target) missing('a place that is in the page');
      this.#frame.title = 'Secure card fields';
      this.#frame.src = '${origin}/content/card-fields?kind=' + this.kind;
      this.#frame.style.cssText = 'display: block; width: 100%; border: 0; height: 4rem';
      // The frame tells that it is ready before it has loaded. If it hasn't within a second, it never will.
      this.#frame.onload = () => setTimeout(() => this.#isThere || this.#tell('loaderror'), 1000);
      addEventListener('message', this.#hear);
      target.replaceChildren(this.#frame);
    }
    unmount() {
      removeEventListener('message', this.#hear);
      this.#frame.remove();
    }
    destroy() {
      this.unmount();
    }
    /** Makes the frame pay with the card that was typed into it. */
    pay(clientSecret, returnUrl) {
      if (!this.#frame.isConnected) missing('an element that is mounted');
      return new Promise((resolve) => {
        this.#answer = resolve;
        this.#frame.contentWindow.postMessage({ secret: clientSecret.split('_secret_')[1], returnUrl }, '${origin}');
      });
    }
  }

  window.Stripe = (key) => {
    if (!key) missing('a publishable key');
    return {
      elements({ clientSecret } = {}) {
        const made = [];
        return {
          clientSecret,
          made,
          create(kind, options) {
            if (kind === 'payment' && !clientSecret) missing('a client secret');
            made.push(new Element(kind, options));
            return made.at(-1);
          },
          getElement: (kind) => made.find((element) => element.kind === kind) ?? null,
        };
      },
      async confirmPayment({ elements, confirmParams = {}, redirect = 'always' }) {
        const element = elements.getElement('payment') ?? missing('a payment element');
        if (!confirmParams.return_url) missing('a return_url');
        const asked = element.options.fields?.billingDetails?.address ?? {};
        const given = confirmParams.payment_method_data?.billing_details?.address ?? {};
        for (const [field, name] of Object.entries({ country: 'country', postalCode: 'postal_code' })) {
          if (asked[field] === 'never' && given[name] == null) missing('the ' + name + ' that the form does not ask for');
        }
        const answer = await element.pay(elements.clientSecret, confirmParams.return_url);
        const next = answer.page ?? (!answer.error && redirect === 'always' && confirmParams.return_url);
        if (!next) return answer;
        location.assign(next);
        return new Promise(() => undefined);
      },
      async retrievePaymentIntent(clientSecret) {
        const reply = await fetch('${origin}/account/checkout/' + clientSecret.split('_secret_')[1] + '/intent');
        return reply.ok ? { paymentIntent: await reply.json() } : { error: { type: 'api_error' } };
      },
      confirmCardPayment: (clientSecret, { payment_method }) => payment_method.card.pay(clientSecret),
    };
  };
})();`;
