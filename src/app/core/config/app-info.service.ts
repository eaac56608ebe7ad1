import { inject, Service, signal } from '@angular/core';
import { environment } from '#env';
import { StorageService } from '#app/core/storage/storage.service';
import { signalFields } from '#app/core/state/signal-fields';
import { buildVersion, configForHost, type ProductConfig, type ServiceId } from './product-config';

/** Which build and edition of the client this is, and the id of the device that it runs on. */
@Service()
export class AppInfoService extends signalFields(() => ({
  appType: 'webApp' as 'webApp' | 'mobileApp',
  deviceType: 'desktop' as 'desktop' | 'android' | 'amazon' | 'ios',
  /** The client runs inside another site. */
  embed: false,
  /** Offers to buy or extend are hidden. */
  paymentDisabled: false,
  config: configForHost(location.hostname),
  service: 'qlvo' as ServiceId,
  /** Where a pupil of the sibling product goes after signing in with a social account. */
  redirectUrl: null as string | null,
})) {
  readonly version = buildVersion.version;
  private readonly storage = inject(StorageService);
  private readonly id = signal<string | null>(null);

  constructor() {
    super();
    void this.init();
  }

  static getAppInfo(): ProductConfig {
    return configForHost(location.hostname);
  }

  /** Made once for each start; see initDeviceId. */
  get deviceId(): string | null {
    return this.id();
  }
  set deviceId(id: string | null) {
    this.id.update((current) => current ?? id);
  }

  /** The path of the edition's own picture, if the one at this path names another product. */
  pictureFor(path: string): string {
    const { id, ownPictures } = this.config;
    return ownPictures?.includes(path) ? path.replace('assets/', `assets/${id}/`) : path;
  }

  async init(): Promise<void> {
    const info = AppInfoService.getAppInfo();
    const { build } = info;
    this.config = { ...info, version: buildVersion.version };
    this.appType = build.appType;
    this.embed = build.embed ?? location.href.includes(environment.embedUrl);
    this.paymentDisabled = build.paymentDisabled ?? false;
    this.service = build.service;
    this.deviceType = (build.appType === 'mobileApp' && build.devicePlatform) || 'desktop';
  }

  /** In development the deployment's settings win over the product configuration. */
  async initDev(): Promise<void> {
    if (environment.debug) this.config = { ...this.config, ...environment } as ProductConfig;
  }

  /** The first half of the id, the time this device was first seen, stays; the second changes at every start. */
  async initDeviceId(): Promise<void> {
    if (this.deviceId) return;
    const now = Date.now();
    const id = await this.makeDeviceId(now);
    await this.storage.setItem('did2', now);
    this.deviceId = id;
  }

  async makeDeviceId(now = Date.now()): Promise<string> {
    const stored = Number.parseInt(String(await this.storage.getItem('did1')), 10);
    const firstSeen = firstSeenCopy(stored || now);
    if (firstSeen !== stored) await this.storage.setItem('did1', firstSeen);
    return btoa(`${firstSeen}-${now}`);
  }

  /** For a start at which the key-value store fails. */
  deviceIdWithoutStore(now = Date.now()): string {
    return btoa(`${firstSeenCopy(now)}-${now}`);
  }
}

/**
 * Local storage keeps the time too. At a start without its database the device would otherwise pass for another one, and
 * a pupil be thrown out in the middle of a game for being signed in twice.
 * @param otherwise becomes the copy where there is none
 */
function firstSeenCopy(otherwise: number): number {
  try {
    const copy = Number(localStorage.getItem('did1'));
    if (!copy) localStorage.setItem('did1', String(otherwise));
    return copy || otherwise;
  } catch {
    return otherwise;
  }
}
