import {
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  isDevMode,
  linkedSignal,
  output,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import { FormControl } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatChipsModule } from '@angular/material/chips';
import { MatInputModule } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { StripeCardElement, StripeCardElementChangeEvent, StripeError } from '@stripe/stripe-js';
import { environment } from '#env';
import { asText, type Phrase } from '#app/core/display/wording';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { action, type ActionFailure } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { LanguageService } from '#app/shell/i18n/language.service';
import type { PurchaseForm, RegistrationDiscount } from '#app/commerce/family/plan/family-plan';
import { isAnswerLost, loadStripe } from '#app/commerce/seats/payment/load-stripe';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import { MoneyPipe } from '#app/commerce/subscriptions/model/money.pipe';
import { twoDp } from '#app/commerce/subscriptions/model/plan-prices';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';
import { offerOf } from './discount-offer';
import { holdPage } from '#app/kit/state/hold-page';

/** If the provider's fields haven't come after this many milliseconds, the buyer is told and may try again. */
const FIELDS_MS = 30_000;
/** Discount codes are looked up for the family's plan, even when a tutor buys. */
const discountPlanId = 101;
/** `typed` is the code as the buyer typed it, `code` its id. */
const noDiscount: RegistrationDiscount & { typed?: string } = { amount: 0, offer: '', code: '' };

/** Holds the card provider's own text on why a card wasn't charged. */
class CardRefusal extends Error {
  constructor({ message }: StripeError) {
    super(message);
  }
}

/**
 * Asks for a discount code and the card, and charges the plan in the form of the page around it. That page then sends
 * the form.
 */
