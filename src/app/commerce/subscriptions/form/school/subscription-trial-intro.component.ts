import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ProductLogosComponent } from '#app/commerce/subscriptions/form/product-logos.component';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';

/** What a trial brings; it stands above every step of a trial request. */
@Component({
  selector: 'qlv-subscription-trial-intro',
  imports: [ProductLogosComponent, SubscriptionPartComponent, SupportLinkComponent, TranslatePipe],
  template: `
    <qlv-subscription-part [title]="'subscriptionRenew.trial.freeSchoolTrial' | translate" [hideContinue]="true">
      <qlv-product-logos banner />
      <ul preCards>
        <li>{{ 'subscriptionRenew.trial.unlimitedStudentAccounts' | translate }}</li>
        <li>{{ 'subscriptionRenew.trial.unlimitedTeacherAccounts' | translate }}</li>
        <li>{{ 'subscriptionRenew.trial.trialNotRenewedAutomatically' | translate }}</li>
      </ul>
      <h3 card1>{{ 'subscriptionRenew.trial.getOffToFlyingStart' | translate }}</h3>
      <p card1>{{ 'subscriptionRenew.trial.makeSureReceiveEmails' | translate }} <qlv-support-link />.</p>
    </qlv-subscription-part>
  `,
  styles: `
    ul {
      margin: 0;
      padding-inline-start: 1.75em;
      list-style: '✅  ';
      line-height: 1.8;
    }
    h3 {
      margin-block-end: var(--space-2);
    }
  `,
})
export class SubscriptionTrialIntroComponent {}
