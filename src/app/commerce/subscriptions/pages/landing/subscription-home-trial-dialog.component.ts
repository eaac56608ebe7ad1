/*
 * Sorts visitors who ask for a trial into five groups and shows each a card with its way forward.
 * Schools, tutors and families get a link to their own registration page, children are told that
 * requests must come from adults, and everyone else is pointed to support. The texts stand at
 * once; only the tutor's price is fetched, and it is added when it arrives.
 */
import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';

/** Says who can have a trial and what all others can do. */
@Component({
  selector: 'qlv-subscription-home-trial-dialog',
  imports: [DialogComponent, MatButton, RouterLink, SupportLinkComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'COMMON.trial' | translate" [pink]="true" [actions]="false">
      <div class="cards">
        <section class="paper">
          <h3>{{ 'subscriptionHome.children' | translate }}</h3>
          <p>
            {{ 'subscriptionHome.adultsOnly' | translate }}
          </p>
          <strong>{{ 'subscriptionHome.noRequestsOfChildren' | translate }}</strong>
        </section>
        <section class="paper">
          <h3>{{ 'subscriptionHome.schools' | translate }}</h3>
          <p>
            {{ 'subscriptionHome.schoolTrialHolds' | translate }}
          </p>
          <a matButton="filled" routerLink="/register/school/trial" (click)="dialog.close()">{{
            'subscriptionHome.schoolTrial' | translate
          }}</a>
        </section>
        <section class="paper">
          <h3>{{ 'subscriptionHome.tutors' | translate }}</h3>
          <p>
            {{ 'subscriptionHome.tutorPlan' | translate }}
            @if (tutorPrice.hasValue()) {
              {{ 'subscriptionHome.tutorPrice' | translate: { price: tutorPrice.value() } }}
            }
          </p>
          <a matButton="filled" routerLink="/register/tutor" (click)="dialog.close()">{{
            'subscriptionHome.purchaseTutorPlan' | translate
          }}</a>
        </section>
        <section class="paper">
          <h3>{{ 'subscriptionHome.familyAndHomeSchools' | translate }}</h3>
          <p>
            {{ 'subscriptionHome.familyPlan' | translate }}
          </p>
          <a matButton="filled" routerLink="/register/family" (click)="dialog.close()">{{
            'subscriptionHome.purchaseFamilyPlan' | translate
          }}</a>
        </section>
        <section class="paper">
          <h3>{{ 'subscriptionHome.other' | translate }}</h3>
          <p>
            {{ 'subscriptionHome.otherOrganisation' | translate }} <qlv-support-link />
            {{ 'subscriptionHome.otherOrganisationWhy' | translate }}
          </p>
        </section>
      </div>
    </qlv-dialog>
  `,
  styles: `
    .cards {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-3);
    }
    section {
      display: flex;
      flex: 1 1 15rem;
      flex-direction: column;
      gap: var(--space-3);
      padding: var(--space-4);
      overflow-wrap: anywhere;
    }
    a {
      margin-block-start: auto;
    }
  `,
})
export class SubscriptionHomeTrialDialogComponent {
  /**
   * Each registration link closes the dialog in its click handler while routerLink does the
   * navigating. Both are needed, because a Material dialog closes by itself when the user goes
   * back or forward in the history, but usually not when a router link is followed. The reference
   * is provided only to components opened through MatDialog, so this one can't be placed in a
   * template on its own.
   */
  protected readonly dialog = inject(MatDialogRef);
  private readonly subscriptions = inject(SubscriptionService);

  /**
   * Has no params, so it loads once for each opening of the dialog. The template reads the value
   * only behind hasValue, which is false during loading and after a failure. The sentence with the
   * price is then left out, and the tutor's card with its link works without it.
   */
  protected readonly tutorPrice = resource({
    // Asks for the price of a single seat, so a tutor who wants more seats can't take this figure
    // for the total.
    loader: () => this.subscriptions.loadPlanPrice('tutor', { seatCount: 1 }),
  });
}
