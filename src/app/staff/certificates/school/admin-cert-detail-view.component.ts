/*
 * Shows one pupil of a scan and works out the neighbours from the two inputs, the pupil's id and
 * the scanned list. The buttons change nothing here: they emit an id, and the parent answers by
 * setting a new `userId`. When the embedded recalculation reports that it is done, the school is
 * scanned again, and the list goes out through one of two outputs, depending on whether the same
 * pupil is still shown.
 */
import { Component, computed, DestroyRef, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { AdminUserCertificateRecalcComponent } from '#app/staff/certificates/user/admin-user-certificate-recalc.component';
import { CertAutoFixService } from './cert-auto-fix.service';
import { CertSortingService } from './cert-sorting.service';
import type { ScannedOrg } from './scanned-org';

const noticeMs = 5000;

/** Shows the certificate records of one pupil, with buttons that lead to the other pupils found. */
@Component({
  selector: 'qlv-admin-cert-detail-view',
  imports: [AdminUserCertificateRecalcComponent, DvIconComponent, MatButton, TranslatePipe],
  template: `
    <div class="cluster">
      <button matButton type="button" (click)="backToQueue.emit()">
        <dv-icon matButtonIcon fontIcon="arrow_back" />
        {{ 'ADMIN.recalcOrg.backToResults' | translate }}
      </button>
      @if (user(); as user) {
        <strong class="place">
          {{ 'ADMIN.recalcOrg.position' | translate: { current: place() + 1, total: users().length } }}:
          {{ user.firstName }} {{ user.lastName }}
        </strong>
      }
      <button matButton="outlined" type="button" [disabled]="!previous()" (click)="go(previous()?.userId)">
        {{ 'ADMIN.recalcOrg.previous' | translate }}
      </button>
      <button matButton="outlined" type="button" [disabled]="!next()" (click)="go(next()?.userId)">
        {{ 'ADMIN.recalcOrg.next' | translate }}
      </button>
      <button matButton="outlined" type="button" [disabled]="!nextIssue()" (click)="go(nextIssue()?.userId)">
        {{ 'ADMIN.recalcOrg.skip' | translate }}
      </button>
    </div>
    <qlv-admin-user-certificate-recalc [userId]="userId()" (updateComplete)="rescan()" />
  `,
  styles: `
    .place {
      flex: 1;
    }
  `,
  host: { class: 'stack' },
})
export class AdminCertDetailViewComponent {
  private readonly autoFix = inject(CertAutoFixService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly snackBar = inject(MatSnackBar);
  private readonly sorting = inject(CertSortingService);
  private readonly translate = inject(TranslateService);

  readonly userId = input.required<number>();
  readonly scanResult = input.required<ScannedOrg>();
  readonly navigateToUser = output<number>();
  readonly backToQueue = output<void>();
  /** Passes on the fresh list after the pupil was corrected, which leads back to it. */
  readonly updateComplete = output<ScannedOrg>();
  /** Passes on a fresh list that arrived after the user had gone on to another pupil. */
  readonly rescanned = output<ScannedOrg>();

  /** The pupils in the service's order, however the list on the other screen is sorted. */
  protected readonly users = computed(() => this.scanResult().results);
  /**
   * Counted from 0, and -1 if the pupil isn't in the list, as can happen once a fresh list leaves
   * out someone corrected.
   */
  protected readonly place = computed(() => this.users().findIndex(({ userId }) => userId === this.userId()));
  /**
   * Undefined at place -1, which hides the heading with name and position.
   */
  protected readonly user = computed(() => this.users()[this.place()]);
  /**
   * For the first pupil this reads index -1, which is undefined and so disables the button.
   */
  protected readonly previous = computed(() => this.users()[this.place() - 1]);
  /**
   * Needs the check for a user: at place -1 the next index would be 0, and the first pupil would
   * pass for the next one.
   */
  protected readonly next = computed(() => (this.user() ? this.users()[this.place() + 1] : undefined));
  /**
   * Looks further down the list without wrapping round. At place -1 it searches the whole list.
   */
  protected readonly nextIssue = computed(() =>
    this.users().find((user, place) => place > this.place() && this.sorting.hasIssues(user)),
  );

  protected go(userId: number | undefined): void {
    if (userId) this.navigateToUser.emit(userId);
  }

  protected async rescan(): Promise<void> {
    // Remembered before the wait, because the parent can change `userId` while the scan runs.
    const corrected = this.userId();
    // Starts as the old list, so that a failed scan still ends in an emit and the parent can carry
    // on with what it had.
    let result = this.scanResult();
    try {
      result = await this.autoFix.rescanOrganization(result);
    } catch (failure) {
      // Leaves out the message once the view is gone; the check below covers a scan that
      // succeeded.
      if (this.destroyRef.destroyed) return;
      console.error('Failed to rescan after update:', errorToText(failure));
      this.snackBar.open(
        this.translate.instant('ADMIN.recalcOrg.rescanError'),
        this.translate.instant('ADMIN.recalcOrg.close'),
        { duration: noticeMs, panelClass: 'error-snackbar' },
      );
    }
    if (this.destroyRef.destroyed) return;
    // If pupil 1 was corrected and pupil 2 is on screen by now, `rescanned` hands over the list
    // without leading the user away.
    if (this.userId() === corrected) this.updateComplete.emit(result);
    else this.rescanned.emit(result);
  }
}
