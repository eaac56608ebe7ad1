/*
 * Draws the daily numbers of purchases as a line chart with one line for each status. The
 * component loads the statistics once, and a pure function turns them, together with the server's
 * time, into labels and data sets for the chart. Days are handled in UTC throughout, from the keys
 * for the lookup to the labels on the axis. The close button only emits an event, and hiding the
 * chart is left to the parent.
 */
import { Component, inject, output, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ChartData, ChartOptions } from 'chart.js';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { AdminPurchaseStatus, PurchaseDailyStat } from '#app/core/net/endpoints/staff/purchase-records';
import { serverClock } from '#app/core/state/server-clock';
import { ChartComponent } from '#app/kit/charts/chart.component';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { purchaseStatusStyles, statusName } from '#app/staff/purchases/purchase-codes';

/**
 * Used both for the request to the service and for the length of the axis, so the two cannot drift
 * apart.
 */
const days = 30;
const dayMs = 86_400_000;
/**
 * The order of the data sets, and with it that of the legend. A status missing here would get no
 * line, even if the service counts it.
 */
const order: readonly AdminPurchaseStatus[] = ['completed', 'paid', 'processing', 'pending', 'failed', 'cancelled'];
/**
 * A key such as "2025-03-05" is parsed as midnight UTC. Formatted in a zone west of Greenwich, it
 * would be labelled as 4 March, hence the fixed time zone.
 */
const dayName = new Intl.DateTimeFormat('en-GB', { day: 'numeric', month: 'short', timeZone: 'UTC' });

/** Makes one line for each status, with a value for each of the last 30 days in UTC. */
export function activityOf(stats: readonly PurchaseDailyStat[], now: number): ChartData<'line'> {
  // Runs from the oldest day to today: index 0 lies 29 days back and index 29 is now. At 23:30 UTC
  // on 5 March 2025 the keys go from "2025-02-04" to "2025-03-05". In UTC, steps of 24 hours
  // neither skip nor repeat a day when local clocks change.
  const keys = Array.from({ length: days }, (_, day) =>
    new Date(now - (days - 1 - day) * dayMs).toISOString().slice(0, 10),
  );
  // Day and status together form the key, for example "2025-03-04completed". If the same pair came
  // twice, the later count would win; a pair that is absent becomes 0 below, so that the line has
  // no gaps.
  const counts = new Map(stats.map(({ date, status, count }) => [date.slice(0, 10) + status, count]));
  return {
    labels: keys.map((key) => dayName.format(new Date(key))),
    datasets: order.map((status) => {
      const { colour } = purchaseStatusStyles[status];
      return {
        label: statusName(status),
        data: keys.map((key) => counts.get(key + status) ?? 0),
        borderColor: colour,
        backgroundColor: colour,
        pointBackgroundColor: colour,
        borderWidth: 2,
        tension: 0.3,
        fill: false,
        pointRadius: 2,
        pointHoverRadius: 5,
      };
    }),
  };
}

/** A chart of how many purchases began on each day, by their present status. */
@Component({
  selector: 'qlv-admin-purchases-chart',
  imports: [ChartComponent, DvIconButtonComponent, DvTooltipDirective, Loaded, TranslatePipe],
  template: `
    <div class="head">
      <h2>Purchase Activity — Last 30 Days</h2>
      <dv-icon-button
        size="sm"
        fontIcon="close"
        [iconSize]="20"
        [dvTooltip]="'ADMIN_PURCHASES.hideChart' | translate"
        [ariaLabel]="'ADMIN_PURCHASES.hideChart' | translate"
        (onClick)="closed.emit()"
      />
    </div>
    <div class="area">
      <qlv-loaded [small]="true">
        <ng-template [of]="activity" let-activity>
          <qlv-chart
            type="line"
            height="200px"
            minHeight="200px"
            description="Purchases of each of the last 30 days, by status"
            [data]="activity"
            [options]="options"
          />
        </ng-template>
      </qlv-loaded>
    </div>
  `,
  host: { class: 'paper' },
  styles: `
    :host {
      display: block;
      padding-block: var(--space-3);
    }
    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
    h2 {
      margin: 0;
      font-size: var(--text-md);
    }
    .area {
      min-block-size: 200px;
    }
  `,
})
export class AdminPurchasesChartComponent {
  private readonly api = inject(AdminApi);

  readonly closed = output<void>();

  /**
   * There are no params, so this loads when the component is created and does not follow the
   * filters or refreshes of the list.
   */
  protected readonly activity = resource({
    loader: async () => {
      try {
        // The server's clock decides which day is the last, so a wrong clock in the browser does
        // not shift the axis.
        return activityOf(await this.api.getPurchaseDailyStats(days), serverClock.now());
      } catch (error) {
        console.error('Error loading chart data:', errorToText(error));
        // Passed on so that the resource reports an error instead of a chart without data.
        throw error;
      }
    },
  });
  /**
   * Pointing anywhere along a day shows the values of all lines for it. The chart fills the height
   * it is given rather than keeping a ratio, and the vertical axis has whole numbers only, since
   * it counts purchases.
   */
  protected readonly options: ChartOptions<'line'> = {
    responsive: true,
    maintainAspectRatio: false,
    interaction: { mode: 'index', intersect: false },
    scales: {
      x: { grid: { display: false }, ticks: { maxRotation: 0 } },
      y: { beginAtZero: true, ticks: { precision: 0 } },
    },
    plugins: { legend: { position: 'bottom' } },
  };
}
