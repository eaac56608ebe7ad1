import { Component, input, linkedSignal, signal } from '@angular/core';
import type { QueueJobCounts, QueueStatus } from '#app/core/net/endpoints/staff/queue-records';
import { QueueJobsComponent } from './queue-jobs.component';

/** A panel with the failed jobs of one queue. It can be given another queue while it is open. */
@Component({
  selector: 'qlv-admin-queue-detail',
  imports: [QueueJobsComponent],
  template: `
    <!-- Each queue gets a new component, which drops answers that were still on their way for the one before. -->
    @for (shown of [turn()]; track shown.number) {
      <qlv-queue-jobs
        [queue]="shown.queue"
        [figures]="figures()?.() ?? shown.queue.jobCounts"
        [(jobLimit)]="jobLimit"
        [(retryReason)]="retryReasonInput"
        [(removeReason)]="removeReasonInput"
        [onRefresh]="onRefresh()"
      />
    }
  `,
})
export class AdminQueueDetailComponent {
  readonly queue = input.required<QueueStatus>();
  /** Gives how many jobs the queue has by now: what is done here changes it. */
  readonly figures = input<() => QueueJobCounts | undefined>();
  /** Called after every action that has changed the queue. */
  readonly onRefresh = input<() => void>();

  protected readonly turn = linkedSignal<QueueStatus, { queue: QueueStatus; number: number }>({
    source: this.queue,
    computation: (queue, before) => ({ queue, number: (before?.value.number ?? 0) + 1 }),
  });
  protected readonly jobLimit = signal(10);
  protected readonly retryReasonInput = signal('');
  protected readonly removeReasonInput = signal('');
}
