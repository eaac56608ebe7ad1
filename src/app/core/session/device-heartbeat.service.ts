import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { StorageService } from '#app/core/storage/storage.service';

/** Storage key of the time until which the single-device heartbeat stays off after the server stopped it. */
const HEARTBEAT_DISABLED_KEY = 'auth3_hb_disabled_until';

const HEARTBEAT_DISABLED_MS = 86_400_000;

const FIRST_BEAT_SECONDS = 30;
/** The interval by which the server says that it wants no more heartbeats today. */
const SWITCHED_OFF = 999;

/**
 * Asks the server now and then whether this is still the pupil's device: a school's pupil may only be signed in on one.
 */
@Service()
export class DeviceHeartbeatService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly appInfo = inject(AppInfoService);
  private readonly api = inject(Auth3Api);
  private readonly translate = inject(TranslateService);
  private readonly log = inject(LogApi);
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** Seconds between two heartbeats, as the server last said; 0 before the first. */
  private hbTimeSeconds = 0;

  async start(): Promise<void> {
    if (!this.isWatched() || (await this.heartbeatRememberedDisabled())) return;
    this.stop();
    this.timer = setTimeout(() => void this.beat(), (this.hbTimeSeconds || FIRST_BEAT_SECONDS) * 1000);
  }

  stop(): void {
    clearTimeout(this.timer);
  }

  private isWatched(): boolean {
    const { user, isStudent, isFamily, isTutor } = this.store;
    return Boolean(user) && isStudent && !isFamily && !isTutor;
  }

  private async beat(): Promise<void> {
    if (!this.isWatched()) return;
    const pupilId = this.store.user?.id;
    try {
      const { hb, did } = await this.api.hb();
      this.hbTimeSeconds = Number(hb) || 0;
      if (!this.hbTimeSeconds || !this.isWatched() || !this.store.isStillHere(pupilId)) return;
      if (this.hbTimeSeconds === SWITCHED_OFF) return await this.rememberHeartbeatDisabled();
      if (did !== this.appInfo.deviceId) return await this.yieldTo(did);
    } catch (error) {
      console.warn('The heartbeat failed and will be repeated', error);
    }
    await this.start();
  }

  /** Gives up the session, because the pupil has signed in on another device. */
  private async yieldTo(serverDid: string | undefined): Promise<void> {
    const did1 = await this.storage.getItem<number>('did1');
    if (this.orgListedForHbLogging()) await this.logMismatch(serverDid, did1);
    // A device that has lost its id can't tell whether the other one is its own, too.
    if (!did1) return;
    this.store.disabled = true;
    alert(this.translate.instant('LOGIN.elsewhere.notice'));
  }

  private async logMismatch(serverDid: string | undefined, did1: number | null): Promise<void> {
    const did2 = await this.storage.getItem<number>('did2');
    const { org, user } = this.store;
    const record = {
      storageDriver: this.storage.getDriver(),
      serverDid,
      localDid: this.appInfo.deviceId,
      did1,
      did2,
      did1Date: did1 && new Date(did1),
      did2Date: did2 && new Date(did2),
    };
    const sent = this.log.record(`hb_oid_${org?.id}`, `userId_${user?.id}`, JSON.stringify(record));
    await firstValueFrom(sent, { defaultValue: null });
  }

  private orgListedForHbLogging(): boolean {
    return environment.heartbeatLogOrgIds.includes(Number(this.store.org?.id));
  }

  private async rememberHeartbeatDisabled(): Promise<void> {
    await this.storage
      .setItem(HEARTBEAT_DISABLED_KEY, serverClock.now() + HEARTBEAT_DISABLED_MS)
      .catch(() => undefined);
  }

  private async heartbeatRememberedDisabled(): Promise<boolean> {
    const until = await this.storage.getItem(HEARTBEAT_DISABLED_KEY).catch(() => null);
    return Number(until) > serverClock.now();
  }
}
