/*
 * Shows the log entries of one purchase, each with its action, status and time and, where present,
 * the entity and the reason. The purchase input drives a resource: a new record makes the loader
 * ask the service for the entries by id, and the template hands that resource to the wrapper that
 * shows waiting or content. The status of an entry is also its CSS class, so "success" and
 * "failure" colour both the border and the status text.
 */
import { Component, inject, input, resource } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { Loaded } from '#app/kit/state/loaded.component';
import { momentText } from '#app/staff/purchases/formats';
import { formatLogAction } from '#app/staff/purchases/purchase-codes';

/** Lists what the service has noted while it processed a purchase. */
@Component({
  selector: 'qlv-purchase-log',
  imports: [Loaded],
  template: `
    <h3>Purchase Logs</h3>
    <qlv-loaded waitingText="Loading logs..." [small]="true">
      <ng-template [of]="logs" let-entries>
        @for (entry of entries; track $index) {
          <article [class]="entry.status">
            <p class="head">
              <strong>{{ action(entry.action) }}</strong>
              <span class="status">{{ entry.status }}</span>
            </p>
            <p class="dim">
              {{ moment(entry.createdAt) }}
              @if (entry.entityType) {
                <code>{{ entry.entityType }}: {{ entry.entityId }}</code>
              }
            </p>
            @if (entry.reason) {
              <p class="reason">{{ entry.reason }}</p>
            }
          </article>
        } @empty {
          <p>No logs recorded for this purchase.</p>
        }
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    h3 {
      margin: 0 0 var(--space-2);
      font-size: var(--text-md);
    }
    article {
      margin-block: var(--space-2);
      padding: var(--space-2) var(--space-3);
      border-inline-start: 4px solid var(--line-strong);
      background: var(--surface-soft);
    }
    p {
      margin: 0;
    }
    .head {
      display: flex;
      justify-content: space-between;
      gap: var(--space-3);
    }
    .status {
      font-variant: all-small-caps;
    }
    .success {
      border-color: var(--status-good);
      .status {
        color: var(--dv-alert-success-text);
      }
    }
    .failure {
      border-color: var(--danger);
      .status {
        color: var(--text-danger);
      }
    }
    .dim {
      color: var(--text-dim);
      font-size: var(--text-sm);
    }
    .reason {
      margin-block-start: var(--space-2);
      padding: var(--space-2);
      border-radius: var(--radius-sm);
      background: var(--dv-alert-warning-bg);
      color: var(--dv-alert-warning-text);
      white-space: pre-line;
    }
  `,
})
export class PurchaseLogComponent {
  private readonly api = inject(AdminApi);

  /**
   * Signals compare objects by identity, so a new record object starts another load even if its id
   * is the same. This is how the log catches up after a repair.
   */
  readonly purchase = input.required<SeatPurchaseRecord>();

  /** The entries disappear while they load again, for another purchase or after a repair. */
  protected readonly logs = resource({
    params: this.purchase,
    loader: async ({ params: { id } }) => {
      try {
        // The await matters: without it a rejected request would leave the method past the catch,
        // and nothing would be written to the console.
        return await this.api.getPurchaseLogs(id);
      } catch (error) {
        console.error('Error loading purchase logs:', errorToText(error));
        // Thrown again so that the resource enters its error state. If the error ended here, the
        // resource would count as loaded, with undefined as its value.
        throw error;
      }
    },
  });

  /**
   * A template reaches only members of its class, so the two imported functions are held in
   * fields.
   */
  protected readonly action = formatLogAction;
  protected readonly moment = momentText;
}
