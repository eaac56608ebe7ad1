/*
 * Holds the configuration and platform in fields that can be read before start-up sets them: until
 * then they are the host name's edition and "web".
 */
import { Service } from '@angular/core';
import { signalFields } from '#app/core/state/signal-fields';
import { AppInfoService } from './app-info.service';
import type { ProductConfig } from './product-config';

export type PlatformId = 'web' | 'ios' | 'android';

/** The edition in force and the platform that start-up found. */
@Service()
export class PlatformStore extends signalFields(() => ({
  appInfo: AppInfoService.getAppInfo(),
  appType: 'web' as PlatformId,
})) {
  /**
   * Replaces the whole configuration; nothing is merged.
   */
  setAppInfo(appInfo: ProductConfig): void {
    this.appInfo = appInfo;
  }

  setAppType(appType: PlatformId): void {
    this.appType = appType;
  }
}
