/*
 * Shows the outcome of a finished purchase and turns its intent, organisation type and product
 * texts into one set of wording for the template. Nothing is signed in here: the button's work
 * belongs to the parent, which hears of it through `login` and passes its progress back as
 * `loggingIn` and `loginError`.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { ToldDirective } from '#app/kit/focus/told.directive';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { ConfirmationConfig } from '#app/commerce/seats/seat-product-config';
import { PurchaseIntent, PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';

/**
 * Translation keys, not finished texts, apart from `url`, which is a ready address and is absent
 * for a step without a link.
 */
interface Wording {
  headline: string;
  heading: string;
  steps: { key: string; url?: string }[];
  button: string;
}

/** The last screen of a purchase: what has been bought, what comes next, and the button that leads there. */
@Component({
  selector: 'qlv-confirmation-success',
  imports: [DvIconComponent, MatProgressSpinner, ToldDirective, TranslatePipe],
  templateUrl: './confirmation-success.component.html',
  styleUrl: './confirmation-success.component.scss',
})
export class ConfirmationSuccessComponent {
  readonly email = input<string>();
  readonly guideUrl = input<string>(environment.menuLinks.helpCentreHome);
  readonly loggingIn = input.required<boolean>();
  readonly loginError = input<string | null>();
  readonly intent = input.required<PurchaseIntent>();
  readonly productConfig = input.required<ConfirmationConfig>();
  readonly orgType = input<PurchaseOrgType>(PurchaseOrgType.FAMILY);

  readonly login = output<void>();

  protected readonly particles = [0, 1, 2, 3, 4, 5];
  /**
   * An organisation type with the value `tutor` gives `seatPurchase.terms.tutor.plural`.
   */
  protected readonly learnersKey = computed(() => `seatPurchase.terms.${this.orgType()}.plural`);

  /** The texts of this screen. After more seats or a renewal they are its own, otherwise those of the product. */
  protected readonly wording = computed((): Wording => {
    const texts = 'seatPurchase.steps.confirmation.success.';
    const { welcomeKey, whatsNextKey, whatsNextSteps, continueButtonKey, addProductButtonKey } = this.productConfig();
    switch (this.intent()) {
      case PurchaseIntent.ADD_SEATS:
        // The heading is still the product's. Each organisation type other than TUTOR gets the
        // `manageFamily` button.
        return {
          headline: texts + 'seatsAdded',
          heading: whatsNextKey,
          steps: [{ key: texts + 'seatsAvailable' }, { key: texts + 'addMoreLearners' }],
          button: texts + (this.orgType() === PurchaseOrgType.TUTOR ? 'manageTutees' : 'manageFamily'),
        };
      case PurchaseIntent.RENEWAL:
        return {
          headline: texts + 'renewed',
          heading: texts + 'allSet',
          steps: [{ key: texts + 'renewedForAYear' }, { key: texts + 'dataUnchanged' }],
          button: texts + 'backToDashboard',
        };
      default: {
        // False for other intents, and possibly a missing or empty key for ADD_PRODUCT. In each of
        // these cases the `||` below falls back to the product's ordinary button.
        const added = this.intent() === PurchaseIntent.ADD_PRODUCT && addProductButtonKey;
        // A step's `url` is a function that receives the guide's address; a step without one keeps
        // `url` undefined.
        return {
          headline: welcomeKey,
          heading: whatsNextKey,
          steps: whatsNextSteps.map(({ key, url }) => ({ key, url: url?.({ guideUrl: this.guideUrl() }) })),
          button: added || continueButtonKey,
        };
      }
    }
  });
}
