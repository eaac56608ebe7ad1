/*
 * Switches one card between three views, and two signals decide which. Without a scan result the
 * scan view shows, with one the list, and with a result and a chosen pupil that pupil's records.
 * The views pass results and ids up through their outputs, and the handlers here write them to the
 * signals, so a view never switches to another by itself.
 */
import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvCardComponent } from '#app/kit/cards/card.component';
import { AdminCertDetailViewComponent } from './admin-cert-detail-view.component';
import { AdminCertQueueViewComponent } from './admin-cert-queue-view.component';
import { AdminCertScanViewComponent } from './admin-cert-scan-view.component';
import type { ScannedOrg } from './scanned-org';

/** Finds the pupils of a school whose certificates are wrong, and repairs them together or one by one. */
@Component({
  selector: 'qlv-admin-org-certificate-recalc',
  imports: [
    AdminCertDetailViewComponent,
    AdminCertQueueViewComponent,
    AdminCertScanViewComponent,
    DvCardComponent,
    TranslatePipe,
  ],
  template: `
    @let title = 'ADMIN.recalcOrg.title' | translate;
    <dv-card role="group" [attr.aria-label]="title" [cardTitle]="title" [margin]="false">
      @if (result(); as result) {
        @if (reviewed(); as userId) {
          <qlv-admin-cert-detail-view
            [userId]="userId"
            [scanResult]="result"
            (navigateToUser)="review($event)"
            (backToQueue)="reviewed.set(null)"
            (updateComplete)="showQueue($event)"
            (rescanned)="renew($event)"
          />
        } @else {
          <qlv-admin-cert-queue-view
            [scanResult]="result"
            [scrollToUserId]="lastReviewed()"
            (backToScan)="startAgain()"
            (reviewUser)="review($event)"
            (rescanRequested)="showQueue($event)"
          />
        }
      } @else {
        <qlv-admin-cert-scan-view (scanComplete)="showQueue($event)" />
      }
    </dv-card>
  `,
})
export class AdminOrgCertificateRecalcComponent {
  protected readonly result = signal<ScannedOrg | null>(null);
  /** The pupil whose records are shown; null while the list is shown. */
  protected readonly reviewed = signal<number | null>(null);
  /**
   * Outlives `reviewed`: going back to the list clears only that one, so the list can still scroll
   * to the pupil who was just left.
   */
  protected readonly lastReviewed = signal<number | null>(null);

  protected review(userId: number): void {
    this.reviewed.set(userId);
    this.lastReviewed.set(userId);
  }

  /** Takes a fresh list without leaving the pupil who is shown. */
  protected renew(result: ScannedOrg): void {
    this.result.set(result);
  }

  /**
   * Serves a first scan, a repeated one and a finished correction alike. Clearing `reviewed` is
   * what leads back from a pupil to the list.
   */
  protected showQueue(result: ScannedOrg): void {
    this.result.set(result);
    this.reviewed.set(null);
  }

  /**
   * `reviewed` needs no reset, because the list that asks for this shows only while it is null.
   */
  protected startAgain(): void {
    this.result.set(null);
    this.lastReviewed.set(null);
  }
}
