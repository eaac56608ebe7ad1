/*
 * Shows the title with the organisation's name, or a general title while the store has no
 * organisation, and beside it a button for help on prices.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { DvHelpButtonComponent } from '#app/kit/dv/buttons/dv-help-button.component';

/** The title above the subscriptions of a school or a trust. */
@Component({
  selector: 'qlv-subscriptions-head',
  imports: [DvHelpButtonComponent, TranslatePipe],
  template: `
    <h1>
      @if (store.org; as org) {
        {{ 'subscriptionOverview.orgSubscriptions' | translate }}{{ org.name }}
      } @else {
        {{ 'subscriptionOverview.subscriptions' | translate }}
      }
    </h1>
    <dv-help-button [helpUrl]="helpUrl" />
  `,
  host: { class: 'page-head' },
})
export class SubscriptionsHeadComponent {
  protected readonly store = inject(AppStore);
  /**
   * Templates can't reach imported constants, so the address is passed on through a field.
   */
  protected readonly helpUrl = environment.pricesHelpUrl;
}
