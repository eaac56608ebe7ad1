import { Component, computed, DestroyRef, inject, isDevMode, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AdminService } from '#app/core/platform/admin.service';
import { AppStore } from '#app/core/state/app.store';
import { EmbeddedHostService } from '#app/commerce/seats/embedding/embedded-host.service';
import { clearEmbeddedMode, enterFrame, showSibling } from '#app/commerce/seats/embedding/embedded-mode';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseIntent, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { billingPathFor } from '#app/commerce/seats/seat-purchase-redirects';
import { DevFlowService } from './dev-flow.service';
import { formDataFromOrg, seatPurchaseEntryContext } from './entry-context';
import { PurchaseWizardComponent } from './purchase-wizard.component';
import { SeatPurchaseDevToolsComponent } from './seat-purchase-dev-tools.component';
import { seatPurchaseStepIndexes } from './step-indexes';

/**
 * The page on which new families and tutors buy a year of seats. If they are signed in, they buy the product that they
 * don't have yet.
 */
@Component({
  selector: 'qlv-seat-purchase',
  imports: [PurchaseWizardComponent, SeatPurchaseDevToolsComponent, TranslatePipe],
  template: `
    @let title = 'seatPurchase.product.' + serviceType() + '.' + context.orgType + '.title';
    <qlv-purchase-wizard
      #frame
      [title]="title | translate"
      [backUrl]="backUrl"
      [fixedHeader]="!store.isLoggedIn || context.embedded"
      [signup]="signup"
      [load]="load"
    />
    @if (showDevTools()) {
      <qlv-seat-purchase-dev-tools
        [serviceType]="serviceType()"
        [currentStep]="frame.currentStepIndex()"
        [confirmationStatus]="purchase.purchaseStatus()?.status"
        (jumpToPayment)="devFlow.jumpToPayment(steps.PAYMENT, frame)"
        (jumpToConfirmation)="devFlow.jumpToConfirmation($event, steps.CONFIRMATION, frame)"
        (simulateFlow)="devFlow.simulateFlow(steps.CONFIRMATION, frame)"
        (serviceTypeChange)="devFlow.changeServiceType($event, context.orgType, frame, serviceType.set)"
      />
    }
  `,
})
export class SeatPurchaseComponent {
  protected readonly store = inject(AppStore);
  protected readonly purchase = inject(SeatPurchaseService);
  protected readonly devFlow = inject(DevFlowService);

  protected readonly context = seatPurchaseEntryContext(inject(ActivatedRoute).snapshot.data, this.store);
  protected readonly serviceType = signal<ServiceType>(
    this.context.serviceTypeOverride ?? inject(AppInfoService).config.build.service,
  );
  protected readonly signup = this.context.intent === PurchaseIntent.SIGNUP;
  protected readonly steps = seatPurchaseStepIndexes(this.signup);
  protected readonly backUrl = this.store.org ? billingPathFor() : '/subscription';
  private readonly staffOverride = inject(AdminService).enabled;
  protected readonly showDevTools = computed(() => isDevMode() || this.staffOverride());

  constructor() {
    const { purchase, store, context } = this;
    const { orgType, embedded, intent, seedFromExistingOrg } = context;
    purchase.setServiceType(this.serviceType());
    purchase.setEmbedded(embedded);
    purchase.setIntent(intent);
    purchase.setOrgType(orgType);
    if (seedFromExistingOrg) purchase.setExistingOrgContext(store.org!.id, store.user!.id);

    if (this.serviceType() === ServiceType.COGWICK) showSibling(store, inject(ThemeService));
    else store.siteView = this.serviceType();
    if (embedded) enterFrame(inject(EmbeddedHostService), store);
    const jwt = inject(JwtService);
    inject(DestroyRef).onDestroy(() => {
      clearEmbeddedMode(jwt);
      this.devFlow.stop();
    });
  }

  protected readonly load = async (): Promise<void> => {
    const { purchase, store, context } = this;
    await purchase.loadConfig(context.orgType, this.serviceType());
    if (!context.seedFromExistingOrg || !store.org || !store.user) return;
    purchase.updateFormData(formDataFromOrg(store.org, store.user, purchase.countries()));
    await purchase.calculatePricing();
  };
}
