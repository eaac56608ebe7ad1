import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { RouterLink } from '@angular/router';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';

/** Says who can have a trial and what all others can do. */
@Component({
  selector: 'qlv-subscription-home-trial-dialog',
  imports: [DialogComponent, MatButton, RouterLink, SupportLinkComponent],
  template: `
    <qlv-dialog title="Trial" [pink]="true" [actions]="false">
      <div class="cards">
        <section class="paper">
          <h3>Children</h3>
          <p>
            If you are not an adult, you are not permitted to sign up for a trial as it goes against the rules we have
            to protect you.
          </p>
          <strong>We will not accept trial requests from children.</strong>
        </section>
        <section class="paper">
          <h3>Schools</h3>
          <p>
            You get the full package (subscription and all three bolt-ons), typically for 4 weeks. The trial allows for
            unlimited pupil and teacher accounts.
          </p>
          <a matButton="filled" routerLink="/register/school/trial" (click)="dialog.close()">School Trial</a>
        </section>
        <section class="paper">
          <h3>Tutors</h3>
          <p>
            Rather than beginning a trial, please take out a Tutor Plan.
            @if (tutorPrice.hasValue()) {
              Tutee seats are {{ tutorPrice.value() }} each (minimum 3 seats) for 12 months and more can be added (at a
              part-year cost) during your subscription.
            }
          </p>
          <a matButton="filled" routerLink="/register/tutor" (click)="dialog.close()">Purchase tutor plan</a>
        </section>
        <section class="paper">
          <h3>Family and Home Schools</h3>
          <p>
            Rather than beginning a trial, please take out a Family Plan (allowing for 3 child and 2 adult accounts).
            Refunds available in the first 30 days.
          </p>
          <a matButton="filled" routerLink="/register/family" (click)="dialog.close()">Purchase family plan</a>
        </section>
        <section class="paper">
          <h3>Other</h3>
          <p>
            If you belong to another organisation, such as an education body, please email <qlv-support-link /> so that
            we can give you the best advice and package.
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
  protected readonly dialog = inject(MatDialogRef);
  private readonly subscriptions = inject(SubscriptionService);

  protected readonly tutorPrice = resource({
    loader: () => this.subscriptions.loadPlanPrice('tutor', { seatCount: 1 }),
  });
}
