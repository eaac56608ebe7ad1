/*
 * Renders one subscription, or a line saying that there is none. The type decides which date
 * matters: a current subscription counts the days to its expiry, a next one the days to its start,
 * with the start date below. The expiry date appears in both cases. Bolt-ons follow the same
 * pattern with dates of their own, and those on trial are marked as such. The component loads and
 * changes nothing; it depends wholly on its two inputs.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import type { OrgSubscriptionRow } from '#app/core/session/account/org-products';

/** Shows the current or the next subscription to a product, with its bolt-ons. */
@Component({
  selector: 'qlv-subscription-overview-active-detail',
  imports: [DatePipe, TranslatePipe],
  template: `
    @let row = subscription();
    @if (row && row.id) {
      <p class="kind held">
        {{ (row.is_trial === 'y' ? 'subscriptionOverview.trial' : 'subscriptionOverview.subscription') | translate }}
      </p>
      @if (type() === 'current') {
        <p class="held">
          {{ 'subscriptionOverview.status.daysRemaining' | translate: { count: row.expiryDate | qlvDate: 'daysDiff' } }}
        </p>
      } @else {
        <p class="held">
          {{ 'subscriptionOverview.startsIn' | translate }}
          {{ 'subscriptionOverview.dayCount' | translate: { count: row.startDate | qlvDate: 'daysDiff' } }}
        </p>
        <p>{{ 'subscriptionOverview.startsOn' | translate }} {{ row.startDate | qlvDate: 'datetime2' }}</p>
      }
      <p>{{ 'subscriptionOverview.expiresOn' | translate }} {{ row.expiryDate | qlvDate: 'datetime2' }}</p>
      @if (row.boltons?.length) {
        <h4>{{ 'subscriptionOverview.boltons' | translate }}</h4>
        @for (boltOn of row.boltons; track boltOn.id) {
          <p class="bolt-on">
            <strong>{{ boltOn.title }}</strong>
            @if (boltOn.type === 'trial') {
              <span class="held">{{ 'subscriptionOverview.trial' | translate }}</span>
            }
            @if (type() === 'current') {
              <span>
                {{
                  'subscriptionOverview.status.daysRemaining'
                    | translate: { count: boltOn.expiryDate | qlvDate: 'daysDiff' }
                }}
              </span>
            } @else {
              <span>
                {{ 'subscriptionOverview.startsIn' | translate }}
                {{ 'subscriptionOverview.dayCount' | translate: { count: boltOn.startDate | qlvDate: 'daysDiff' } }}
              </span>
            }
          </p>
        }
      }
    } @else {
      <p class="kind none">{{ 'subscriptionOverview.none' | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-1);
      overflow-wrap: anywhere;
    }
    .kind {
      font: 700 clamp(var(--text-lg), 4vw, var(--text-2xl)) / 1.2 var(--font-display);
    }
    .held {
      color: var(--success);
      font-weight: 700;
    }
    .none {
      color: color-mix(in srgb, var(--danger) 80%, var(--warning));
    }
    h4 {
      margin-block-start: var(--space-3);
      color: var(--text-dim);
      font-size: var(--text-sm);
    }
    .bolt-on {
      display: flex;
      flex-wrap: wrap;
      column-gap: var(--space-2);
    }
  `,
})
export class SubscriptionOverviewActiveDetailComponent {
  /**
   * May be left out or undefined, as for a product the school has never had. A row without an id
   * counts as none too, which agrees with the overview's data, where such rows are dropped.
   */
  readonly subscription = input<OrgSubscriptionRow>();
  /**
   * Must fit the row that is passed, as it isn't derived from the dates. A row that starts in 65
   * days needs "next"; with "current" the same row would show the days until its expiry instead.
   */
  readonly type = input<'current' | 'next'>('current');
}
