import { inject, Service } from '@angular/core';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

interface CampaignProgress {
  /** The target in pounds. */
  target: number;
  raised: number;
  /** The share of the target that is reached. It is above 1 if more was raised. */
  purchased: number;
}

/** The legacy API's calls for avatar items. */
@Service()
export class PropApi {
  private readonly qlvoApi = inject(QlvoApi);

  redNosePurchaseBar(): Promise<CampaignProgress> {
    return this.qlvoApi.call('read', 'Props', 'redNosePurchaseBar', {});
  }
}
