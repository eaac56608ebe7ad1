/*
 * Shows an organisation's billing address and offers a button to change it. The card holds no
 * state of its own: everything on it comes from the org input, so a parent that passes a new org
 * object gets a redrawn card. Editing is left to the parent too, as the button does no more than
 * emit editAddress.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

@Component({
  selector: 'qlv-billing-summary-card',
  imports: [DvIconButtonComponent, DvIconComponent, TranslatePipe],
  template: `
    <div class="head">
      <h2>{{ 'subscriptionOverview.address.title' | translate }}</h2>
      <dv-icon-button
        fontIcon="edit"
        [ariaLabel]="'subscriptionOverview.address.editButton' | translate"
        (onClick)="editAddress.emit()"
      />
    </div>
    @if (hasAddress()) {
      <div>
        <small class="text-dim">{{ 'subscriptionOverview.address.registeredTo' | translate }}</small>
        @if (org().name; as name) {
          <p>
            <strong>{{ name }}</strong>
          </p>
        }
        @for (line of lines(); track $index) {
          <p>{{ line }}</p>
        }
        @if (org().country; as country) {
          <p>{{ 'country.' + country | translate }}</p>
        }
      </div>
      @if (org().phone_number; as phone) {
        <p class="cluster phone"><dv-icon fontIcon="call" [size]="20" /> {{ phone }}</p>
      }
    } @else {
      <p class="text-dim">{{ 'subscriptionOverview.address.noAddress' | translate }}</p>
    }
  `,
  styles: `
    :host {
      overflow-wrap: anywhere;
    }
    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
    dv-icon-button {
      margin: calc(-1 * var(--space-2));
    }
    .phone {
      padding-block-start: var(--space-3);
      border-block-start: 1px solid var(--line);
    }
  `,
  host: { class: 'paper stack' },
})
export class BillingSummaryCardComponent {
  readonly org = input.required<OrgRecord>();
  readonly editAddress = output();

  /**
   * One of these three parts is enough. A region, a country or a phone number alone isn't, and
   * then the card shows the "no address" text and leaves out the name and phone as well.
   */
  protected readonly hasAddress = computed(() => !!(this.org().address1 || this.org().town || this.org().postcode));
  protected readonly lines = computed(() => {
    const { address1, address2, town, postcode, region } = this.org();
    // Empty parts leave neither a blank line nor a stray comma. Without address2 and town, "1 High
    // Street" and "AB1 2CD" give two lines; with a town "Leeds" the second reads "Leeds, AB1 2CD".
    return [address1, address2, [town, postcode].filter(Boolean).join(', '), region].filter(Boolean);
  });
}
