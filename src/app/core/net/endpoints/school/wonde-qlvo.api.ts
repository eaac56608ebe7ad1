import { inject, Service } from '@angular/core';
import type { Effect } from '#app/core/net/clients/effect';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { readableRun } from './mis-sync-log';
import type {
  MisChangedOrg,
  MisSyncRun,
  SentMisSyncRun,
  WondeBand,
  WondeConnection,
  WondeSettings,
  WondeUnlinking,
  WondeUser,
} from './wonde-records';

/**
 * The connector that keeps a school's classes and pupils in step with its information system (MIS).
 * Every call rejects when it fails.
 */
@Service()
export class WondeQlvoApi {
  private readonly qlvoApi = inject(QlvoApi);

  syncAll(orgId: number): Promise<void> {
    return this.call('once', 'syncAll', { orgId });
  }

  /** Loads the schools that have changed their MIS, and whose change nobody has handled yet. */
  misChangedOrgs(): Promise<MisChangedOrg[]> {
    return this.call('read', 'misChangedOrgs');
  }

  /** Marks the change of a school's MIS as handled. */
  misUpdated(orgId: number): Promise<void> {
    return this.call('set', 'misUpdated', { orgId });
  }

  private call<T = void>(effect: Effect, func: string, payload: object = {}): Promise<T> {
    return this.qlvoApi.call(effect, 'WondeQLVO', func, payload);
  }

  // No screen asks for what follows yet

  connect(orgId: number, wondeId: string, status: string): Promise<WondeConnection> {
    return this.call('set', 'connect', { orgId, wondeId, status });
  }

  /** Loads the connection of a school; null for one that isn't connected. */
  info(orgId: number): Promise<WondeConnection | null> {
    return this.call('read', 'info', { orgId });
  }

  async bands(orgId: number): Promise<WondeBand[]> {
    const bands = await this.call<(Omit<WondeBand, 'sync'> & { sync: unknown })[]>('read', 'bands', { orgId });
    return bands.map((band) => ({ ...band, sync: band.sync === '1' }));
  }

  users(orgId: number): Promise<WondeUser[]> {
    return this.call('read', 'users', { orgId });
  }

  /** Loads the connection of the signed-in school. */
  schoolInfo(): Promise<WondeConnection | null> {
    return this.call('read', 'schoolInfo');
  }

  searchStudent(search: string, excludedBandId: number, orgId: number): Promise<WondeUser[]> {
    return this.call('read', 'searchStudent', { search, excludeClasses: [excludedBandId], orgId });
  }

  dashboardSettings(orgId: number, settings: WondeSettings): Promise<WondeSettings> {
    return this.call('set', 'dashboardSettings', { orgId, settings });
  }

  setBandSettings(bandId: number, settings: { sync: boolean }): Promise<void> {
    return this.call('set', 'setBandSettings', { bandId, settings });
  }

  /**
   * Loads the latest runs that kept the school in step.
   * @param includeAll includes the runs that changed nothing
   */
  async syncHistory(orgId: number, limit = 20, includeAll = false): Promise<MisSyncRun[]> {
    const runs = await this.call<SentMisSyncRun[]>('read', 'syncHistory', { orgId, limit, includeAll });
    return runs.map(readableRun);
  }

  deleteWondeLinks(orgId: number, settings: WondeUnlinking): Promise<void> {
    return this.call('remove', 'deleteWondeLinks', { orgId, settings });
  }

  deleteWondePastoralLinks(orgId: number): Promise<void> {
    return this.call('remove', 'deleteWondePastoralLinks', { orgId });
  }

  deleteBandLink(bandId: number): Promise<void> {
    return this.call('remove', 'deleteBandLink', { bandId });
  }

  cleanDuplicateWondeUser(): Promise<void> {
    return this.call('remove', 'cleanDuplicateWondeUser');
  }
}