@Component({
  selector: 'registration-payment',
  imports: [
    DvIconComponent,
    Loaded,
    MatButton,
    MatChipsModule,
    MatIconButton,
    MatInputModule,
    MatProgressBar,
    MoneyPipe,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './registration-payment.component.html',
  styleUrl: './registration-payment.component.scss',
  host: { '[class.fixed]': 'fixedWidth()' },
})
export class RegistrationPaymentComponent {
  private readonly api = inject(FamilySubscriptionApi);
  private readonly destroyRef = inject(DestroyRef);
  private readonly language = inject(LanguageService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  readonly form = input.required<PurchaseForm>();
  /** Country whose account the provider pays into; without it the provider's usual account. */
  readonly countryCode = input<string>();
  /** Address that the provider calls once the card is charged. */
  readonly endpointAfterPayment = input.required<string>();
  /** Number of seats being bought. Changing it takes the discount away. */
  readonly seatCount = input<number>();
  /** True while the host is sending the form. */
  readonly processingPayment = input(false);
  /** Text that says why the host could not send the form. */
  readonly errors = input<string>();
  readonly fixedWidth = input(true);
  /** Says that the card is charged and the form complete, so that the host can send it. */
  readonly done = output();

  protected readonly supportEmail = environment.supportEmail;

  private readonly value = rawValueOf(this.form);
  protected readonly plan = computed(() => this.value().Purchase.plan);
  /** What a discount is granted for. When it changes, the discount is gone. */
  private readonly discounted = computed(
    () => ({ seats: this.seatCount(), currency: this.plan()?.currency, price: this.plan()?.baseTotal }),
    { equal: (a, b) => a.seats === b.seats && a.currency === b.currency && a.price === b.price },
  );
  protected readonly discount = linkedSignal({ source: this.discounted, computation: () => noDiscount });
  /** What the card will be charged, rounded to the decimals of the currency. */
  protected readonly amount = computed(() => {
    const plan = this.plan();
    return plan ? floatToFloat2dp(twoDp(plan.total - this.discount().amount), plan.precision) : 0;
  });

  protected readonly discountCode = signal('');
  protected readonly codeError = linkedSignal({ source: this.discountCode, computation: () => '' });

  protected readonly provider = resource({
    params: () => ({ countryCode: this.countryCode() }),
    loader: async ({ params }) => {
      const stripe = await loadStripe(await this.api.key(params.countryCode), this.language.getStripeLocale());
      if (!stripe) throw new Error('The card provider has no library here');
      return stripe;
    },
  });
  private readonly cardPlace = viewChild<ElementRef<HTMLElement>>('card');
  private cardElement?: StripeCardElement;
  protected readonly card = signal<StripeCardElementChangeEvent | null>(null);
  protected readonly areFieldsMissing = signal(false);
  private intent?: { amount: number; currency: string; clientSecret: string };

  protected readonly paymentComplete = signal(false);
  /** True while nobody knows whether the card was charged. */
  private readonly isUnclear = signal(false);
  readonly processing = computed(() => this.register.busy() || this.processingPayment());
  /** True from the press that pays, unless the card is refused. The host must not let the price change then. */
  readonly locked = computed(() => this.processing() || this.isUnclear() || this.paymentComplete());

  protected readonly applyDiscountCode = action(
    async () => {
      const [typed, plan, asked] = [this.discountCode().trim(), this.plan(), this.discounted()];
      if (!typed || !plan) return;
      const reply = await this.api.discountCode(typed, discountPlanId);
      if (asked !== this.discounted() || typed !== this.discountCode().trim()) return;
      const found = offerOf(reply, plan.total, plan.currency);
      if ('refusal' in found) return this.codeError.set(found.refusal);
      const offer = asText(this.translate, found.offer);
      this.discount.set({ amount: found.amount, offer, code: reply.id ?? '', typed });
    },
    { inline: 'only' },
  );

  protected readonly register = action(
    async () => {
      const { Purchase } = this.form().controls;
      const { typed, ...discount } = this.discount();
      const plan = Purchase.value.plan!;
      Purchase.controls.plan.setValue({ ...plan, discountedTotal: this.amount().toFixed(2), discountcode: typed });
      this.form().setControl('Discount', new FormControl(discount, { nonNullable: true }));
      if (this.amount() > 0 && !this.paymentComplete()) {
        // A page may stay open overnight. Without a session, the year that is paid for could not be ordered.
        if (this.store.isLoggedIn && (await this.api.isSessionOver())) return;
        if (this.destroyRef.destroyed) return;
        this.charging.set(true);
        await holdPage(() => this.charge()).finally(() => this.charging.set(false));
      }
      this.done.emit();
    },
    { inline: true, failureKey: (error) => this.reasonOf(error) },
  );

  /** True while the card is charged. What is paid for follows only if the page stays until then. */
  readonly charging = signal(false);

  /** What the buyer reads below the card: the latest message of the card's field or of the last attempt to pay. */
  protected readonly cardError = linkedSignal<[StripeCardElementChangeEvent | null, ActionFailure | null], string>({
    source: () => [this.card(), this.register.failure()],
    computation: ([card, failure], previous) => {
      if (card !== previous?.source[0]) return card?.error?.message ?? '';
      return failure?.error instanceof CardRefusal ? failure.error.message : (failure?.text ?? '');
    },
  });

  constructor() {
    effect((onCleanup) => {
      const place = this.cardPlace()?.nativeElement;
      if (!place || !this.provider.hasValue()) return;
      const card = this.provider.value().elements().create('card', { hidePostalCode: true });
      card.on('change', (event) => this.card.set(event));
      const late = setTimeout(() => this.areFieldsMissing.set(true), FIELDS_MS);
      card.on('ready', () => {
        clearTimeout(late);
        this.areFieldsMissing.set(false);
      });
      card.mount(place);
      this.cardElement = card;
      onCleanup(() => {
        clearTimeout(late);
        card.destroy();
        this.card.set(null);
        this.areFieldsMissing.set(false);
      });
    });
  }

  protected clearCode(): void {
    this.discountCode.set('');
    this.discount.set(noDiscount);
  }

  /** For whoever has left the page: the provider's own words, and nothing that has them pay twice. */
  private reasonOf(error: unknown): Phrase | null {
    if (this.isUnclear()) return { key: 'failure.notKnown' };
    return error instanceof CardRefusal ? { key: 'failure.refused', params: { message: error.message } } : null;
  }

  private async charge(): Promise<void> {
    const { clientSecret } = await this.intentFor(this.plan()!.currency);
    this.isUnclear.set(true);
    const { paymentIntent, error } = await this.provider
      .value()!
      .confirmCardPayment(clientSecret, { payment_method: { card: this.cardElement! } });
    // Somebody who pays again after a lost answer is refused, and the refusal says that the money has been taken.
    const paid = paymentIntent ?? (error.payment_intent?.status === 'succeeded' ? error.payment_intent : null);
    this.isUnclear.set(!paid && isAnswerLost(error));
    if (!paid) throw new CardRefusal(error!);
    this.paymentComplete.set(true);
    this.form().setControl('StripeTokenV2', new FormControl(paid.id, { nonNullable: true }));
  }

  /**
   * Opens a payment with the provider. Another try at the same amount uses the same payment, so it can be charged only
   * once.
   */
  private async intentFor(currency: string): Promise<{ clientSecret: string }> {
    const form = this.form().getRawValue();
    const amount = Math.round(this.amount() * 10 ** this.plan()!.precision);
    if (this.intent?.amount === amount && this.intent.currency === currency) return this.intent;
    const { user } = this.store;
    const { clientSecret } = await this.api.setupStripe({
      form,
      amount,
      currency,
      test: isDevMode() || undefined,
      userId: user?.id,
      userEmail: user?.email ?? (form as { Parent?: { email_address: string } }).Parent?.email_address,
      successEndpoint: this.endpointAfterPayment(),
      countryCode: this.countryCode(),
    });
    this.intent = { amount, currency, clientSecret };
    return this.intent;
  }
}
