import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { MtcUserStatus } from '#app/core/state/app.store';

/** The practice of the national multiplication tables check. */
@Service()
export class MtcApi {
  private readonly nest = inject(NestService);

  userStatus(userId: number): Promise<MtcUserStatus> {
    return this.nest.get(`mtc/student/${userId}/status`);
  }
}
