import { inject, Service } from '@angular/core';
import { firstValueFrom, Subject } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { StorageService } from '#app/core/storage/storage.service';
import { MobileService } from './mobile.service';

const ENQUEUED_KEY = 'updateEnqueuedVersions';

/**
 * Reloads the web client between two games when a new version has been published. Nothing looks for new versions yet:
 * whatever does will set `newVersionDetected`, and until then no game ends in a reload.
 */
@Service()
export class UpdateService {
  private readonly appInfo = inject(AppInfoService);
  private readonly storage = inject(StorageService);
  private readonly log = inject(LogApi);
  private readonly mobile = inject(MobileService);

  newVersionDetected: string | null = null;
  /** It never emits yet. */
  readonly updateEnqueued$ = new Subject<string>();
  /** Whether a search for a new version is over. As nothing searches yet, nobody has to wait for it. */
  readonly manualUpdateChecked = true;

  /**
   * Counts the reloads offered for the running version. After a game the first one reloads, then every third: a reload
   * that does not bring the new version must not follow every game.
   * @param source "endGame" or "manualReload"
   */
  async storeEnqueuedVersion(
    source: string,
    browser: string = this.mobile.detailedPlatform,
    detected = this.newVersionDetected,
  ): Promise<void> {
    const versions = (await this.storage.getItem<Record<string, number>>(ENQUEUED_KEY).catch(() => null)) ?? {};
    const count = (versions[this.appInfo.version] ?? 0) + 1;
    versions[this.appInfo.version] = count;
    // The count must be stored before the page reloads, or every game would end in a reload.
    const kept = await this.storage.setItem(ENQUEUED_KEY, versions).then(
      () => true,
      () => false,
    );
    if (count > 1) {
      const record = this.log.recordVersionUpdate(source, { ...versions }, browser, detected);
      await firstValueFrom(record, { defaultValue: null }).catch(() => null);
    }
    if (kept && source === 'endGame' && (count === 1 || count % 3 === 0)) this.reload();
  }

  appVersionIsOld(version: string): boolean {
    return this.newVersionDetected !== version;
  }

  protected reload(): void {
    location.reload();
  }
}
