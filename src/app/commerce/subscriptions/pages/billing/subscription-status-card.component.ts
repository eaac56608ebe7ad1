/*
 * Turns a plan's state into the texts and requests of the status card. The state arrives complete,
 * and each text is computed from it or from the other inputs, so nothing needs to be kept in step
 * by hand. The card neither navigates nor buys: it emits, and the page that holds it decides where
 * to go.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { PRODUCT_CONFIG } from '#app/commerce/seats/seat-product-config';
import { ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { nameInEdition } from '#app/commerce/subscriptions/model/name-in-edition';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { formatExpiry, type SubscriptionDashboardState, SubscriptionDashboardStatus } from './dashboard-state';

/**
 * Has no entry for a plan that never was; statusText is then empty.
 */
const statusTexts: Partial<Record<SubscriptionDashboardStatus, string>> = {
  [SubscriptionDashboardStatus.Active]: 'subscriptionOverview.status.active',
  [SubscriptionDashboardStatus.ExpiringSoon]: 'subscriptionOverview.status.expiringSoon',
  [SubscriptionDashboardStatus.Expired]: 'subscriptionOverview.status.expired',
};

/**
 * Keyed by the service's reasons. A reason that isn't listed gives an empty tooltip, so a new one
 * needs an entry here to be explained.
 */
const whyNoRenewal: Partial<Record<string, string>> = {
  renewal_queued: 'subscriptionOverview.renew.tooltipQueued',
  too_early: 'subscriptionOverview.renew.tooltipTooEarly',
};

/** Shows how the plan of a family or a tutor stands, with buttons to renew it and to buy more. */
@Component({
  selector: 'qlv-subscription-status-card',
  imports: [MatButton, ReasonDirective, RouterLink, TranslatePipe],
  templateUrl: './subscription-status-card.component.html',
  styleUrl: './subscription-status-card.component.scss',
  host: { class: 'paper stack' },
})
export class SubscriptionStatusCardComponent {
  /**
   * Read once, when the card is created, as inject works only in an injection context and not
   * later in a computed.
   */
  private readonly ownName = nameInEdition(inject(AppStore).isMerrowin);

  readonly state = input.required<SubscriptionDashboardState>();
  readonly serviceType = input.required<ServiceType>();
  readonly isTutor = input.required<boolean>();
  readonly paymentsEnabled = input.required<boolean>();

  /** Asks for a renewal. If the plan ended too long ago for that, the page sells a new one instead. */
  readonly renew = output();
  readonly addSeats = output();
  readonly getSubscription = output();

  /**
   * Lets the template compare with the enum, since templates can't see imports.
   */
  protected readonly Status = SubscriptionDashboardStatus;
  protected readonly productName = computed(() => (this.serviceType() === ServiceType.QLVO ? this.ownName : 'Cogwick'));
  protected readonly productConfig = computed(() => PRODUCT_CONFIG[this.serviceType()]);
  /**
   * A plan ending "05-03-2026" reads "5 March 2026". The first number, 5, isn't above 31, so it is
   * taken for the day and the parts are turned round. The empty date of a plan that isn't running
   * stays empty.
   */
  protected readonly formattedExpiry = computed(() => formatExpiry(this.state().expiryDate));

  // Keys of the texts.
  protected readonly statusText = computed(() => statusTexts[this.state().status] ?? '');
  /**
   * The reason is absent when the plan can be renewed, and the lookup then falls through to an
   * empty text.
   */
  protected readonly renewTooltip = computed(() => whyNoRenewal[this.state().ineligibleReason ?? ''] ?? '');
  protected readonly seatsLabel = computed(() =>
    this.isTutor() ? 'subscriptionOverview.status.tuteeSeats' : 'subscriptionOverview.status.seats',
  );
}
