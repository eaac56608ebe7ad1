/*
 * Shows how far a purchase has got and lets the person testing push it along. The parent passes in
 * the step, service and status, and the outputs ask it for jumps and changes. Only the test data
 * goes past the parent, straight into the purchase service that the wizard shares.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { environment } from '#env';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseStatus, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { seatPurchaseStepIndexes } from './step-indexes';

/**
 * The step numbers of the wizard for new buyers, including country and account. `currentStep` has
 * to count in this same layout, or the comparisons below would match the wrong steps.
 */
const steps = seatPurchaseStepIndexes(true);

/** How much of the track is filled at each status, in pixels. */
const reached: Record<PurchaseStatus, number> = { pending: 56, payment_complete: 92, ready: 128, failed: 56 };

/** A floating panel with which developers and staff try out a purchase. Its texts aren't translated. */
@Component({
  selector: 'qlv-seat-purchase-dev-tools',
  imports: [DvCheckboxComponent, DvIconComponent],
  templateUrl: './seat-purchase-dev-tools.component.html',
  styleUrl: './seat-purchase-dev-tools.component.scss',
})
export class SeatPurchaseDevToolsComponent {
  protected readonly purchase = inject(SeatPurchaseService);

  readonly serviceType = input<ServiceType>(ServiceType.QLVO);
  readonly currentStep = input(0);
  readonly confirmationStatus = input<PurchaseStatus>();

  readonly jumpToPayment = output<void>();
  readonly jumpToConfirmation = output<PurchaseStatus>();
  readonly serviceTypeChange = output<ServiceType>();
  readonly simulateFlow = output<void>();

  protected readonly menuOpen = signal(false);
  protected readonly payment = steps.PAYMENT;
  protected readonly services = [
    { service: ServiceType.QLVO, label: '🎸 QLVO' },
    { service: ServiceType.COGWICK, label: '🤖 Cogwick' },
  ];
  /**
   * `sign` and `mark` are both optional: ready has the two, failed has just a mark, and the others
   * have just a sign.
   */
  protected readonly statuses = [
    { status: PurchaseStatus.PENDING, label: 'Payment Pending', name: 'payment pending', sign: 'sync' },
    { status: PurchaseStatus.PAYMENT_COMPLETE, label: 'Payment Done', name: 'payment complete', sign: 'credit_card' },
    {
      status: PurchaseStatus.READY,
      label: 'Setup Complete',
      name: 'setup complete',
      sign: 'celebration',
      mark: 'check',
    },
    { status: PurchaseStatus.FAILED, label: 'Failed', name: 'payment failed', mark: 'close' },
  ];
  /**
   * Undefined before the confirmation, so that a status which is already set isn't shown as the
   * current one too early.
   */
  protected readonly active = computed(() =>
    this.currentStep() === steps.CONFIRMATION ? this.confirmationStatus() : undefined,
  );
  /**
   * Gives 0 before the payment step and 20 on it. After that the status decides:
   * `payment_complete` gives 92, and a status that isn't known yet counts as pending and gives 56.
   */
  protected readonly filled = computed(() => {
    if (this.currentStep() < steps.PAYMENT) return 0;
    if (this.currentStep() === steps.PAYMENT) return 20;
    return reached[this.confirmationStatus() ?? PurchaseStatus.PENDING];
  });

  /**
   * Fills the form with test data, as every jump to a later step needs. While nothing is on sale there is no form to
   * fill.
   */
  protected fillTestData(): void {
    this.menuOpen.set(false);
    const countries = this.purchase.config()?.countries;
    if (!countries) return;
    const { mailDomain, lastName, password } = environment.testBuyer;
    // The time in milliseconds gives each run a new address. The form and its account details
    // share this one value, so the two can't differ.
    const email = `test+${Date.now()}@${mailDomain}`;
    this.purchase.updateFormData({
      country: countries.find(({ code }) => code === 'GB') ?? countries[0],
      seatCount: 3,
      email,
      accountDetails: { title: 'Mr', firstName: 'Test', lastName, email, password },
      billingAddress: {
        addressLine1: '123 Test Street',
        addressLine2: 'Apt 4B',
        town: 'Testville',
        region: 'West Midlands',
        postcode: 'TE5 7ST',
        country: 'United Kingdom',
        phoneNumber: '07700900000',
      },
    });
  }
}
