import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

interface AnonMeAnswer {
  enabled: boolean;
  /** Name of the avatar's picture that others see from now on. */
  gameAvatar: string;
  gameName: string;
}

@Service()
export class PrivacyApi {
  private readonly http = inject(HttpClient);
  private readonly qlvoApi = inject(QlvoApi);

  /** Hides the signed-in user from other pupils, or shows them again. */
  anonMe(enabled: boolean): Promise<AnonMeAnswer> {
    return this.qlvoApi.call('set', 'Privacy', 'anonMe', { enabled });
  }

  /** @param asset path of a printable privacy notice among the client's own files */
  noticeFile(asset: string): Promise<Blob> {
    return firstValueFrom(this.http.get(asset, { responseType: 'blob' }));
  }
}
