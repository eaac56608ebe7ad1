import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';

/** Advises tutors with few tutees to take the family plan. No screen opens this dialog yet. */
@Component({
  selector: 'qlv-subscription-home-tutor-dialog',
  imports: [DialogComponent, MatButton, SupportLinkComponent],
  template: `
    <qlv-dialog title="Tutors" [pink]="true">
      <div class="stack">
        <p class="paper">If you have 3 or fewer tutees your best option is the Family Plan.</p>
        <p class="paper">For more than 3 tutees please email <qlv-support-link /></p>
      </div>
      <button actions matButton="filled" type="button" (click)="family()">Continue with family subscription</button>
    </qlv-dialog>
  `,
})
export class SubscriptionHomeTutorDialogComponent {
  private readonly dialog = inject(MatDialogRef);
  private readonly router = inject(Router);

  protected family(): void {
    void this.router.navigateByUrl('/registration');
    this.dialog.close();
  }
}
