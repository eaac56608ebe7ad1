import { Component, computed, DestroyRef, type ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvLinkComponent } from '#app/kit/dv/buttons/dv-link.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { StepCardComponent } from '#app/commerce/seats/step-card.component';

/**
 * The step that asks for the number of seats. If somebody wants the most there are, it offers a school's subscription
 * instead.
 */
@Component({
  selector: 'qlv-step-seats',
  imports: [DvButtonComponent, DvIconComponent, DvLinkComponent, MatButton, StepCardComponent, TranslatePipe],
  templateUrl: './step-seats.component.html',
  styleUrl: './step-seats.component.scss',
})
export class StepSeatsComponent {
  private readonly purchase = inject(SeatPurchaseService);
  private readonly life = inject(DestroyRef);

  readonly complete = output<void>();

  protected readonly schoolsPage = environment.schoolsPageUrl;
  protected readonly selectedProduct = this.purchase.selectedProduct;
  protected readonly seatCount = this.purchase.seatCount;
  protected readonly pricingLoading = this.purchase.pricingLoading;
  protected readonly terms = computed(() => {
    const key = `seatPurchase.terms.${this.purchase.config()?.orgType ?? 'family'}`;
    return { one: `${key}.singular`, many: `${key}.plural` };
  });

  /** Ends when the price of these seats has come, or has failed to; null when none is on its way. */
  private readonly priced = signal<Promise<unknown> | null>(null);
  /** Whether the price changes for another reason: a new country, or a discount code that may be refused. */
  protected readonly isRepriced = computed(() => this.pricingLoading() && !this.priced());
  /** The number typed last, until it becomes the number of seats. */
  private readonly pendingValue = signal<number | null>(null);
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');

  /**
   * True if the price for this number of seats could not be loaded, so that the price on display is for another one.
   */
  protected readonly isPriceMissing = computed(
    () =>
      !this.pricingLoading() &&
      (!!this.purchase.pricingError() || this.purchase.pricing()?.seatCount !== this.seatCount()),
  );
  protected readonly canContinue = computed(() => {
    const product = this.selectedProduct();
    const count = this.seatCount();
    return !!product && product.minSeats <= count && count <= product.maxSeats && !this.isPriceMissing();
  });

  onSeatCountChange(seatCount: number): void {
    this.purchase.updateFormData({ seatCount });
    this.price();
  }

  /** Asks for the price. A failure needs nothing here: this step and the price box show it. */
  protected price(): void {
    const priced = this.purchase.calculatePricing().catch(() => undefined);
    this.priced.set(priced);
    void priced.then(() => this.priced.update((latest) => (latest === priced ? null : latest)));
  }

  onInputChange(event: Event): void {
    const count = Number.parseInt((event.target as HTMLInputElement).value, 10);
    if (!Number.isNaN(count)) this.pendingValue.set(count);
  }

  onInputBlur(): void {
    const count = this.pendingValue();
    const product = this.selectedProduct();
    this.pendingValue.set(null);
    if (count !== null && product) {
      this.onSeatCountChange(Math.min(Math.max(count, product.minSeats), product.maxSeats));
    }
    // If the number is corrected to what it was before, the field has to be told, or it would keep the typed one.
    const field = this.field()?.nativeElement;
    if (field) field.value = String(this.seatCount());
  }

  incrementSeats(): void {
    const product = this.selectedProduct();
    if (product && this.seatCount() < product.maxSeats) this.onSeatCountChange(this.seatCount() + 1);
  }

  decrementSeats(): void {
    const product = this.selectedProduct();
    if (product && this.seatCount() > product.minSeats) this.onSeatCountChange(this.seatCount() - 1);
  }

  /** Whoever presses right after typing has left the field just then, and the price is still on its way. */
  protected readonly onContinue = action(async () => {
    await this.priced();
    if (this.canContinue() && !this.life.destroyed) this.complete.emit();
  });
}
