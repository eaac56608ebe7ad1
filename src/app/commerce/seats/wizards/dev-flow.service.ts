/*
 * Drives the purchase wizard with simulated statuses in place of a real payment. The jumps fetch a
 * price first, then switch the purchase to its skip mode where the confirmation is shown, set a
 * status and move the wizard. One timer field is shared by all simulations, so starting another
 * action that sets a status or product first stops the running one.
 */
import { inject, Service, type Signal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import type { DvAdminWizardComponent } from '#app/kit/dv/wizard/dv-admin-wizard.component';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { type PurchaseOrgType, PurchaseStatus, type ServiceType } from '#app/commerce/seats/seat-purchase-codes';

/**
 * Only what is used here, so a caller can pass any object with these members.
 */
type Wizard = Pick<DvAdminWizardComponent, 'goToStep' | 'restart'> & { currentStepIndex: Signal<number> };

const PAYMENT_COMPLETE_AFTER_MS = 1500;
/**
 * Counted from the payment's completion, not from the start: ready comes about 3500 ms after
 * pending.
 */
const READY_AFTER_MS = 2000;
/** A made-up sign-in token, which the service would refuse. */
const PLACEHOLDER_TOKEN = 'demo-rapid-entry-mark';

/** Lets developers and staff walk through the sign-up without paying and without waiting for the service. */
@Service()
export class DevFlowService {
  private readonly purchase = inject(SeatPurchaseService);
  private readonly store = inject(AppStore);
  /**
   * Holds whichever of the two chained timeouts is outstanding, so clearing it ends the whole
   * chain.
   */
  private timer?: ReturnType<typeof setTimeout>;

  /**
   * Does not wait for the new configuration: the wizard restarts at once, and a failed load is not
   * reported from here.
   */
  changeServiceType(
    service: ServiceType,
    orgType: PurchaseOrgType,
    wizard: Wizard,
    setOwn: (service: ServiceType) => void,
  ): void {
    this.stop();
    setOwn(service);
    this.store.siteView = service;
    void this.purchase.reset();
    this.purchase.setServiceType(service);
    this.purchase.loadConfig(orgType, service).catch(() => undefined);
    wizard.restart();
  }

  /**
   * If the price can't be calculated, the promise rejects and the wizard stays where it is.
   */
  async jumpToPayment(paymentIndex: number, wizard: Wizard): Promise<void> {
    await this.purchase.calculatePricing();
    wizard.goToStep(paymentIndex);
  }

  async jumpToConfirmation(status: PurchaseStatus, confirmationIndex: number, wizard: Wizard): Promise<void> {
    this.stop();
    // Already on the confirmation step, so a change of status is enough.
    if (wizard.currentStepIndex() === confirmationIndex) return this.simulateStatus(status);
    await this.purchase.calculatePricing();
    this.purchase.setDevSkipMode(true);
    this.simulateStatus(status);
    wizard.goToStep(confirmationIndex);
  }

  async simulateFlow(confirmationIndex: number, wizard: Wizard): Promise<void> {
    this.stop();
    await this.purchase.calculatePricing();
    this.purchase.setDevSkipMode(true);
    // Set before the step opens, so that it starts out as pending.
    this.simulateStatus(PurchaseStatus.PENDING);
    wizard.goToStep(confirmationIndex);
    this.timer = setTimeout(() => {
      this.simulateStatus(PurchaseStatus.PAYMENT_COMPLETE);
      // Started only when the first timeout has fired, which keeps the statuses in order.
      this.timer = setTimeout(() => this.simulateStatus(PurchaseStatus.READY), READY_AFTER_MS);
    }, PAYMENT_COMPLETE_AFTER_MS);
  }

  /**
   * The token goes only with `READY` and the message only with `FAILED`; other statuses carry
   * neither.
   */
  simulateStatus(status: PurchaseStatus): void {
    this.purchase.devSimulateStatus(
      status,
      status === PurchaseStatus.READY ? PLACEHOLDER_TOKEN : undefined,
      status === PurchaseStatus.FAILED ? 'Simulated failure for testing' : undefined,
    );
  }

  /** Ends a running simulation. The page calls this when it is left. */
  stop(): void {
    clearTimeout(this.timer);
  }
}
