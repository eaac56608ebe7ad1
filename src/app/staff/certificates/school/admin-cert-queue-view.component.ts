/*
 * Shows the scanned pupils by severity and runs the repair of those ticked. A repair goes from the
 * ticked pupils through a confirming dialog to the batch call, then to the results dialog and, if
 * anything was fixed, to a new scan whose list is emitted to the parent. The steps after the batch
 * call check whether the view still exists, since the user may leave while the service works.
 * Failures and late results then go through `tellIfLeft`.
 */
import { afterNextRender, Component, computed, DestroyRef, ElementRef, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { CertAutoFixResult, CertScanUser } from '#app/core/net/endpoints/staff/certificate-records';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { rowsAsScrolled } from '#app/staff/shown/rows-as-scrolled';
import { AutoFixResultsDialogComponent } from './auto-fix-results-dialog.component';
import { CertAutoFixService } from './cert-auto-fix.service';
import { CertSelectionService } from './cert-selection.service';
import { CertSortingService } from './cert-sorting.service';
import { ConfirmAutoFixDialogComponent, type ConfirmAutoFixData } from './confirm-auto-fix-dialog.component';
import { IssueCountBadgeComponent } from './issue-count-badge.component';
import type { ScannedOrg } from './scanned-org';

const dialogWidth = '600px';

/** Lists the pupils found by a scan, first those with most wrong certificates, and lets staff repair them. */
@Component({
  selector: 'qlv-admin-cert-queue-view',
  imports: [
    ButtonSpinnerComponent,
    DvIconComponent,
    IssueCountBadgeComponent,
    MatButton,
    MatCheckbox,
    MatTableModule,
    ReasonDirective,
    ScrollAreaDirective,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './admin-cert-queue-view.component.html',
  styleUrl: './admin-cert-queue-view.component.scss',
  providers: [CertSelectionService],
  host: { class: 'stack' },
})
export class AdminCertQueueViewComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialog = inject(DialogService);
  private readonly tellIfLeft = injectTellIfLeft();
  private readonly translate = inject(TranslateService);
  private readonly sorting = inject(CertSortingService);
  /**
   * Not among this component's providers, so its state can outlast the view, unlike that of the
   * selection below.
   */
  protected readonly autoFixer = inject(CertAutoFixService);
  /**
   * Provided by this component, so a newly created view starts with its own selection.
   */
  protected readonly selection = inject(CertSelectionService);

  readonly scanResult = input.required<ScannedOrg>();
  /** The pupil who was shown last. The list scrolls to this row. */
  readonly scrollToUserId = input<number | null>(null);
  readonly backToScan = output<void>();
  readonly reviewUser = output<number>();
  readonly rescanRequested = output<ScannedOrg>();

  protected readonly columns = [
    'select',
    'userId',
    'name',
    'class',
    'duplicates',
    'missing',
    'thresholds',
    'totalRecords',
    'status',
    'actions',
  ];
  /**
   * Sorted here for display, while the detail view steps through the unsorted results. The two
   * orders can therefore differ.
   */
  protected readonly users = computed(() => this.sorting.sortUsersBySeverity(this.scanResult().results));
  /**
   * The index is looked up in the sorted list, as that is the order of the rows. It is -1 if no
   * pupil was shown before or the pupil is no longer listed.
   */
  protected readonly list = rowsAsScrolled(this.users, () =>
    this.users().findIndex(({ userId }) => userId === this.scrollToUserId()),
  );
  /**
   * The ticked pupils whom a repair can handle, which may be fewer than those ticked.
   */
  protected readonly fixable = computed(() => this.selection.getSelectedAutoFixableUsers(this.users()));
  /**
   * Identifies a row by its pupil and not by the object, because a new scan delivers new objects
   * for the same pupils.
   */
  protected readonly byId = (_: number, { userId }: CertScanUser) => userId;

  constructor() {
    // Drops an error left in the service by an earlier repair, which would otherwise greet the
    // user on return.
    this.autoFixer.clearError();
    // Fetched here because `inject` works during construction but not in the callback below.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The rows don't exist until the first render. Without a matching row both steps do nothing.
    afterNextRender(() => {
      const row = host.querySelector(`[data-user-id="${this.scrollToUserId()}"]`);
      row?.scrollIntoView({ behavior: 'smooth', block: 'center' });
      // Puts the keyboard focus in the row too. `preventScroll` keeps the browser from jumping
      // there and cutting the smooth scroll short.
      row?.querySelector('button')?.focus({ preventScroll: true });
    });
  }

  /** Ticks all pupils, or none. Those whose own boxes are locked are ticked too, but a repair leaves them out. */
  protected toggleAll(isChecked: boolean): void {
    this.selection.selectAll(isChecked ? this.users().map(({ userId }) => userId) : []);
  }

  protected async autoFix(): Promise<void> {
    // Taken once, so the pupils counted in the dialog are the ones repaired, even if the selection
    // changes meanwhile.
    const users = this.fixable();
    if (!users.length) return;
    // Carries both numbers because they can differ: ten ticked pupils of whom seven can be
    // repaired give 10 and 7.
    const data: ConfirmAutoFixData = {
      selectedCount: this.selection.selectedCount(),
      autoFixableCount: users.length,
    };
    const question = this.dialog.open<unknown, ConfirmAutoFixData, boolean>(ConfirmAutoFixDialogComponent, {
      data,
      width: dialogWidth,
    });
    // Closing the dialog without an answer yields undefined, which counts as a no.
    if (!(await firstValueFrom(question.afterClosed()))) return;
    try {
      // This inner handler covers the repair alone. It throws the failure on so that the steps
      // below are skipped; a failed rescan goes straight to the outer `catch`.
      const results = await this.autoFixer.batchAutoFix(users).catch((failure: unknown) => {
        this.tellIfLeft(failure, this.autoFixer.error());
        throw failure;
      });
      if (this.destroyRef.destroyed) return this.tellLate(results);
      this.dialog.open(AutoFixResultsDialogComponent, { data: { results }, width: dialogWidth });
      this.selection.clearAll();
      // With nothing fixed the list is still right, and a second scan would be wasted.
      if (!results.fixed) return;
      const fresh = await this.autoFixer.rescanOrganization(this.scanResult());
      if (!this.destroyRef.destroyed) this.rescanRequested.emit(fresh);
    } catch {
      // `CertAutoFixService` shows what went wrong.
    }
  }

  /** Names the pupils who weren't repaired, if the user has gone on and won't see the results. */
  private tellLate({ details }: CertAutoFixResult): void {
    // Gives entries such as "12 (reason)", joined by commas in the message below.
    const failures = details.filter(({ success }) => !success).map(({ userId, error }) => `${userId} (${error})`);
    if (!failures.length) return;
    this.tellIfLeft(null, `${this.translate.instant('ADMIN.recalcOrg.fixFailed')}: ${failures.join(', ')}`);
  }
}
