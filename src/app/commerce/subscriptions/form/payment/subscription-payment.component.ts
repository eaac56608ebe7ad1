/*
 * Keeps the way to pay in line with the country and the total, and lets the buyer change it where
 * there is something to choose. The choice isn't stored here: it comes in through an input, and
 * each change goes out as a new record that the parent must pass back. An effect corrects choices
 * that no longer fit, while the buttons and the order number emit the buyer's own changes. With
 * cards alone the template stays empty and the host is hidden, but the effect still runs and
 * chooses the card.
 */
import { Component, computed, effect, input, output, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import type { PaymentMethodChoice, SubscriptionTotal } from '#app/commerce/subscriptions/model/subscription-form';
import { noInvoiceDetails, noPaymentChoice, settled, withMethod } from './payment-choice';

/** Asks whether the school pays by card or by invoice. If only cards are possible, it asks nothing. */
@Component({
  selector: 'qlv-subscription-payment',
  imports: [MatButton, MatInputModule, SubscriptionPartComponent, TranslatePipe],
  template: `
    @if (location().invoiceAllowed) {
      <qlv-subscription-part
        [title]="'subscriptionPayment.payment' | translate"
        [continueEnabled]="!!choice().type"
        [hideContinue]="!!choice().complete"
        (continue)="continue()"
      >
        <div card1 class="stack">
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>{{ 'subscriptionPayment.purchaseOrderNumber' | translate }}</mat-label>
            <input
              #number
              matInput
              autocomplete="off"
              [value]="choice().invoice?.purchaseOrderNo ?? ''"
              (input)="setOrderNumber(number.value)"
            />
          </mat-form-field>
        </div>
        <div class="auto-columns">
          @for (method of methods(); track method.type) {
            @let isChosen = choice().type === method.type;
            <button
              type="button"
              [matButton]="isChosen ? 'filled' : 'outlined'"
              [attr.aria-pressed]="isChosen"
              [disabled]="choice().type === 'free'"
              (click)="choose(method.type)"
            >
              {{ method.key | translate }}
            </button>
          }
        </div>
      </qlv-subscription-part>
    } @else if (!location().ccAllowed) {
      <qlv-subscription-part [title]="'subscriptionPayment.payment' | translate" [hideContinue]="true">
        <p card1 role="alert">{{ 'subscriptionOverview.notSoldTo' | translate: { country: location().name } }}</p>
      </qlv-subscription-part>
    }
  `,
  styles: `
    :host(:empty) {
      display: none;
    }
    .auto-columns {
      --column-width: 8rem;
    }
  `,
})
export class SubscriptionPaymentComponent {
  readonly paymentMethod = input<PaymentMethodChoice | null>(null);
  readonly total = input.required<SubscriptionTotal>();
  readonly location = input.required<PurchaseCountry>();
  /** The step's answers after every change, whether they are complete or not. */
  readonly completed = output<PaymentMethodChoice>();

  /**
   * The fallback is one shared constant, so its identity is stable and the effect's comparison
   * works for it too.
   */
  protected readonly choice = computed(() => this.paymentMethod() ?? noPaymentChoice);
  /**
   * Invoice needs no check here, because the template shows the buttons only where invoices are
   * allowed.
   */
  protected readonly methods = computed(() => [
    ...(this.location().ccAllowed ? [{ type: 'card', key: 'subscriptionPayment.payByCard' } as const] : []),
    { type: 'invoice', key: 'subscriptionPayment.payByInvoice' } as const,
  ]);

  constructor() {
    // Runs again when the choice, the total or the country changes. If a card was chosen and the
    // total drops to 0 where both ways are allowed, it emits the type "free", incomplete; once
    // that comes back, settled returns the same record and the effect rests.
    effect(() => {
      const choice = settled(this.choice(), this.total().total, this.location());
      // Compares by identity: an equal copy would count as a change and, when passed back, be
      // emitted again without end. Untracked keeps signals read by the listeners from becoming
      // dependencies of this effect.
      if (choice !== this.choice()) untracked(() => this.completed.emit(choice));
    });
  }

  /**
   * A card completes the step at once; an invoice does so only if an order number has been entered
   * already.
   */
  protected choose(type: 'card' | 'invoice'): void {
    this.completed.emit(withMethod(this.choice(), type, this.location()));
  }

  /**
   * Typing makes the choice incomplete again, which brings back the continue button. The other
   * invoice details are kept, with blanks for those not yet set, and the type stays as it was,
   * even if it is still null.
   */
  protected setOrderNumber(purchaseOrderNo: string): void {
    const choice = this.choice();
    this.completed.emit({
      ...choice,
      invoice: { ...noInvoiceDetails, ...choice.invoice, purchaseOrderNo },
      complete: false,
    });
  }

  /**
   * This completes the choices that nothing else here completes: an invoice without an order
   * number, and "free". The template enables the button only once there is a type.
   */
  protected continue(): void {
    this.completed.emit({ ...this.choice(), complete: true });
  }
}
