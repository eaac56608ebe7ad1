import { Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { QueueStatus } from '#app/core/net/endpoints/staff/queue-records';
import { PanelService } from '#app/kit/dv/panel/panel.service';
import { keptValue } from '#app/kit/state/kept-value';
import { AdminQueueDetailComponent } from './detail/admin-queue-detail.component';
import { PersistedFailuresComponent } from './persisted-failures.component';
import { byFailures } from './queue-figures';
import { QueueStatusGridComponent } from './queue-status-grid.component';

/** The background queues, and the failed jobs that were kept for good. */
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

  /** Each one ends the one before, which may not know the latest repair. */
  private readonly loads = signal(0);
  protected readonly status = resource({
    params: this.loads,
    loader: async () => (await this.admin.getQueueStatus()).sort(byFailures),
  });
  private readonly lastStatus = keptValue(this.status);
  protected readonly queues = computed((): QueueStatus[] => this.lastStatus() ?? []);
  /** A callback of the panel, which may outlive this screen by a moment. */
  protected readonly loadQueues = (): void => {
    this.loads.update((loads) => loads + 1);
    this.failures().reload();
  };

  protected viewFailedJobs(queue: QueueStatus): void {
    const data = { queue, onRefresh: this.loadQueues };
    this.panels.open(AdminQueueDetailComponent, data, { width: '600px', showBackdrop: false });
  }
}
