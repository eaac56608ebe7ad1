/*
 * Gathers the data that goes with an upload from the store, the app info and the device, and adds
 * a digest of the result. A first upload and a later replay each call it anew, so the data is that
 * of the moment of sending.
 */
import { inject, Service } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import type { ClientInfo, GameResult } from './game-result';
import { createdAt, resultDigest } from './result-integrity';

/** Describes this client to whoever receives a game result. */
@Service()
export class ClientInfoService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly mobile = inject(MobileService);

  /**
   * Pass the same values that are uploaded, since the digest is taken from them. With nobody
   * signed in, `user_id` is 0.
   */
  getClientInfo(result: Pick<GameResult, 'gameName' | 'answers' | 'scGame'>): ClientInfo {
    return {
      game_created_at: createdAt(result.gameName),
      user_id: this.store.user?.id ?? 0,
      app_type: this.store.appType,
      app_version: this.appInfo.version,
      client_type: this.store.clientType ?? '',
      os_version: this.mobile.osVersion,
      keypad_version: 2,
      diag: { pf: this.mobile.detailedPlatform, q: resultDigest(result) },
    };
  }
}
