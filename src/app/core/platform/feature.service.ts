import { computed, inject, Service, type Signal } from '@angular/core';
import { Subject } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { FeatureRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { FeatureKey } from '#app/core/state/codes';
import { StorageService } from '#app/core/storage/storage.service';
import { AdminService } from './admin.service';

/** Which features the signed-in user's organisation has, as the sign-in answer lists them. */
@Service()
export class FeatureService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly appInfo = inject(AppInfoService);
  private readonly admin = inject(AdminService);

  /**
   * Emits features that the organisation did not have at the user's last sign-in on this device. Nothing listens yet.
   */
  readonly featureEnabled$ = new Subject<{ key: FeatureKey; feature: FeatureRecord }>();

  /** Whether the user has the feature. On a developer's machine, everybody has the one for leavers. */
  isFeatureEnabled(key: FeatureKey): boolean {
    return (key === FeatureKey.leavers && this.isDevelopment()) || this.isFeatureEnabledForOrg(key);
  }

  isFeatureEnabledForOrg(key: FeatureKey): boolean {
    return this.store.features?.some((feature) => feature.key === key && !feature.isDisabled) ?? false;
  }

  /** Whether the organisation has the feature, but this user has it switched off. */
  isFeatureEnabledForOrgDisabledForUser(key: FeatureKey): boolean {
    return this.store.features?.some((feature) => feature.key === key && feature.isDisabled) ?? false;
  }

  /** A shorter name for the same. */
  isFeatureDisabled(key: FeatureKey): boolean {
    return this.isFeatureEnabledForOrgDisabledForUser(key);
  }

  /**
   * Announces the features that are new since the user's last sign-in. A device whose storage fails announces nothing.
   */
  async detectFeatureChanges(): Promise<void> {
    const features = this.store.features ?? [];
    const key = `features_${this.store.org?.id}_${this.store.user?.id}`;
    try {
      const known = await this.storage.getJson<FeatureRecord[]>(key);
      if (known?.length) {
        for (const feature of features) {
          const isNew = !known.some((earlier) => earlier.key === feature.key);
          if (isNew && !feature.isDisabled) this.featureEnabled$.next({ key: feature.key, feature });
        }
      }
      await this.storage.storeJson(key, features);
    } catch (error) {
      console.warn('New features could not be looked up', error);
    }
  }

  /**
   * Whether the client runs on a developer's machine. Phone apps are served from "localhost" too, so there the host
   * says nothing.
   */
  private isDevelopment(): boolean {
    const onThisMachine = location.hostname === 'localhost' && this.appInfo.appType !== 'mobileApp';
    return !environment.production || onThisMachine;
  }

  // No screen asks for what follows yet

  featureOrAdmin(key: FeatureKey): Signal<boolean> {
    return computed(() => this.isFeatureEnabled(key) || this.admin.enabled());
  }

  isLeaversFeatureEnabled(): boolean {
    const { isManager, isTutor, isFamily } = this.store;
    return this.isFeatureEnabled(FeatureKey.leavers) && isManager && !isTutor && !isFamily;
  }
}
