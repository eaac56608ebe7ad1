import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

/** The service's own staff API. */
@Service()
export class AdminApi {
  private readonly qlvoApi = inject(QlvoApi);

  /** The legacy client carries out the change of session that the answer brings. */
  login(val: string): Promise<unknown> {
    return firstValueFrom(this.qlvoApi.post({ val }, 'Admin', 'login'), { defaultValue: null });
  }
}
