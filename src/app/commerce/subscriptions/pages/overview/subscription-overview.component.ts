/*
 * Puts the title above the product cards and limits the page to a width of 900 pixels. It loads
 * nothing itself, as both parts get their data on their own.
 */
import { Component, inject } from '@angular/core';
import { SubscriptionOverviewActiveComponent } from './subscription-overview-active.component';
import { AppStore } from '#app/core/state/app.store';
import { SubscriptionsHeadComponent } from './subscriptions-head.component';

/** The page that shows a school its subscriptions. */
@Component({
  selector: 'qlv-subscription-overview',
  imports: [SubscriptionOverviewActiveComponent, SubscriptionsHeadComponent],
  template: `
    <qlv-subscriptions-head />
    <qlv-subscription-overview-active />
  `,
  host: { class: 'work-page', '[style.--page-width.px]': '900' },
})
export class SubscriptionOverviewComponent {
  constructor() {
    // Applies as soon as the page is created, before its parts are rendered.
    inject(AppStore).fullHeight = false;
  }
}
