/*
 * One nullable signal, `records`, decides which of three child views is on screen, so no step
 * counter has to be kept in line with the data. Null shows the input view, data with an unchosen
 * duplicate group shows the duplicate view, and other data goes to the comparison view. The
 * children report through outputs, this component replaces the signal's value, and the template
 * follows. Going back from either later view sets null, which drops the loaded records together
 * with the choices made.
 */
import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvCardComponent } from '#app/kit/cards/card.component';
import { AdminUserCertificateRecalcComparisonViewComponent } from './admin-user-certificate-recalc-comparison-view.component';
import {
  AdminUserCertificateRecalcDuplicateViewComponent,
  type DuplicateChoices,
} from './admin-user-certificate-recalc-duplicate-view.component';
import { AdminUserCertificateRecalcInputViewComponent } from './admin-user-certificate-recalc-input-view.component';
import type { CertRecordsData } from './duplicate-groups';

/**
 * Repairs the certificate records of one pupil in three steps: it loads them, asks which duplicates to keep, and shows
 * what will change.
 */
@Component({
  selector: 'qlv-admin-user-certificate-recalc',
  imports: [
    AdminUserCertificateRecalcComparisonViewComponent,
    AdminUserCertificateRecalcDuplicateViewComponent,
    AdminUserCertificateRecalcInputViewComponent,
    DvCardComponent,
    TranslatePipe,
  ],
  template: `
    <dv-card [cardTitle]="'ADMIN.recalcUser.title' | translate" [margin]="false">
      @if (records(); as data) {
        @if (hasOpenDuplicates()) {
          <qlv-admin-user-certificate-recalc-duplicate-view
            [recordsData]="data"
            (duplicatesResolved)="resolve(data, $event)"
            (backToInput)="records.set(null)"
          />
        } @else {
          <qlv-admin-user-certificate-recalc-comparison-view
            [recordsData]="data"
            [userId]="data.userId"
            (updateComplete)="finish()"
            (backToInput)="records.set(null)"
          />
        }
      } @else {
        <qlv-admin-user-certificate-recalc-input-view
          [initialUserId]="userId()"
          (recordsFetched)="records.set($event)"
        />
      }
    </dv-card>
  `,
})
export class AdminUserCertificateRecalcComponent {
  readonly userId = input<number | null>(null);
  /** Says that the service has applied the corrections. */
  readonly updateComplete = output<void>();

  /** The records to correct; null until they are loaded, and again when another pupil is chosen. */
  protected readonly records = linkedSignal<number | null, CertRecordsData | null>({
    source: this.userId,
    // Runs again when `userId` changes; between such changes the values set from the template
    // stand.
    computation: () => null,
  });
  /**
   * False for an empty list of groups, so records without duplicates go straight to the
   * comparison. The test is against null because null alone means that nobody has chosen.
   */
  protected readonly hasOpenDuplicates = computed(() =>
    this.records()?.duplicateGroups.some(({ selectedRecordId }) => selectedRecordId === null),
  );

  /**
   * A level missing from `chosen` becomes null again, which keeps the duplicate view open instead
   * of passing on a half-made choice.
   */
  protected resolve(data: CertRecordsData, chosen: DuplicateChoices): void {
    const duplicateGroups = data.duplicateGroups.map((group) => ({
      ...group,
      selectedRecordId: chosen[group.level] ?? null,
    }));
    this.records.set({ ...data, duplicateGroups });
  }

  /**
   * Clears first, since these records show the state before the correction; listeners to the
   * output then find the first step again.
   */
  protected finish(): void {
    this.records.set(null);
    this.updateComplete.emit();
  }
}
