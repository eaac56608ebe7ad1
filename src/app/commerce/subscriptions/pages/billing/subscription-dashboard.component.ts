/*
 * Loads an organisation's plan and leads to the pages where it can be renewed, extended or bought.
 * The loader first fetches the login info, copies its subscriptions into the store, then asks
 * about renewal and hands both to buildState. The template draws the status card from that result,
 * and beside it either an introduction for those who never subscribed or the billing address. The
 * address comes from the store and not from the loaded state, so an edit shows without another
 * load.
 */
import { Component, inject, resource } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { answerOf, NoAnswerError } from '#app/core/net/clients/answer-of';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { addSeatsNavigation, orgBasePath } from '#app/shell/routes/add-seats-navigation';
import { routePaths } from '#app/shell/routes/route-paths';
import { countryOptions } from '#app/commerce/family/registration/registration-countries';
import { SeatPurchaseApi } from '#app/commerce/seats/purchase/seat-purchase.api';
import { SubscriptionInfoComponent } from '#app/commerce/seats/subscription-info.component';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import { type AddressEditData, AddressEditDialogComponent } from './address-edit-dialog.component';
import { BillingSummaryCardComponent } from './billing-summary-card.component';
import { buildState, SubscriptionDashboardStatus } from './dashboard-state';
import { SubscriptionStatusCardComponent } from './subscription-status-card.component';

/** The page that shows a family or a tutor their plan and billing address. */
@Component({
  selector: 'qlv-subscription-dashboard',
  imports: [
    BillingSummaryCardComponent,
    Loaded,
    MobileToolbarComponent,
    SubscriptionInfoComponent,
    SubscriptionStatusCardComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-mobile-toolbar>{{ 'subscriptionOverview.pageTitle' | translate }}</qlv-mobile-toolbar>
    <div class="work-page">
      <h1 [class.sr-only]="store.isMobileBuild || store.isMobileView">
        {{ 'subscriptionOverview.pageTitle' | translate }}
      </h1>
      <qlv-loaded>
        <ng-template let-state [of]="state">
          <div class="cards">
            <qlv-subscription-status-card
              [state]="state"
              [serviceType]="serviceType"
              [isTutor]="!!store.isTutor"
              [paymentsEnabled]="paymentsEnabled"
              (renew)="state.canRenew || state.ineligibleReason ? onRenew() : onGetSubscription()"
              (addSeats)="onAddSeats()"
              (getSubscription)="onGetSubscription()"
            />
            @if (state.status === neverSubscribed) {
              <qlv-subscription-info [serviceType]="serviceType" [orgType]="state.orgType" />
            } @else if (store.org; as org) {
              <qlv-billing-summary-card [org]="org" (editAddress)="onEditAddress()" />
            }
          </div>
        </ng-template>
      </qlv-loaded>
    </div>
  `,
  styles: `
    .cards {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-4);

      > * {
        flex: 100 1 22rem;
        min-inline-size: 0;
      }
      > qlv-billing-summary-card {
        flex: 1 1 19rem;
      }
    }
  `,
})
export class SubscriptionDashboardComponent {
  protected readonly store = inject(AppStore);
  /**
   * Stays above paymentsEnabled and serviceType, since field initialisers run in order and those
   * two read it.
   */
  private readonly appInfo = inject(AppInfoService);
  private readonly authApi = inject(AuthApi);
  private readonly dialog = inject(DialogService);
  private readonly plans = inject(FamilySubscriptionApi);
  private readonly router = inject(Router);
  private readonly seats = inject(SeatPurchaseApi);
  private readonly translate = inject(TranslateService);

  protected readonly neverSubscribed = SubscriptionDashboardStatus.NeverSubscribed;
  protected readonly paymentsEnabled = !this.appInfo.paymentDisabled;
  protected readonly serviceType = this.appInfo.config.build.service;

  /**
   * Depends on the id alone. The loader replaces store.org by a new object with the same id, which
   * therefore doesn't start another load. Without an organisation the id is undefined and the
   * loader doesn't run.
   */
  protected readonly state = resource({
    params: () => this.store.org?.id,
    loader: async ({ params: orgId }) => {
      const organisation = (await answerOf(this.authApi.loginInfo()))?.organisation;
      // Puts the resource in its error state. An answer without an organisation must not pass for
      // one that never had a plan.
      if (!organisation) throw new NoAnswerError();
      const { subscriptions, subscription } = organisation;
      // The store may have moved to another organisation during the request, so the answer is
      // merged only into the one it was asked for. This happens before the next request and so
      // holds even if that one fails.
      if (this.store.org?.id === orgId) this.store.org = { ...this.store.org, subscriptions, subscription };
      // The past subscriptions are needed beside the eligibility: when no plan is running, they
      // alone tell an expired one from none at all.
      return buildState(await this.seats.renewalEligibility(orgId, this.serviceType), this.serviceType, subscriptions);
    },
  });

  protected readonly onEditAddress = action(async () => {
    const options = await countryOptions(await this.plans.countries(), this.translate);
    // Read after the countries have arrived, so that the dialog starts from the organisation as it
    // is now. If it has gone in the meantime, nothing opens.
    const { org } = this.store;
    if (!org) return;
    const data: AddressEditData = {
      org,
      countries: options.map(({ value }) => value),
      // Spreads the address over the store's present organisation and not over the one the dialog
      // was opened with, so changes made in between survive. With no organisation left, &&= writes
      // nothing.
      saved: (address) => (this.store.org &&= { ...this.store.org, ...address }),
    };
    this.dialog.open(AddressEditDialogComponent, { data, width: '560px', autoFocus: 'input' });
  });

  constructor() {
    // Without an organisation there is nothing to load or to bill, so the page gives way to the
    // play area.
    if (this.store.org) this.store.fullHeight = false;
    else void this.router.navigateByUrl(routePaths.play.root);
  }

  /**
   * Also runs for a plan that can't be renewed but has a reason for it, such as "renewal_queued";
   * the template sends the rest to onGetSubscription. For organisation 201 and user 7 of a family
   * the URL is /family/parent/renew/201/7. Without both ids nothing happens.
   */
  protected onRenew(): void {
    const { org, user, isTutor } = this.store;
    if (org?.id && user?.id) void this.router.navigate([`${orgBasePath(!!isTutor)}/renew`, org.id, user.id]);
  }

  protected onAddSeats(): void {
    const { org, user, isTutor } = this.store;
    if (!org?.id || !user?.id) return;
    // The present URL goes along as returnUrl, so that the purchase knows which page it was
    // started from.
    const link = addSeatsNavigation({ isTutor: !!isTutor, orgId: org.id, userId: user.id, returnUrl: this.router.url });
    void this.router.navigate(link.commands, link.extras);
  }

  /**
   * Needs no check of ids, as the path contains none.
   */
  protected onGetSubscription(): void {
    void this.router.navigateByUrl(`${orgBasePath(!!this.store.isTutor)}/subscribe`);
  }
}
