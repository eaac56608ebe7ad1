import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { onBehalfOf } from '#app/core/net/clients/on-behalf-of';
import { addHyphenatedKeys } from '#app/core/net/clients/hyphenated-keys';

/**
 * Sends to full addresses, with the client's headers. The session token goes along only to the service's own hosts;
 * the token interceptor sees to that.
 */
@Service()
export class CustomApi {
  private readonly http = inject(HttpClient);
  private readonly appInfo = inject(AppInfoService);

  get<T = unknown>(url: string): Promise<T> {
    return firstValueFrom(this.http.get<T>(url, { headers: this.buildHeaders() }));
  }

  /**
   * Posts to a full address. Any success counts: JSON is read, any other reply given as text.
   * @param userId the request is made with this user's token or without one, never with another user's
   * @param limitMs milliseconds after which the request is broken off
   */
  async post<T = unknown>(
    url: string,
    body: unknown,
    { userId, limitMs }: { userId?: number; limitMs?: number } = {},
  ): Promise<T> {
    const headers = this.buildHeaders({ 'Content-Type': 'application/json' });
    const reply = this.http.post(url, JSON.stringify(body), {
      headers,
      responseType: 'text',
      context: onBehalfOf(userId),
    });
    const text = await firstValueFrom(limitMs ? reply.pipe(timeout(limitMs)) : reply);
    try {
      return JSON.parse(text) as T;
    } catch {
      return text as T;
    }
  }

  buildHeaders(extra: Record<string, string> = {}): Record<string, string> {
    const { version, appType, deviceId } = this.appInfo;
    const own = {
      dv_app_service: 'qlvo',
      dv_app_version: version,
      dv_client_type: appType,
      dv_client_id: deviceId ?? '',
    };
    return { ...addHyphenatedKeys(own), ...extra };
  }
}
