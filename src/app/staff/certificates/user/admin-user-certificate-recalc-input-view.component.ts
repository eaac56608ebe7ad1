/*
 * Turns a pupil id, given or typed, into a request, and a resource loads the records whenever that
 * request changes. The result leaves through `recordsFetched` rather than as the resource's value;
 * the resource serves for the loading state, errors and cancelling. Before each load it waits for
 * corrections of the same pupil that are still under way. The typed text, the invalid mark and the
 * request all start afresh when `initialUserId` changes.
 */
import { Component, computed, inject, input, linkedSignal, output, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { failureText } from '#app/core/net/clients/server-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { CertConfirmationService } from './cert-confirmation.service';
import { type CertRecordsData, findDuplicateGroups } from './duplicate-groups';

/** Loads a pupil's certificate records: at once if it is given a pupil, otherwise after their id has been typed. */
@Component({
  selector: 'qlv-admin-user-certificate-recalc-input-view',
  imports: [ButtonSpinnerComponent, DvIconComponent, MatButton, MatInputModule, TranslatePipe],
  template: `
    <form class="cluster" novalidate (submit)="$event.preventDefault(); fetchUserRecords()">
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'ADMIN.recalcUser.userId' | translate }}</mat-label>
        <input
          matInput
          #field
          type="number"
          min="1"
          [placeholder]="'ADMIN.recalcUser.userIdPlaceholder' | translate"
          [value]="typed()"
          [disabled]="records.isLoading()"
          (input)="typed.set(field.value)"
        />
      </mat-form-field>
      <button matButton="filled" [disabled]="records.isLoading() || !typed()">
        @if (records.isLoading()) {
          <qlv-button-spinner matButtonIcon />
        } @else {
          <dv-icon matButtonIcon fontIcon="search" />
        }
        {{ (records.isLoading() ? 'ADMIN.recalcUser.fetching' : 'ADMIN.recalcUser.fetch') | translate }}
      </button>
    </form>
    @if (error(); as text) {
      <p class="text-danger" role="alert"><dv-icon fontIcon="error" /> {{ text }}</p>
    }
  `,
  host: { class: 'stack' },
})
export class AdminUserCertificateRecalcInputViewComponent {
  private readonly admin = inject(AdminApi);
  private readonly confirmations = inject(CertConfirmationService);
  private readonly translate = inject(TranslateService);

  readonly initialUserId = input<number | null>(null);
  readonly recordsFetched = output<CertRecordsData>();

  protected readonly typed = linkedSignal<number | null, string>({
    source: this.initialUserId,
    // A given id of 7 fills the field with "7". If the id becomes null, what stood in the field
    // stays.
    computation: (id, before) => (id ? String(id) : (before?.value ?? '')),
  });
  private readonly isInvalid = linkedSignal<number | null, boolean>({
    source: this.initialUserId,
    // A new pupil from outside takes away the complaint about an earlier typed id.
    computation: () => false,
  });
  /** The pupil asked for. It is an object, so that the same pupil can be loaded again. */
  private readonly request = linkedSignal<{ userId: number } | undefined>(() => {
    const userId = this.initialUserId();
    // An undefined request keeps the resource idle, so nothing is loaded until an id is submitted.
    return userId ? { userId } : undefined;
  });
  protected readonly records = resource({
    params: this.request,
    loader: async ({ params: { userId }, abortSignal }) => {
      // Without this wait, the records could be read while a correction is still changing them,
      // and the screen would show a state that is soon outdated.
      await this.confirmations.settled(userId);
      // The wait can be long. If another pupil has been asked for since, this request is no longer
      // sent.
      if (abortSignal.aborted) return;
      const reply = await this.admin.getCertificateRecalcPreview(userId);
      // Checked again after the reply: a late answer for an earlier pupil would otherwise be
      // emitted over the newer one.
      if (!reply || abortSignal.aborted) return;
      // A reply may leave out either list; the steps after this one can then rely on arrays.
      const { currentRecords = [], newRecords = [] } = reply;
      const duplicateGroups = findDuplicateGroups(currentRecords);
      this.recordsFetched.emit({ userId, currentRecords, newRecords, duplicateGroups });
    },
  });
  protected readonly error = computed((): string | null => {
    // Comes first, so that an invalid id isn't hidden by the error of an earlier load.
    if (this.isInvalid()) return this.translate.instant('ADMIN.recalcUser.invalidUserId');
    const failure = this.records.error();
    return failure ? (failureText(failure) ?? this.translate.instant('ADMIN.recalcUser.fetchFailed')) : null;
  });

  protected fetchUserRecords(): void {
    const userId = Number(this.typed());
    // An empty field becomes 0 and is refused, as are "-4" and "1.5"; "12" passes.
    const isValid = Number.isSafeInteger(userId) && userId > 0;
    this.isInvalid.set(!isValid);
    // Always a new object, so submitting the same id loads again, for instance after a failure. An
    // invalid id withdraws the request instead.
    this.request.set(isValid ? { userId } : undefined);
  }
}
