import { inject, Service } from '@angular/core';
import type { CountryPaymentSettings } from '#app/commerce/subscriptions/api/purchase-country';
import { NestService } from '#app/core/net/clients/nest.service';

/** Loads and changes how the service sells in each country. */
@Service()
export class CountryPaymentApi {
  private readonly nest = inject(NestService);

  getPaymentConfigs(): Promise<CountryPaymentSettings[]> {
    return this.nest.get('purchase/countries');
  }

  /** @param patch one field and its new value */
  async updateCountryPayment(code: string, patch: Partial<Record<string, unknown>>): Promise<void> {
    await this.nest.patch('set', `location/payment-config/${code}`, patch, undefined, { silent: true });
  }
}
