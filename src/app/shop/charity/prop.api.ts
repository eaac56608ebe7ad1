import { inject, Service } from '@angular/core';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

interface CampaignProgress {
  /** Pounds. */
  target: number;
  raised: number;
  /** Share of the target that is reached; above 1 once it is passed. */
  purchased: number;
}

/** The legacy calls about avatar items. */
@Service()
export class PropApi {
  private readonly qlvoApi = inject(QlvoApi);

  redNosePurchaseBar(): Promise<CampaignProgress> {
    return this.qlvoApi.call('Props', 'redNosePurchaseBar', {});
  }
}
