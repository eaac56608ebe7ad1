import { inject, Service } from '@angular/core';
import { DvApi } from '#app/core/net/clients/dv.api';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { serverClock } from '#app/core/state/server-clock';
import type { TimezoneRecord } from './timezone-record';

@Service()
export class TimeApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly dvApi = inject(DvApi);

  /** Loads the server's list of time zones. */
  timezones(): Promise<TimezoneRecord[]> {
    return this.qlvoApi.call('read', 'Time', 'timezones', {});
  }

  // No screen asks for what follows yet

  /**
   * The server's time in milliseconds. Where the deployment still has the old API, it is the time that this device
   * knows.
   */
  async serverUnixMilli(): Promise<number | null> {
    return this.dvApi.useOldApi() ? serverClock.now() : this.dvApi.get<number>('time/unixmilli');
  }
}
