import { afterNextRender, Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { loadScript } from '#app/core/platform/load-script';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import type { PaymentProviderContext } from './payment-provider-context';

interface FastSpring {
  builder: { reset(): void; secure(payload: string, key: string): void };
}

/** The functions that the provider's script calls. The page offers them under the names given here. */
const callbacks = {
  popupClosed: 'fsPopupClosed_seatPurchase',
  webhookReceived: 'fsWebhookReceived_seatPurchase',
  error: 'fsError_seatPurchase',
};

/** Id of the script's element, by which the script finds its settings. The schools' payment popup uses the same id. */
const SCRIPT_ID = 'fsc-api';

const SESSION_EXPIRED = 1000;

const FASTSPRING_ERROR_KEYS: Readonly<Record<string, string>> = {
  [SESSION_EXPIRED]: 'errorSessionExpired',
  1001: 'errorProductConfig',
  2000: 'errorPaymentDeclined',
  3000: 'errorCountryNotSupported',
};

const LOOK_EVERY_MS = 100;

/** Shows the provider's own checkout inside this page. */
@Component({
  selector: 'qlv-fastspring-payment',
  imports: [LoadingComponent, TranslatePipe],
  template: `
    @if (sdkLoading()) {
      <qlv-loading [sm]="true" role="status">{{ 'seatPurchase.steps.payment.loadingForm' | translate }}</qlv-loading>
    }
    @if (error()) {
      <p class="text-danger" role="alert">{{ error() }}</p>
    }
    <div
      #checkout
      id="fsc-embedded-checkout-container"
      role="region"
      [attr.aria-label]="'seatPurchase.steps.payment.checkout' | translate"
      [hidden]="sdkLoading()"
      [inert]="purchase.pricingLoading()"
      (focusin)="purchase.noteInCheckout(true)"
      (focusout)="purchase.noteInCheckout(false)"
      (window:blur)="onWindowLeft(checkout)"
      (window:focus)="purchase.noteInCheckout(false)"
    ></div>
  `,
  host: { class: 'stack' },
})
export class FastspringPaymentComponent {
  private readonly translate = inject(TranslateService);
  private readonly life = inject(DestroyRef);
  private readonly page = window as unknown as Record<string, unknown>;
  protected readonly purchase = inject(SeatPurchaseService);

  readonly context = input.required<PaymentProviderContext>();
  /** Says that the order is paid. */
  readonly complete = output<void>();
  /** Says that the checkout can't be used, with the text for the buyer. */
  readonly providerError = output<string>();

  protected readonly sdkLoading = signal(true);
  protected readonly error = signal<string | null>(null);

  constructor() {
    afterNextRender(() => void this.initialize());
    this.life.onDestroy(() => {
      this.cleanupCallbacks();
      // Removing a focused checkout fires no event, so this is noted here.
      this.purchase.noteInCheckout(false);
      document.getElementById(SCRIPT_ID)?.remove();
    });
  }

  async initialize(): Promise<void> {
    const { fastspringPayload: payload } = this.context().paymentResponse;
    if (!payload) return this.providerError.emit(this.text('errorPaymentConfiguration'));
    this.registerCallbacks();
    try {
      this.getFastSpring()?.builder.reset();
      document.getElementById(SCRIPT_ID)?.remove();
      await loadScript(environment.seatCheckoutScriptUrl, {
        id: SCRIPT_ID,
        'data-storefront': payload.storefront,
        'data-access-key': payload.accessKey,
        'data-popup-closed': callbacks.popupClosed,
        'data-popup-webhook-received': callbacks.webhookReceived,
        'data-error-callback': callbacks.error,
        'data-continuous': 'true',
      });
      const fastSpring = await this.waitForSdk(5000);
      if (this.life.destroyed) return;
      if (!fastSpring) throw new Error('The checkout script has brought no builder');
      fastSpring.builder.reset();
      fastSpring.builder.secure(payload.securePayload, payload.secureKey);
    } catch {
      if (!this.life.destroyed) this.providerError.emit(this.text('errorProcessorStart'));
    } finally {
      this.sdkLoading.set(false);
    }
  }

  /** Only the window that loses the focus says so: the provider's frame, which gets it, is silent. */
  protected onWindowLeft(checkout: HTMLElement): void {
    if (checkout.contains(document.activeElement)) this.purchase.noteInCheckout(true);
  }

  registerCallbacks(): void {
    // The script reports each order twice: from the checkout and from the service behind it.
    let told = false;
    const ordered = (order?: { id?: string; reference?: string } | null) => {
      if (!order?.id || told) return;
      told = true;
      this.purchase.endPaying('paid', order.reference ?? order.id);
      this.complete.emit();
    };
    this.page[callbacks.popupClosed] = ordered;
    this.page[callbacks.webhookReceived] = ordered;
    this.page[callbacks.error] = (code: string | number) => {
      const text = this.text(FASTSPRING_ERROR_KEYS[code] ?? 'errorGeneric');
      // An expired session can't be paid any more: only a new one helps.
      if (Number(code) === SESSION_EXPIRED) return this.providerError.emit(text);
      this.error.set(text);
      void this.followMoney();
    };
  }

  /** The error may be all that has come of an answer to a charged card. */
  private async followMoney(): Promise<void> {
    await this.purchase.isUnpaid();
    if (this.purchase.paid() && !this.life.destroyed) this.complete.emit();
  }

  cleanupCallbacks(): void {
    for (const name of Object.values(callbacks)) delete this.page[name];
  }

  getFastSpring(): FastSpring | undefined {
    const { fastspring } = this.page as { fastspring?: Partial<FastSpring> };
    return fastspring?.builder && (fastspring as FastSpring);
  }

  async waitForSdk(longestMs: number): Promise<FastSpring | undefined> {
    for (let waited = 0; ; waited += LOOK_EVERY_MS) {
      const fastSpring = this.getFastSpring();
      if (fastSpring || waited >= longestMs || this.life.destroyed) return fastSpring;
      await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS));
    }
  }

  private text(key: string): string {
    return this.translate.instant(`seatPurchase.steps.payment.${key}`);
  }
}
