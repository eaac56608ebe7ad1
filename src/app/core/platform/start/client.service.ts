import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { environment } from '#env';
import { PlatformStore, type PlatformId } from '#app/core/config/platform.store';
import { PhoneService } from '#app/core/platform/phone/phone.service';

/** Records the platform that the client runs on. */
@Service()
export class ClientService {
  private readonly platforms = inject(PlatformStore);
  private readonly phone = inject(PhoneService);
  private readonly http = inject(HttpClient);

  init(platform: PlatformId): void {
    this.platforms.setAppType(platform);
  }

  getAppType(): PlatformId {
    return this.phone.platform;
  }

  // No screen asks for what follows yet

  /** Asks where the client is; null where the deployment has no service for that. */
  getClientLocation(): Observable<unknown> | null {
    return environment.geolocationUrl ? this.http.post(environment.geolocationUrl, null) : null;
  }
}
