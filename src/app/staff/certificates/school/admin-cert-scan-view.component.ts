/*
 * Collects a school and optionally one of its classes, runs the scan and emits the reply to the
 * parent. The school's id drives the rest: setting it loads the classes and resets the chosen
 * class. Loading classes and scanning fail separately, each with its own message, so a school can
 * still be scanned as a whole when its classes can't be loaded.
 */
import { Component, computed, DestroyRef, inject, linkedSignal, output, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import type { ScannedOrg } from './scanned-org';

/** Asks which school and which of its classes to search for wrong certificates. */
@Component({
  selector: 'qlv-admin-cert-scan-view',
  imports: [ButtonSpinnerComponent, DvIconComponent, MatButton, MatInputModule, MatSelectModule, TranslatePipe],
  template: `
    <form class="cluster" novalidate (submit)="$event.preventDefault(); scan()">
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'ADMIN.recalcOrg.orgId' | translate }}</mat-label>
        <input
          matInput
          #org
          type="number"
          min="1"
          [placeholder]="'ADMIN.recalcOrg.orgIdPlaceholder' | translate"
          [disabled]="scan.busy()"
          (input)="orgId.set(+org.value || null)"
        />
      </mat-form-field>
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'ADMIN.recalcOrg.band' | translate }}</mat-label>
        <mat-select
          canSelectNullableOptions
          [value]="bandId()"
          [disabled]="!orgId() || bands.isLoading()"
          (valueChange)="bandId.set($event)"
        >
          <mat-option [value]="null">{{ 'ADMIN.recalcOrg.allBands' | translate }}</mat-option>
          @for (band of bandList(); track band.id) {
            <mat-option [value]="band.id">{{ band.name }}</mat-option>
          }
        </mat-select>
        @if (bands.isLoading()) {
          <mat-hint>{{ 'ADMIN.recalcOrg.loadingBands' | translate }}</mat-hint>
        }
      </mat-form-field>
      <button matButton="filled" [disabled]="!orgId() || scan.busy()">
        @if (scan.busy()) {
          <qlv-button-spinner matButtonIcon />
        } @else {
          <dv-icon matButtonIcon fontIcon="search" />
        }
        {{ (scan.busy() ? 'ADMIN.recalcOrg.scanning' : 'ADMIN.recalcOrg.scan') | translate }}
      </button>
    </form>
    @if (!bands.isLoading() && bands.error(); as failure) {
      <p class="text-danger" role="alert">
        {{ failure.message }}
        <button matButton type="button" (click)="bands.reload()">{{ 'COMMON.tryAgain' | translate }}</button>
      </p>
    }
    @if (error(); as text) {
      <p class="text-danger" role="alert"><dv-icon fontIcon="error" /> {{ text }}</p>
    }
    <section class="help">
      <h3>{{ 'ADMIN.recalcOrg.howItWorks' | translate }}</h3>
      <ul>
        <li>{{ 'ADMIN.recalcOrg.howItWorks1' | translate }}</li>
        <li>{{ 'ADMIN.recalcOrg.howItWorks2' | translate }}</li>
        <li>{{ 'ADMIN.recalcOrg.howItWorks3' | translate }}</li>
        <li>{{ 'ADMIN.recalcOrg.howItWorks4' | translate }}</li>
      </ul>
    </section>
  `,
  styles: `
    mat-form-field {
      inline-size: 260px;
    }
    .help {
      padding: var(--space-3) var(--space-4);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
    }
    ul {
      margin: var(--space-2) 0 0;
      padding-inline-start: var(--space-5);
    }
  `,
  host: { class: 'stack' },
})
export class AdminCertScanViewComponent {
  private readonly admin = inject(AdminApi);
  private readonly destroyRef = inject(DestroyRef);
  private readonly translate = inject(TranslateService);

  /**
   * Carries the reply together with the ids searched for, so the receiver knows which search the
   * list belongs to.
   */
  readonly scanComplete = output<ScannedOrg>();

  /**
   * Null while the field is empty: `+''` is 0, and `0 || null` gives null. The class list and the
   * button are locked until there is a number.
   */
  protected readonly orgId = signal<number | null>(null);
  /**
   * Runs again whenever the school changes, and aborts the load under way, so a slow reply for an
   * earlier school can't replace the classes of the current one.
   */
  protected readonly bands = resource({
    // Undefined keeps the resource idle, so no request goes out without a school.
    params: () => this.orgId() ?? undefined,
    loader: ({ params }) => this.admin.getOrgBands(params),
  });
  /**
   * Reading `value()` of a resource in its error state throws. Asking `hasValue()` first gives an
   * empty list then, and also while nothing has loaded.
   */
  protected readonly bandList = computed(() => (this.bands.hasValue() ? this.bands.value() : []));
  /** The chosen class; null for all classes. Choosing another school resets it. */
  protected readonly bandId = linkedSignal<number | null, number | null>({
    source: this.orgId,
    // Ignores the new id on purpose: a class belongs to one school, so its id must not be sent
    // along with another.
    computation: () => null,
  });

  /**
   * The template reads `busy()` from this to lock the button and the school field, and `error`
   * below reads its failure.
   */
  protected readonly scan = action(
    async () => {
      // Both are read before the request, because the class can still be changed while the scan
      // runs.
      const [orgId, bandId] = [this.orgId(), this.bandId()];
      if (!orgId) return;
      // Spreading null adds nothing, so all classes of school 7 give `{ orgId: 7 }`, and class 3
      // gives `{ orgId: 7, bandId: 3 }`.
      const request = { orgId, ...(bandId && { bandId }) };
      const reply = await this.admin.scanCertificateIssues(request);
      // The request is spread last, so its ids win over fields of the same name in the reply.
      // Nothing is emitted once the view is gone, as Angular throws on an emit from a destroyed
      // output.
      if (!this.destroyRef.destroyed) this.scanComplete.emit({ ...reply, ...request });
    },
    { inline: 'only' },
  );
  /**
   * Null as long as there is no failure. An error with an empty message falls back to the
   * translated text, so the alert isn't left blank.
   */
  protected readonly error = computed((): string | null => {
    const failure = this.scan.failure();
    return failure && ((failure.error as Error).message || this.translate.instant('ADMIN.recalcOrg.scanFailed'));
  });
}
