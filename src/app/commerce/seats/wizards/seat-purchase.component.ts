/*
 * Connects the purchase wizard to the shared purchase service. The entry context, read from the
 * route's data and the store, settles the intent, the organisation type and whether a host page
 * embeds this one; the constructor passes these and the product to the service before the wizard
 * can call `load`. `load` then fetches the configuration and, for an existing organisation, fills
 * in the form and prices it. Meanwhile `lookForProduct` may set `hasProduct`, which the wizard
 * gets as `refused`.
 */
import { Component, computed, DestroyRef, inject, isDevMode, signal } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AdminService } from '#app/core/platform/admin.service';
import { AppStore } from '#app/core/state/app.store';
import { EmbeddedHostService } from '#app/commerce/seats/embedding/embedded-host.service';
import { clearEmbeddedMode, enterFrame, showSibling } from '#app/commerce/seats/embedding/embedded-mode';
import { SeatPurchaseApi } from '#app/commerce/seats/purchase/seat-purchase.api';
import { isSubscribed } from '#app/commerce/seats/purchase/seat-purchase-records';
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
  imports: [PurchaseWizardComponent, RouterLink, SeatPurchaseDevToolsComponent, TranslatePipe],
  template: `
    @let title = 'seatPurchase.product.' + serviceType() + '.' + context.orgType + '.title';
    <qlv-purchase-wizard
      #wizard
      [title]="title | translate"
      [backUrl]="backUrl"
      [fixedHeader]="!store.isLoggedIn || context.embedded"
      [signup]="signup"
      [refused]="hasProduct()"
      [load]="load"
    >
      <div refusal class="paper stack">
        <h2>{{ 'seatPurchase.hasProduct.title' | translate }}</h2>
        <p>{{ 'seatPurchase.hasProduct.text' | translate }}</p>
        <div>
          <a class="dv-button primary" [routerLink]="backUrl">
            <span class="label">{{ 'seatPurchase.hasProduct.button' | translate }}</span>
          </a>
        </div>
      </div>
    </qlv-purchase-wizard>
    @if (showDevTools()) {
      <qlv-seat-purchase-dev-tools
        [serviceType]="serviceType()"
        [currentStep]="wizard.currentStepIndex()"
        [confirmationStatus]="purchase.purchaseStatus()?.status"
        (jumpToPayment)="devFlow.jumpToPayment(steps.PAYMENT, wizard)"
        (jumpToConfirmation)="devFlow.jumpToConfirmation($event, steps.CONFIRMATION, wizard)"
        (simulateFlow)="devFlow.simulateFlow(steps.CONFIRMATION, wizard)"
        (serviceTypeChange)="devFlow.changeServiceType($event, context.orgType, wizard, serviceType.set)"
      />
    }
  `,
})
export class SeatPurchaseComponent {
  protected readonly store = inject(AppStore);
  protected readonly purchase = inject(SeatPurchaseService);
  protected readonly devFlow = inject(DevFlowService);
  private readonly api = inject(SeatPurchaseApi);

  /**
   * Must stay below `store` and above the fields that read it, since field initialisers run in the
   * order in which they are written.
   */
  protected readonly context = seatPurchaseEntryContext(inject(ActivatedRoute).snapshot.data, this.store);
  /**
   * An override from the entry context wins over the product in the build's configuration. The
   * developer tools can change the signal later, but the constructor passes on only its first
   * value.
   */
  protected readonly serviceType = signal<ServiceType>(
    this.context.serviceTypeOverride ?? inject(AppInfoService).config.build.service,
  );
  protected readonly signup = this.context.intent === PurchaseIntent.SIGNUP;
  /**
   * The template needs these for the tools' jumps: payment is step 4 for a signup and step 2
   * otherwise.
   */
  protected readonly steps = seatPurchaseStepIndexes(this.signup);
  /** A host page has its own way back. */
  protected readonly backUrl = this.context.embedded ? undefined : this.store.org ? billingPathFor() : '/subscription';
  /** Whether the signed-in buyer has this product already, and so renews it or adds seats on another page. */
  protected readonly hasProduct = signal(false);
  private readonly staffOverride = inject(AdminService).enabled;
  protected readonly showDevTools = computed(() => isDevMode() || this.staffOverride());

  constructor() {
    const { purchase, store, context } = this;
    const { orgType, embedded, intent, seedFromExistingOrg } = context;
    purchase.setServiceType(this.serviceType());
    purchase.setEmbedded(embedded);
    purchase.setIntent(intent);
    purchase.setOrgType(orgType);
    // The assertions hold only if `seedFromExistingOrg` implies both an organisation and a user in
    // the store. Without them, reading `id` throws here, before `load` gets to its own check.
    if (seedFromExistingOrg) purchase.setExistingOrgContext(store.org!.id, store.user!.id);

    if (this.serviceType() === ServiceType.COGWICK) showSibling(store, inject(ThemeService));
    else store.siteView = this.serviceType();
    // New buyers have no session that a host page could pass in, so `initEmbeddedMode` isn't needed.
    if (embedded) enterFrame(inject(EmbeddedHostService), store);
    // Injected here because `inject` would throw in the destroy callback, which runs outside an
    // injection context.
    const jwt = inject(JwtService);
    inject(DestroyRef).onDestroy(() => {
      clearEmbeddedMode(jwt);
      this.devFlow.stop();
    });
  }

  /**
   * An arrow function keeps `this` when the template hands it to the wizard as a value.
   */
  protected readonly load = async (): Promise<void> => {
    const { purchase, store, context } = this;
    // If this can't be found out, the buyer may go on: the service takes no money for a product twice.
    const look = this.lookForProduct().catch(() => undefined);
    // The lookup is already under way, so the two overlap. If this call rejects, so does `load`,
    // whereas a failed lookup has become undefined and leaves `hasProduct` as it was.
    await purchase.loadConfig(context.orgType, this.serviceType());
    if (!context.seedFromExistingOrg || !store.org || !store.user) return;
    // Goes before `calculatePricing`, which takes no arguments and so depends on what the service
    // already holds.
    purchase.updateFormData(formDataFromOrg(store.org, store.user, purchase.countries()));
    // Waiting for `look` as well means that `hasProduct` is settled before `load` resolves. Only
    // the pricing can still make this reject.
    await Promise.all([purchase.calculatePricing(), look]);
  };

  private async lookForProduct(): Promise<void> {
    const { org } = this.store;
    const { seedFromExistingOrg, embedded } = this.context;
    // New buyers and embedded pages skip the request, so `hasProduct` stays false and they are not
    // refused.
    if (!org || !seedFromExistingOrg || embedded) return;
    this.hasProduct.set(isSubscribed(await this.api.renewalEligibility(org.id, this.serviceType())));
  }
}
