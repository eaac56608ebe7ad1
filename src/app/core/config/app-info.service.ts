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
  /** Where a pupil of the sibling product goes after signing in with a social account. Nothing sets it yet. */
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

  /**
   * The id by which the service knows this device; null until `initDeviceId` has made it. The first id that is set
   * stays.
   */
  get deviceId(): string | null {
    return this.id();
  }
  set deviceId(id: string | null) {
    this.id.update((current) => current ?? id);
  }

  /**
   * The path of the picture for this edition: its own one, where the picture at the given path names another product.
   */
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

  /** In development, the deployment's settings win over the product configuration. */
  async initDev(): Promise<void> {
    if (environment.debug) this.config = { ...this.config, ...environment } as ProductConfig;
  }

  /**
   * Makes the id for this start. Its first half, the time at which this device was first seen (`did1`), always stays
   * the same; its second half (`did2`) is the time of this start.
   */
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

  /** The device id for a start at which the key-value store fails. */
  deviceIdWithoutStore(now = Date.now()): string {
    return btoa(`${firstSeenCopy(now)}-${now}`);
  }
}

/**
 * When this device was first seen, in milliseconds, by the copy in local storage. Without the copy, a start whose
 * database fails would look like another device, and the pupil would be thrown out of a game for being signed in twice.
 * @param otherwise the time that is stored and given where there is no copy yet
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
