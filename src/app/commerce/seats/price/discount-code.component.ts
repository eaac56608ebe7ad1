/*
 * Lets a buyer open a small form, enter a discount code and have the price calculated with it, or
 * take the code back. The code travels through the purchase service's form data: apply() writes it
 * there, asks for a new price and looks for a discount in the result. The applied code comes in
 * from the parent as an input and decides whether the form or the remove link can be seen.
 */
import { afterNextRender, Component, ElementRef, inject, Injector, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvLinkComponent } from '#app/kit/dv/buttons/dv-link.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';

/** Takes a discount code. What it is worth comes with the next price from the service. */
@Component({
  selector: 'qlv-discount-code',
  imports: [
    DvButtonOutlinedComponent,
    DvLinkComponent,
    DvTextInputComponent,
    FormsModule,
    MatProgressSpinner,
    TranslatePipe,
  ],
  template: `
    @if (appliedCode()) {
      <span>{{ 'seatPurchase.discountCode.label' | translate }}</span>
      @if (!locked()) {
        <dv-link display="inline" [text]="'seatPurchase.discountCode.remove' | translate" (onClick)="remove()" />
      }
    } @else if (expanded()) {
      <form class="cluster" (submit)="$event.preventDefault(); apply()">
        <dv-text-input
          autocomplete="off"
          [label]="'seatPurchase.discountCode.label' | translate"
          [placeholder]="'seatPurchase.discountCode.placeholder' | translate"
          [disabled]="applying() || locked()"
          [errorText]="error() ? (error()! | translate) : undefined"
          [ngModel]="codeInput()"
          [ngModelOptions]="{ standalone: true }"
          (ngModelChange)="onCodeChange($event)"
        />
        <dv-button-outlined
          [text]="applying() ? '' : ('COMMON.apply' | translate)"
          [disabled]="!codeInput() || applying() || locked()"
          (onClick)="apply()"
        >
          @if (applying()) {
            <mat-progress-spinner mode="indeterminate" [diameter]="16" aria-hidden="true" />
            <span class="sr-only">{{ 'COMMON.loading' | translate }}</span>
          }
        </dv-button-outlined>
        <dv-link display="inline" [text]="'COMMON.cancel' | translate" (onClick)="collapse()" />
      </form>
    } @else {
      <dv-link display="inline" [text]="'seatPurchase.discountCode.question' | translate" (onClick)="expand()" />
    }
  `,
  host: { class: 'cluster' },
})
export class DiscountCodeComponent {
  private readonly purchase = inject(SeatPurchaseService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly appliedCode = input<string>();

  /**
   * Stays true after a code is accepted, so removing that code brings back the open form rather
   * than the question.
   */
  protected readonly expanded = signal(false);
  protected readonly codeInput = signal('');
  /** Key of the text that says why the code isn't accepted. */
  protected readonly error = signal<string | null>(null);
  protected readonly applying = signal(false);
  /** True while a card is charged, since the total must not change then. */
  protected readonly locked = this.purchase.paying;

  onCodeChange(text: string): void {
    // Typing save10 makes apply() send SAVE10.
    this.codeInput.set(text.toUpperCase());
    this.error.set(null);
  }

  protected expand(): void {
    this.expanded.set(true);
    // The field exists only after the next render, so the focus has to wait for it. A click
    // handler has no injection context, hence the explicit injector.
    afterNextRender(() => this.host.querySelector('input')?.focus(), { injector: this.injector });
  }

  collapse(): void {
    this.expanded.set(false);
    this.codeInput.set('');
    this.error.set(null);
    // apply() may still be waiting for a price. Clearing the code in the form data tells it that
    // its code was given up, so it leaves no error behind.
    if (this.applying()) void this.remove();
  }

  async apply(): Promise<void> {
    const discountCode = this.codeInput();
    // The form's submit and the button both lead here, so a second call during a running request
    // does nothing.
    if (!discountCode || this.applying()) return;
    this.applying.set(true);
    this.error.set(null);
    this.purchase.updateFormData({ discountCode });
    // Compares with the form data after the wait, as collapse() may have cleared the code
    // meanwhile.
    const isGivenUp = () => this.purchase.formData().discountCode !== discountCode;
    try {
      await this.purchase.calculatePricing();
      if (isGivenUp()) return;
      // A missing or zero discount counts as a refusal. On success the field is emptied, ready for
      // when the code is removed.
      if (this.purchase.pricing()?.discountAmount) this.codeInput.set('');
      else {
        this.error.set('seatPurchase.discountCode.invalid');
        this.purchase.updateFormData({ discountCode: undefined });
      }
    } catch {
      if (!isGivenUp()) this.error.set('seatPurchase.discountCode.failed');
    } finally {
      this.applying.set(false);
    }
  }

  async remove(): Promise<void> {
    this.purchase.updateFormData({ discountCode: undefined });
    // A failed calculation is swallowed here, since neither the template nor collapse() handles a
    // rejection.
    await this.purchase.calculatePricing().catch(() => undefined);
  }
}
