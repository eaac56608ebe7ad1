import { DOCUMENT, inject, Service } from '@angular/core';
import { BehaviorSubject, type Observable, Subject } from 'rxjs';
import { environment } from '#env';
import { loadScript } from '#app/core/platform/load-script';
import type { FastSpringCheckoutRequest } from '#app/commerce/subscriptions/api/purchase-records';

interface FastSpringError {
  code: string;
  message: string;
}

interface FastSpringOrder {
  id?: string;
  reference?: string;
}

type Storefront = Pick<FastSpringCheckoutRequest, 'storefront' | 'accessKey'>;

/** What the provider's script adds to the window, and the functions that it calls there. */
export interface FastSpringWindow {
  fastspring?: {
    builder?: {
      reset(): void;
      language(code: string): void;
      secure(payload: string, key: string): void;
      checkout(): void;
    };
  };
  handleFastSpringPopupClosed?(order?: FastSpringOrder | null): void;
  handleFastSpringError?(code: string | number, message: string): void;
}

const SCRIPT_ID = 'fsc-api';

const errorNames: Record<string, string | undefined> = {
  1000: 'SESSION_EXPIRED',
  1001: 'INVALID_PRODUCT',
  2000: 'PAYMENT_REJECTED',
  3000: 'COUNTRY_NOT_SUPPORTED',
};

const errorName = (code: string): string => (/^\d+$/.test(code) ? (errorNames[code] ?? `ERROR_${code}`) : code);

/** Opens the provider's payment popup. The provider's script is loaded with the first order that is paid this way. */
@Service()
export class FastspringService {
  private readonly document = inject(DOCUMENT);
  private readonly window = this.document.defaultView as unknown as FastSpringWindow;

  private readonly fastspringLoaded = new BehaviorSubject(false);
  private readonly orderComplete = new Subject<FastSpringOrder>();
  private readonly popupClosed = new Subject<void>();
  private readonly fastspringError = new Subject<FastSpringError>();
  private script?: { element: HTMLElement; loaded: Promise<void> };

  constructor() {
    this.window.handleFastSpringPopupClosed = (order) =>
      order ? this.orderComplete.next(order) : this.popupClosed.next();
    this.window.handleFastSpringError = (code, message) => {
      console.error('FastSpring error:', code, message);
      this.fastspringError.next({ code: errorName(String(code)), message });
    };
  }

  onOrderComplete(): Observable<FastSpringOrder> {
    return this.orderComplete;
  }

  /** Tells that the popup was closed without a purchase. */
  onPopupClosed(): Observable<void> {
    return this.popupClosed;
  }

  /** Tells of the provider's errors and of those with which this service's own calls reject. */
  onFastspringError(): Observable<FastSpringError> {
    return this.fastspringError;
  }

  async ensureLoaded({ storefront, accessKey }: Storefront): Promise<void> {
    if (!storefront || !accessKey) throw new Error('Missing FastSpring configuration');
    // The seat purchase loads the same script under the same id, with functions of its own: then it must be loaded
    // again.
    if (!this.script?.element.isConnected || this.script.element.dataset['storefront'] !== storefront) {
      this.script = this.load({ storefront, accessKey });
    }
    await this.script.loaded;
  }

  /** Opens the popup, and resolves once it is open. The streams above tell how the payment ends. */
  async initiatePayment(request: FastSpringCheckoutRequest): Promise<void> {
    await this.ensureLoaded(request);
    const builder = this.window.fastspring?.builder;
    if (!builder) throw this.failure('FASTSPRING_NOT_LOADED', 'FastSpring not loaded');
    builder.reset();
    const { securePayload, secureKey } = request.payload ?? {};
    try {
      if (securePayload && secureKey) builder.secure(securePayload, secureKey);
    } catch {
      throw this.failure('SECURE_PAYLOAD_ERROR', 'Failed to set secure payload');
    }
    try {
      builder.checkout();
    } catch {
      throw this.failure('CHECKOUT_LAUNCH_ERROR', 'Failed to launch FastSpring checkout');
    }
  }

  private load({ storefront, accessKey }: Storefront) {
    this.document.getElementById(SCRIPT_ID)?.remove();
    const loaded = loadScript(environment.fastSpringScriptUrl, {
      id: SCRIPT_ID,
      'data-storefront': storefront,
      'data-access-key': accessKey,
      'data-popup-closed': 'handleFastSpringPopupClosed',
      'data-error-callback': 'handleFastSpringError',
    }).then(
      () => {
        this.window.fastspring?.builder?.reset();
        this.window.fastspring?.builder?.language('en');
        this.fastspringLoaded.next(true);
      },
      () => {
        this.fastspringLoaded.next(false);
        throw this.failure('SCRIPT_LOAD_ERROR', 'Failed to load FastSpring script');
      },
    );
    return { element: this.document.getElementById(SCRIPT_ID)!, loaded };
  }

  private failure(code: string, message: string): Error {
    const error = Object.assign(new Error(message), { code });
    this.fastspringError.next(error);
    return error;
  }

  // No screen asks for what follows yet

  onFastspringLoaded(): Observable<boolean> {
    return this.fastspringLoaded;
  }
}
