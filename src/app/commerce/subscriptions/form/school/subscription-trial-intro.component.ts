import { Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { ProductLogosComponent } from '#app/commerce/subscriptions/form/product-logos.component';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';

/** Says what a trial includes. It stands above all steps of a trial request. */
@Component({
  selector: 'qlv-subscription-trial-intro',
  imports: [MatIcon, ProductLogosComponent, SubscriptionPartComponent, SupportLinkComponent, TranslatePipe],
  template: `
    <qlv-subscription-part [title]="'subscriptionRenew.trial.freeSchoolTrial' | translate" [hideContinue]="true">
      <qlv-product-logos banner />
      <ul preCards>
        <li><mat-icon>check_box</mat-icon>{{ 'subscriptionRenew.trial.unlimitedStudentAccounts' | translate }}</li>
        <li><mat-icon>check_box</mat-icon>{{ 'subscriptionRenew.trial.unlimitedTeacherAccounts' | translate }}</li>
        <li><mat-icon>check_box</mat-icon>{{ 'subscriptionRenew.trial.trialNotRenewedAutomatically' | translate }}</li>
      </ul>
      <h3 card1>{{ 'subscriptionRenew.trial.getOffToFlyingStart' | translate }}</h3>
      <p card1>{{ 'subscriptionRenew.trial.makeSureReceiveEmails' | translate }} <qlv-support-link />.</p>
    </qlv-subscription-part>
  `,
  styles: `
    ul {
      margin: 0;
      padding: 0;
    }
    li {
      display: flex;
      gap: var(--space-2);
      padding-block: var(--space-1);
    }
    mat-icon {
      flex: none;
      color: var(--success);
    }
    h3 {
      margin-block-end: var(--space-2);
    }
  `,
})
export class SubscriptionTrialIntroComponent {}
