/*
 * Shows parents two cards, one leading to the pupils' sign-in and one to buying a family plan.
 * Which service is running decides, once at creation, the set of links and whether the sign-in
 * link in the text opens in the same tab. Only the family price comes later: it is loaded for the
 * VAT rate given from outside, and its sentence is left out until there is a value.
 */
import { Component, inject, input, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { cogwickPlaySite } from '#app/core/config/cogwick-play-site';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';

/**
 * Seats for which the family price is asked; the card offers no choice of another number.
 */
const defaultSeatCount = 3;

/** Leads parents who have opened the schools' form by mistake to the pupils' sign-in or to the family plan. */
@Component({
  selector: 'qlv-parents-card',
  imports: [MatButton, SubscriptionPartComponent, TranslatePipe],
  template: `
    <qlv-subscription-part [title]="'subscriptionRenew.parents' | translate" [cardCount]="2" [hideContinue]="true">
      <div card1 class="stack">
        <p>
          {{ 'subscriptionRenew.checkWithYourChildsTeacherForExistingAccess' | translate }}
          <a rel="noopener noreferrer" [href]="links.signIn" [target]="isCogwick ? '_self' : '_blank'">{{
            'subscriptionRenew.logInHere' | translate
          }}</a>
          {{ 'subscriptionRenew.cannotProvideChildLoginForDataProtectionReasons' | translate }}
        </p>
        <a matButton="filled" target="_blank" rel="noopener noreferrer" [href]="links.signIn">
          {{ 'subscriptionRenew.loginToSchoolPupilAccount' | translate }}
        </a>
      </div>
      <div card2 class="stack">
        <p>
          @if (familyPrice.hasValue()) {
            {{ 'subscriptionRenew.likeAccessForYourFamily2' | translate: { price: familyPrice.value() } }}
          }
          <a target="_blank" rel="noopener noreferrer" [href]="links.about">{{
            'subscriptionRenew.findOutMoreHere' | translate
          }}</a>
          {{ 'subscriptionRenew.weDontProvideFreeTrialsForFamilies' | translate }}
        </p>
        <a matButton="filled" target="_blank" rel="noopener noreferrer" [href]="links.buy">
          {{ 'subscriptionRenew.purchaseFamilyPlan' | translate }}
        </a>
      </div>
      <strong>{{ 'subscriptionRenew.notSignUpForSchoolTrialAsParent' | translate }}</strong>
    </qlv-subscription-part>
  `,
})
export class ParentsCardComponent {
  private readonly subscriptions = inject(SubscriptionService);

  readonly vatPercent = input(0);

  protected readonly isCogwick = inject(AppStore).appInfo.build.service === 'cogwick';
  /**
   * Both branches need the same three keys, since the template reads them without asking for the
   * service. Field initialisers run in order, so `isCogwick` must stay above.
   */
  protected readonly links = this.isCogwick
    ? {
        signIn: `${cogwickPlaySite()}/#/account/search-school`,
        about: `${environment.cogwickPublicSite}/families`,
        buy: `${cogwickPlaySite()}/#/account/family-subscription`,
      }
    : {
        signIn: routePaths.auth.schoolStudent,
        about: `${environment.marketingSite}/page/purchase`,
        buy: '/register/family',
      };
  /**
   * While the price loads or after a failure `hasValue()` is false, so the card keeps its links
   * and lacks only the price.
   */
  protected readonly familyPrice = resource({
    // Reading the input here loads the price again when the VAT rate changes: going from 0 to 20
    // sends `{ vatPercent: 20, seatCount: 3 }`.
    params: () => ({ vatPercent: this.vatPercent(), seatCount: defaultSeatCount }),
    loader: ({ params }) => this.subscriptions.loadPlanPrice('family', params),
  });
}
