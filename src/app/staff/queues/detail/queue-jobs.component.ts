import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  model,
  resource,
  signal,
  type WritableSignal,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { failureText } from '#app/core/net/clients/server-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { hasLostAnswer, hasOpenOutcome } from '#app/core/net/clients/answer-of';
import type {
  FailedQueueJob,
  JobSelector,
  QueueJobCounts,
  QueueStatus,
} from '#app/core/net/endpoints/staff/queue-records';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { action } from '#app/kit/state/action';
import { keptValue } from '#app/kit/state/kept-value';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { counted } from '#app/staff/shown/counted';
import { injectOpenOutcomeText } from '#app/staff/shown/open-outcome';
import { QueueJobCardComponent } from './queue-job-card.component';

type JobId = FailedQueueJob['id'];
type Kind = 'retry' | 'remove';

interface BulkActionResult {
  type: Kind;
  done: number;
  failed: number;
  /** The jobs that the action was for, in words. */
  label: string;
  /** Why none was done. */
  reason?: string;
}

/**
 * Lists the failed jobs of one queue, which can be run again or removed: one by one, all with the same error, or those
 * ticked.
 */
@Component({
  selector: 'qlv-queue-jobs',
  imports: [
    DvIconButtonComponent,
    DvIconComponent,
    LoadingComponent,
    MatButton,
    MatCheckbox,
    MatInputModule,
    MatSelectModule,
    MatTooltip,
    QueueJobCardComponent,
  ],
  templateUrl: './queue-jobs.component.html',
  styleUrl: './queue-jobs.component.scss',
  host: { class: 'stack' },
})
export class QueueJobsComponent {
  private readonly admin = inject(AdminApi);
  private readonly confirmation = inject(ConfirmationService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly openOutcomeText = injectOpenOutcomeText();
  private readonly tellIfLeft = injectTellIfLeft();

  readonly queue = input.required<QueueStatus>();
  /** How many jobs the queue has by now. */
  readonly figures = input<QueueJobCounts>();
  readonly onRefresh = input<() => void>();
  /** The next three keep their values when the panel shows another queue. */
  readonly jobLimit = model.required<number>();
  readonly retryReason = model.required<string>();
  readonly removeReason = model.required<string>();

  protected readonly limitOptions = [10, 25, 50, 100];
  protected readonly searchInput = signal('');
  /** The text searched for; empty while the latest jobs are shown. */
  protected readonly committedSearch = signal('');

  private readonly loads = signal(0);
  private readonly latest = resource({
    params: () => ({ limit: this.jobLimit(), load: this.loads() }),
    loader: ({ params }) => this.admin.getQueueFailedJobs(this.queue().id, params.limit),
  });
  private readonly lastJobs = keptValue(this.latest);
  private readonly searches = signal(0);
  private readonly search = resource({
    params: () => (this.committedSearch() ? { text: this.committedSearch(), search: this.searches() } : undefined),
    loader: ({ params }) => this.admin.searchQueueFailedJobs(this.queue().id, params.text),
  });
  private readonly shown = computed(() => (this.committedSearch() ? this.search : this.latest));
  protected readonly isLoading = computed(() => this.shown().isLoading());
  protected readonly hasFailed = computed(() => !!this.shown().error());
  protected readonly displayedJobs = computed((): FailedQueueJob[] =>
    this.committedSearch() ? (this.search.hasValue() ? this.search.value() : []) : (this.lastJobs() ?? []),
  );

  /** Ids of the ticked jobs. Every load and every search clears them. */
  protected readonly selectedJobIds = linkedSignal<unknown, readonly JobId[]>({
    source: () => [this.jobLimit(), this.loads(), this.committedSearch(), this.searches()],
    computation: () => [],
  });
  protected readonly allSelected = computed(() => {
    const jobs = this.displayedJobs();
    return jobs.length > 0 && jobs.every(({ id }) => this.selectedJobIds().includes(id));
  });

  /**
   * Ids of the jobs whose stack trace is open, and below of those whose data is. They stay open when the list loads
   * again.
   */
  protected readonly expandedJobs = signal<readonly JobId[]>([]);
  protected readonly expandedData = signal<readonly JobId[]>([]);

  protected readonly processingJobs = signal<Readonly<Record<JobId, Kind>>>({});
  protected readonly jobErrors = signal<Readonly<Record<JobId, string>>>({});
  protected readonly bulkResult = signal<BulkActionResult | null>(null);
  private readonly begun = signal<`${Kind}-${'reason' | 'selected'}` | null>(null);
  /** Which action on several jobs is running; null if none is. */
  protected readonly bulkLoading = computed(() => (this.actOnMany.busy() ? this.begun() : null));
  /** The two actions on all jobs whose error contains a text. */
  protected readonly byReason = [
    {
      kind: 'retry',
      reason: this.retryReason,
      label: 'Retry by reason',
      button: 'Retry matching',
      busy: 'Retrying...',
    },
    {
      kind: 'remove',
      reason: this.removeReason,
      label: 'Remove by reason',
      button: 'Remove matching',
      busy: 'Removing...',
    },
  ] as const;

  protected executeSearch(): void {
    const text = this.searchInput().trim();
    if (!text) return this.clearSearch();
    this.committedSearch.set(text);
    this.searches.update((searches) => searches + 1);
  }

  /** Goes back to the latest jobs, which are still loaded. */
  protected clearSearch(): void {
    this.searchInput.set('');
    this.committedSearch.set('');
  }

  protected refresh(): void {
    if (this.committedSearch()) this.executeSearch();
    else this.loads.update((loads) => loads + 1);
  }

  /** Loads the latest jobs again, and the search as well if there is one. */
  private loadAll(): void {
    this.loads.update((loads) => loads + 1);
    if (this.committedSearch()) this.executeSearch();
  }

  protected toggle(list: WritableSignal<readonly JobId[]>, id: JobId): void {
    list.update((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
  }

  protected toggleSelectAll(): void {
    const all = this.displayedJobs().map(({ id }) => id);
    this.selectedJobIds.update((ids) => (this.allSelected() ? [] : [...new Set([...ids, ...all])]));
  }

  protected async act(kind: Kind, { id }: FailedQueueJob): Promise<void> {
    if (this.processingJobs()[id]) return;
    this.processingJobs.update((jobs) => ({ ...jobs, [id]: kind }));
    this.note(id, '');
    try {
      const { done, failed } = await this.send(kind, { ids: [id] });
      const isDone = kind === 'retry' ? !failed : done > 0;
      if (!isDone) return this.tell(id, null, `Could not ${kind} job`);
      this.onRefresh()?.();
      if (this.destroyRef.destroyed) return;
      if (kind === 'retry') this.loadAll();
      else this.drop(id);
    } catch (failure) {
      this.tell(id, failure, this.openOutcomeText(failure) ?? failureText(failure) ?? `Could not ${kind} job`);
      // The service may have done it all the same. The list then no longer has the job, nor the note beside it.
      if (hasLostAnswer(failure)) this.loadAll();
    } finally {
      this.processingJobs.update(({ [id]: _, ...others }) => others);
    }
  }

  protected async actByReason(kind: Kind, box: WritableSignal<string>): Promise<void> {
    const reason = box().trim();
    if (!reason || (kind === 'remove' && !(await this.isSureToRemove(reason)))) return;
    const isDone = await this.actOnMany(kind, { reason }, reason);
    if (isDone && this.bulkResult()?.done && !this.destroyRef.destroyed) box.set('');
  }

  private isSureToRemove(reason: string): Promise<boolean> {
    return this.confirmation.ask({
      title: 'Remove matching jobs?',
      message: escapeMarkup(
        `Every failed job of ${this.queue().id} whose error contains "${reason}" will be gone for good.`,
      ),
      action: 'Remove',
      warnAction: true,
    });
  }

  protected actOnSelected(kind: Kind): void {
    const ids = this.selectedJobIds();
    if (ids.length) void this.actOnMany(kind, { ids }, counted(ids.length, 'selected job'));
  }

  private readonly actOnMany = action(async (type: Kind, selector: JobSelector, label: string) => {
    this.begun.set(`${type}-${'ids' in selector ? 'selected' : 'reason'}`);
    this.bulkResult.set(null);
    const result = await this.send(type, selector).catch((failure: unknown) => {
      if (hasOpenOutcome(failure)) {
        this.loadAll();
        throw failure;
      }
      const reason = failureText(failure) ?? `Could not ${type} jobs`;
      this.tellIfLeft(failure, reason);
      // How many jobs a reason matches isn't known here, so they count as one failure.
      return 'ids' in selector
        ? { done: 0, failed: selector.ids.length, label: `${selector.ids.length} selected`, reason }
        : { done: 0, failed: 1, reason };
    });
    this.bulkResult.set({ type, label, ...result });
    if (!result.done) return;
    this.onRefresh()?.();
    if (!this.destroyRef.destroyed) this.loadAll();
  });

  private async send(kind: Kind, selector: JobSelector): Promise<{ done: number; failed: number }> {
    const { id } = this.queue();
    if (kind === 'retry') {
      const { success, failed } = await this.admin.retryQueueJobs(id, selector);
      return { done: success, failed };
    }
    const { removed, failed } = await this.admin.removeQueueJobs(id, selector);
    return { done: removed, failed };
  }

  private tell(id: JobId, failure: unknown, text: string): void {
    this.note(id, text);
    this.tellIfLeft(failure, text);
  }

  private note(id: JobId, text: string): void {
    this.jobErrors.update((errors) => ({ ...errors, [id]: text }));
  }

  private drop(id: JobId): void {
    const lists = this.committedSearch() ? [this.latest, this.search] : [this.latest];
    // A list that is still loading, or has failed, may bring the removed job back: then everything is loaded again.
    if (!lists.every((list) => list.hasValue())) return this.loadAll();
    for (const list of lists) list.update((jobs) => jobs?.filter((job) => job.id !== id));
    this.selectedJobIds.update((ids) => ids.filter((other) => other !== id));
  }
}
