import { inject, Service } from '@angular/core';
import { catchError, type Observable, of, throwError, timeout } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

export interface WondeAnswer {
  /** Why nobody is signed in; none when somebody is. */
  error?: string;
  /** Id of the user at the provider. */
  userDetails?: string;
}

const LIMIT_MS = 30_000;

/**
 * Signs in by the code of the school-data provider. The legacy client keeps the session token that comes with a good
 * answer.
 */
@Service()
export class WondeSSOService {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly appInfo = inject(AppInfoService);

  /** Signs in with the code of the address. It emits a refusal as an answer; only a failed call is an error. */
  login(code: string, deviceId: string | null): Observable<WondeAnswer | null> {
    const request = { code, device: this.appInfo.appType, did: deviceId };
    return this.qlvoApi.post<WondeAnswer | null>('once', request, 'WondeSSO', 'login').pipe(
      timeout(LIMIT_MS),
      catchError((failure: { name?: string; data?: WondeAnswer }) =>
        failure.name === 'ERROR' && failure.data ? of(failure.data) : throwError(() => failure),
      ),
    );
  }
}
