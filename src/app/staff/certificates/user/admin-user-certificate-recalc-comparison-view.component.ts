/*
 * Lets staff adjust a proposed correction and then has it applied. The working state lives in a
 * `CertCorrection` built on the input records; the handlers here pass clicks to it and turn a
 * refused change into a message. Confirming sends the result through `CertConfirmationService`,
 * along with the current records. One error line serves both refused changes and failed
 * confirmations, and any new change clears what stood there. A confirmation can outlast this
 * screen, so its end is handled differently once the component is destroyed.
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import type { Phrase } from '#app/core/display/wording';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';
import { action } from '#app/kit/state/action';
import { UnknownOutcomeError } from '#app/kit/state/despite-lost-answer';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { CertConfirmationService } from './cert-confirmation.service';
import { CertCorrection, type CurrentRow, type FinalRow } from './cert-correction';
import { CurrentRecordsComponent } from './current-records.component';
import type { CertRecordsData } from './duplicate-groups';
import { FinalRecordsComponent } from './final-records.component';
import { ManualCertRecordComponent } from './manual-cert-record.component';
import type { ManualRecord } from './manual-record';

/**
 * Shows a pupil's certificate records beside the corrected ones. Both can be changed before the service applies them.
 */
@Component({
  selector: 'qlv-admin-user-certificate-recalc-comparison-view',
  imports: [
    ButtonSpinnerComponent,
    CurrentRecordsComponent,
    DvAlertComponent,
    DvIconComponent,
    FinalRecordsComponent,
    ManualCertRecordComponent,
    MatButton,
    TranslatePipe,
  ],
  templateUrl: './admin-user-certificate-recalc-comparison-view.component.html',
  styleUrl: './admin-user-certificate-recalc-comparison-view.component.scss',
  host: { class: 'stack' },
})
export class AdminUserCertificateRecalcComparisonViewComponent {
  private readonly confirmations = inject(CertConfirmationService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly notices = inject(NoticesService);
  private readonly translate = inject(TranslateService);

  readonly recordsData = input.required<CertRecordsData>();
  readonly userId = input.required<number>();
  readonly updateComplete = output<void>();
  readonly backToInput = output<void>();

  /**
   * Gets the input signal itself, not its value: a required input can't be read yet while the
   * class is being constructed.
   */
  protected readonly correction = new CertCorrection(this.recordsData);
  protected readonly isAdding = signal(false);
  private readonly refusal = signal<Phrase | null>(null);
  /**
   * An arrow function keeps `this` when it is handed on as a value.
   */
  protected readonly isLevelTaken = (level: number) => this.correction.willCreateDuplicate(level);

  protected readonly confirmUpdates = action(
    async () => {
      this.refusal.set(null);
      // Read before the wait, so that a late notice names the pupil whose corrections were sent,
      // even if the input has changed since.
      const userId = this.userId();
      try {
        await this.confirmations.confirm(userId, this.correction.confirmation(), this.recordsData().currentRecords);
      } catch (failure) {
        // Once the screen is gone, its error line can't be seen, so the failure is told in a
        // notice instead.
        if (this.destroyRef.destroyed) this.tellLate(failure, userId);
        // Thrown on so that `confirmUpdates` records it; `failure` below takes it from there.
        throw failure;
      }
      // Angular throws if an output emits after its component was destroyed.
      if (!this.destroyRef.destroyed) this.updateComplete.emit();
    },
    { inline: true },
  );
  /** Why the service didn't apply the corrections. The next change on the screen clears it. */
  private readonly failure = linkedSignal(() => this.confirmUpdates.failure());
  /**
   * A refused change comes before a failed confirmation. For an unknown outcome the prepared text
   * is shown; otherwise the error's own message, or the general phrase if that is empty.
   */
  protected readonly error = computed((): string | null => {
    const refusal = this.refusal();
    if (refusal) return this.translate.instant(refusal.key, refusal.params);
    const failure = this.failure();
    if (failure?.error instanceof UnknownOutcomeError) return failure.text;
    return failure && ((failure.error as Error).message || this.translate.instant('ADMIN.recalcUser.confirmFailed'));
  });

  /** Tells users in a notice that corrections failed, if they have gone on and no longer see this screen. */
  private tellLate(failure: unknown, userId: number): void {
    const title = { key: 'ADMIN.recalcUser.recordsOf', params: { userId } };
    const message = refusalPhrase((failure as Error).cause) ?? { key: 'ADMIN.recalcUser.confirmFailed' };
    void this.notices.failure(failure, { title, message });
  }

  protected toggleCurrent(row: CurrentRow): void {
    this.tellIfTaken(this.correction.toggleManualDelete(row), row.corrected.level);
  }

  protected toggleFinal({ record, kind }: FinalRow): void {
    // Taking a record back can fail, because its level may have been filled in the meantime. The
    // other two kinds only take a record out, so they have no such check.
    if (kind === 'excluded') return this.tellIfTaken(this.correction.include(record), record.level);
    if (kind === 'manual') this.correction.removeManual(record);
    if (kind === 'filled') this.correction.exclude(record);
    this.tell(null);
  }

  protected add(record: ManualRecord): void {
    const isAdded = this.correction.add(record);
    this.tellIfTaken(isAdded, record.level);
    // A refused record leaves the form open. If level 3 is taken, `add` returns false, the message
    // names level 3, and `isAdding` stays true.
    this.isAdding.set(!isAdded);
  }

  private tellIfTaken(isDone: boolean, level: number): void {
    this.tell(isDone ? null : { key: 'ADMIN.recalcUser.levelTaken', params: { level } });
  }

  private tell(refusal: Phrase | null): void {
    this.refusal.set(refusal);
    // Overrides the linked signal only until `confirmUpdates` has a new failure to report.
    this.failure.set(null);
  }
}
