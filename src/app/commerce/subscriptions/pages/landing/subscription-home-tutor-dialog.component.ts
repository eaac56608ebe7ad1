/*
 * Shows two pieces of advice, the second with a link to support, and one button that leads on to
 * the registration. The button goes through the router and then closes the dialog by its own
 * reference, so whoever opened it has nothing to do afterwards.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';

/** Advises tutors with few tutees to take the family plan. No screen opens this dialog yet. */
@Component({
  selector: 'qlv-subscription-home-tutor-dialog',
  imports: [DialogComponent, MatButton, SupportLinkComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'subscriptionHome.tutors' | translate" [pink]="true">
      <div class="stack">
        <p class="paper">{{ 'subscriptionHome.fewTutees' | translate }}</p>
        <p class="paper">{{ 'subscriptionHome.manyTutees' | translate }} <qlv-support-link /></p>
      </div>
      <button actions matButton="filled" type="button" (click)="family()">
        {{ 'subscriptionHome.toFamilyPlan' | translate }}
      </button>
    </qlv-dialog>
  `,
})
export class SubscriptionHomeTutorDialogComponent {
  private readonly dialog = inject(MatDialogRef);
  private readonly router = inject(Router);

  /**
   * The navigation isn't awaited, so the dialog closes at once and doesn't depend on how the
   * navigation ends.
   */
  protected family(): void {
    void this.router.navigateByUrl('/registration');
    this.dialog.close();
  }
}
