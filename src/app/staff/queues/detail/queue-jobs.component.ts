import { Component, computed, DestroyRef, inject, input, linkedSignal, model, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { FailedQueueJob, JobSelector, QueueStatus } from '#app/core/net/endpoints/staff/queue-records';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { lastValue } from '#app/kit/state/last-value';
import { QueueJobCardComponent } from './queue-job-card.component';

type JobId = FailedQueueJob['id'];
type Kind = 'retry' | 'remove';

interface BulkActionResult {
  type: Kind;
  done: number;
  failed: number;
  /** What the action was to reach. */
  label: string;
}

/** What can be done with the failed jobs of one queue: one by one, by their error, or as a selection. */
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

  readonly queue = input.required<QueueStatus>();
  readonly onRefresh = input<() => void>();
  /** These three outlast the queue. */
  readonly jobLimit = model.required<number>();
  readonly retryReason = model.required<string>();
  readonly removeReason = model.required<string>();

  protected readonly limitOptions = [10, 25, 50, 100];
  protected readonly searchInput = signal('');
  /** Empty outside search mode. */
  protected readonly committedSearch = signal('');

  private readonly loads = signal(0);
  private readonly latest = resource({
    params: () => ({ limit: this.jobLimit(), load: this.loads() }),
    loader: ({ params }) => this.admin.getQueueFailedJobs(this.queue().id, params.limit),
  });
  private readonly lastJobs = lastValue(this.latest);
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

  /** Every load and every search begins without ticks. */
  protected readonly selectedJobIds = linkedSignal<unknown, readonly JobId[]>({
    source: () => [this.jobLimit(), this.loads(), this.committedSearch(), this.searches()],
    computation: () => [],
  });
  protected readonly allSelected = computed(() => {
    const jobs = this.displayedJobs();
    return jobs.length > 0 && jobs.every(({ id }) => this.selectedJobIds().includes(id));
  });

  protected readonly processingJobs = signal<Readonly<Record<JobId, Kind>>>({});
  protected readonly jobErrors = signal<Readonly<Record<JobId, string>>>({});
  protected readonly bulkLoading = signal<`${Kind}-${'reason' | 'selected'}` | null>(null);
  protected readonly bulkResult = signal<BulkActionResult | null>(null);

  protected executeSearch(): void {
    const text = this.searchInput().trim();
    if (!text) return this.clearSearch();
    this.committedSearch.set(text);
    this.searches.update((searches) => searches + 1);
  }

  /** The latest jobs are there again as they were. */
  protected clearSearch(): void {
    this.searchInput.set('');
    this.committedSearch.set('');
  }

  protected refresh(): void {
    if (this.committedSearch()) this.executeSearch();
    else this.loads.update((loads) => loads + 1);
  }

  protected toggleSelection(id: JobId): void {
    this.selectedJobIds.update((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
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
      if (!isDone) return this.note(id, `Could not ${kind} job`);
      this.onRefresh()?.();
      if (this.destroyRef.destroyed) return;
      if (kind === 'retry') this.refresh();
      else this.drop(id);
    } catch {
      this.note(id, kind === 'retry' ? 'Error retrying job' : 'Error removing job');
    } finally {
      this.processingJobs.update(({ [id]: _, ...others }) => others);
    }
  }

  protected async retryByReason(): Promise<void> {
    const reason = this.retryReason().trim();
    if (!reason || this.bulkLoading()) return;
    if (await this.actOnMany('retry', 'reason', { reason }, reason)) this.retryReason.set('');
  }

  protected async removeByReason(): Promise<void> {
    const reason = this.removeReason().trim();
    if (!reason || this.bulkLoading()) return;
    const isSure = await this.confirmation.ask({
      title: 'Remove matching jobs?',
      message: escapeMarkup(
        `Every failed job of ${this.queue().id} whose error contains "${reason}" will be gone for good.`,
      ),
      action: 'Remove',
      warnAction: true,
    });
    if (isSure && (await this.actOnMany('remove', 'reason', { reason }, reason))) this.removeReason.set('');
  }

  protected async actOnSelected(kind: Kind): Promise<void> {
    const ids = this.selectedJobIds();
    if (!ids.length || this.bulkLoading()) return;
    await this.actOnMany(kind, 'selected', { ids }, `${ids.length} selected ${ids.length === 1 ? 'job' : 'jobs'}`);
  }

  /** True when the queue has changed, and the panel still shows it. */
  private async actOnMany(
    kind: Kind,
    by: 'reason' | 'selected',
    selector: JobSelector,
    label: string,
  ): Promise<boolean> {
    this.bulkLoading.set(`${kind}-${by}`);
    this.bulkResult.set(null);
    try {
      const result = await this.send(kind, selector);
      this.bulkResult.set({ type: kind, label, ...result });
      if (!result.done) return false;
      this.onRefresh()?.();
      if (this.destroyRef.destroyed) return false;
      this.refresh();
      return true;
    } catch {
      const failure =
        'ids' in selector
          ? { failed: selector.ids.length, label: `${selector.ids.length} selected` }
          : { failed: 1, label };
      this.bulkResult.set({ type: kind, done: 0, ...failure });
      return false;
    } finally {
      this.bulkLoading.set(null);
    }
  }

  private async send(kind: Kind, selector: JobSelector): Promise<{ done: number; failed: number }> {
    const { id } = this.queue();
    if (kind === 'retry') {
      const { success, failed } = await this.admin.retryQueueJobs(id, selector);
      return { done: success, failed };
    }
    const { removed, failed } = await this.admin.removeQueueJobs(id, selector);
    return { done: removed, failed };
  }

  private note(id: JobId, text: string): void {
    this.jobErrors.update((errors) => ({ ...errors, [id]: text }));
  }

  private drop(id: JobId): void {
    for (const list of [this.latest, this.search]) {
      if (list.hasValue()) list.set(list.value().filter((job) => job.id !== id));
    }
    this.selectedJobIds.update((ids) => ids.filter((other) => other !== id));
  }
}
