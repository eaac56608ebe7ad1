import { Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { QueueStatus } from '#app/core/net/endpoints/staff/queue-records';
import { PanelService } from '#app/kit/dv/panel/panel.service';
import { keptValue } from '#app/kit/state/kept-value';
import { AdminQueueDetailComponent } from './detail/admin-queue-detail.component';
import { PersistedFailuresComponent } from './persisted-failures.component';
import { byFailures } from './queue-figures';
import { QueueStatusGridComponent } from './queue-status-grid.component';

/** Shows the service's background queues, and the failed jobs that are kept permanently. */
@Component({
  selector: 'qlv-admin-queues',
  imports: [PersistedFailuresComponent, QueueStatusGridComponent],
  template: `
    @if (status.error()) {
      <p class="text-danger" role="alert">The queues could not be loaded. "Refresh" tries again.</p>
    }
    <qlv-queue-status-grid
      [queues]="queues()"
      [loading]="status.isLoading()"
      (refresh)="loadQueues()"
      (opened)="viewFailedJobs($event)"
    />
    <qlv-persisted-failures [queues]="queues()" (changed)="loadQueues()" />
  `,
  host: { class: 'stack' },
})
export class AdminQueuesComponent {
  private readonly admin = inject(AdminApi);
  private readonly panels = inject(PanelService);
  private readonly failures = viewChild.required(PersistedFailuresComponent);

  /** Counts the loads. A new one cancels the one before, whose answer might lack the latest repair. */
  private readonly loads = signal(0);
  protected readonly status = resource({
    params: this.loads,
    loader: async () => (await this.admin.getQueueStatus()).sort(byFailures),
  });
  private readonly lastStatus = keptValue(this.status);
  protected readonly queues = computed((): QueueStatus[] => this.lastStatus() ?? []);
  /** Loads everything again. The panel calls this too, maybe just after this screen is closed. */
  protected readonly loadQueues = (): void => {
    this.loads.update((loads) => loads + 1);
    this.failures().reload();
  };

  protected viewFailedJobs(queue: QueueStatus): void {
    const figures = () => this.queues().find(({ id }) => id === queue.id)?.jobCounts;
    const data = { queue, figures, onRefresh: this.loadQueues };
    this.panels.open(AdminQueueDetailComponent, data, { width: '600px', showBackdrop: false });
  }
}
