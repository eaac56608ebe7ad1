import { inject, Service } from '@angular/core';
import { filter, from, map, type Observable, switchMap } from 'rxjs';
import { withBothNames } from '#app/core/domain/names/with-both-names';
import type { BandPupil, BandRecord, BandStats } from '#app/core/domain/band-record';
import { answerOf, answerOrNull } from '#app/core/net/clients/answer-of';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi, type ExportReply } from '#app/core/net/clients/qlvo.api';
import type { BandType, UserBand } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { WordedCallsService } from '#app/core/net/endpoints/worded-calls.service';

type Row = Record<string, unknown>;

/** Whether several documents come as one PDF, or as a ZIP with a PDF for each pupil. */
type DocumentFileType = 'single' | 'multiple';

/** Some pupils of a class, who have settings of their own. */
export interface BandSection {
  id: number;
  name: string;
  /** The section's settings. They arrive as JSON text, which `BandService` parses. */
  settings?: string | (Row & { tables?: unknown }) | null;
}

interface ShopStatus {
  isLocked: boolean;
  bandId: number | string;
  /** Unix seconds. */
  endTs: number;
}

export interface TeleportReply {
  newName?: string;
  logout?: boolean;
  orgId?: number;
  error?: string;
}

const namespace = 'Band';

/** The endpoints about classes. Writes reject when they fail; some reads give null instead. */
@Service()
export class BandApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly dvApi = inject(DvApi);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly calls = inject(WordedCallsService);
  private readonly play2Store = inject(Play2Store);

  /** Loads the organisation's classes, with marks on the user's favourites. */
  favBands(orgId: number): Observable<BandRecord[] | null> {
    return from(this.dvApi.get<BandRecord[]>(`band/fav/${orgId}`, {}, namespace, 'bands', { orgId, favs: true }));
  }

  /** Loads one class with its pupils. */
  get(bandId: number): Observable<BandRecord | null> {
    return from(this.dvApi.get<BandRecord>(`band/${bandId}`, {}, namespace, 'get', { bandId })).pipe(
      map((band) => (band?.users ? { ...band, users: band.users.map(withBothNames) } : band)),
    );
  }

  /** Loads the pupils who have no class of this type. */
  ungrouped(orgId: number, bandType: BandType): Observable<BandPupil[] | null> {
    const body = { orgId, bandType };
    return from(this.dvApi.post<BandPupil[]>('read', 'band/ungrouped', body, null, null, namespace, 'ungrouped', body));
  }

  deleteClasses(bandIds: number[], orgId: number): Observable<unknown> {
    const legacy = { namespace, func: 'deleteClasses', payload: { orgId, bandIds } };
    return from(this.dvApi.call('remove', 'POST', 'band/delete', { body: bandIds, legacy }));
  }

  restoreDeletedBands(bandIds: number[], orgId: number): Observable<unknown> {
    const legacy = { namespace, func: 'restoreDeletedBands', payload: { orgId, bandIds } };
    return from(this.dvApi.call('set', 'POST', 'band/restoreDeletedBands', { body: { bandIds }, legacy }));
  }

  renameBands(bands: Pick<BandRecord, 'id' | 'name'>[], orgId: number): Promise<unknown> {
    const legacy = { namespace, func: 'renameBands', payload: { bands, orgId } };
    return this.dvApi.call('set', 'POST', 'band/rename', { body: bands, legacy });
  }

  create(request: { bandData: Partial<BandRecord>; orgId: number }): Promise<BandRecord> {
    const params = { band: request.bandData.name };
    return this.dvApi.call('once', 'POST', 'band/create', {
      body: request,
      success: { key: 'serviceMessage.createBand', params },
      failure: { key: 'serviceMessage.createBandError', params },
    });
  }

  /** Loads the signed-in pupil's classes. */
  studentBandList(): Promise<Record<BandType, UserBand | null>> {
    return this.nest.get('band/list');
  }

  studentBandStats(bandId: number, orgId: number): Observable<BandStats> {
    return this.post('read', 'studentBandStats', { bandId, orgId });
  }

  /**
   * Loads the answer times of a class. If that fails, pupils get their own answer times, and staff learn of the
   * failure. The answer is never kept on the device in place of the pupil's own times, because those decide the
   * questions of the pupil's games.
   */
  async heatmap(bandId: number): Promise<Row | null> {
    try {
      return await answerOf(this.post<Row>('read', 'heatmap', { bandId }));
    } catch (reason) {
      if (!this.store.isStudent) throw reason;
      return this.play2Store.questionCache;
    }
  }

  bandSections(bandId: number): Observable<{ band_sections: BandSection[] }> {
    return this.post('read', 'bandSections', { bandId });
  }

  /** @param atm the section's setting for the new set tables */
  editBandSection(
    bandId: number,
    bandSectionId: number | null = null,
    name: string | null = null,
    studentIds: number[] = [],
    atm: unknown = null,
  ): Observable<unknown> {
    const body = { bandId, bandSectionId, name, studentIds, atm };
    return this.confirmed(bandSectionId ? 'set' : 'once', 'editBandSection', body, 'serviceMessage.editBandSection');
  }

  deleteBandSection(bandId: number, bandSectionId: number): Observable<unknown> {
    return this.confirmed('remove', 'deleteBandSection', { bandId, bandSectionId }, 'serviceMessage.deleteBandSection');
  }

  editSchedule(
    bandSectionId: number | null,
    schedule: unknown,
    bandId: number | null = null,
  ): Observable<{ band_sections: BandSection[] }> {
    return this.confirmed('set', 'editSchedule', { bandId, bandSectionId, schedule }, 'serviceMessage.editSchedule');
  }

  copySchedule(bands: unknown, schedule: unknown, atm: unknown, tables: unknown): Observable<unknown> {
    return this.confirmed('set', 'copySchedule', { bands, schedule, atm, tables }, 'serviceMessage.copySchedule');
  }

  getShopStatus(bandId: number): Promise<ShopStatus | null> {
    return answerOrNull(this.post<ShopStatus>('read', 'getShopStatus', { bandId }));
  }

  teleport(code: string): Observable<TeleportReply> {
    return this.post('once', 'teleport', { code });
  }

  /**
   * Saves the heatmaps of a class as a document, once the server has made it.
   * @param prefix the beginning of the file's name
   * @param dateTs the day that is shown, in unix seconds; `comparisonDateTs` is the day to compare it with
   */
  bulkHeatmaps(
    bandId: number,
    fileType: DocumentFileType,
    orgId: number,
    prefix: string | null = null,
    dateTs: number | null = null,
    comparisonDateTs: number | null = null,
    includeParentInfo = false,
  ): Observable<unknown> {
    const { extension, type } = documentOf(fileType);
    const name = `${prefix ? `${prefix}-` : ''}classheatmaps.${extension}`;
    const body = { bandId, orgId, fileType, dateTs, comparisonDateTs, includeParentInfo };
    return this.qlvoApi.delayedFileDownload(body, namespace, 'heatmaps').pipe(
      filter((reply) => (reply?.progress ?? 100) === 100),
      switchMap(() => this.qlvoApi.getFile({ ...body, startDownload: true }, namespace, 'heatmaps', type, name)),
    );
  }

  private post<T>(effect: Effect, func: string, body: Row, success: string | null = null): Observable<T> {
    return this.qlvoApi.post<T>(effect, body, namespace, func, null, success);
  }

  private confirmed<T>(effect: Effect, func: string, body: Row, success: string): Observable<T> {
    return this.calls.post(effect, body, namespace, func, { success });
  }

  // No screen asks for what follows yet

  band(bandId: number): Observable<BandRecord> {
    return this.post('read', 'band', { bandId });
  }

  nonFavBands(orgId: number): Observable<BandRecord[] | null> {
    return from(this.dvApi.get<BandRecord[]>(`band/nonFav/${orgId}`, {}, namespace, 'bands', { orgId, favs: false }));
  }

  /** Loads how the class practises on paper. */
  bandPaperData(bandId: number, userId: number): Observable<Row> {
    return this.post('read', 'bandPaperData', { bandId, userId });
  }

  bandsTest(orgId: number): Observable<BandRecord[]> {
    return this.qlvoApi.post('read', { orgId }, 'Paper', 'bands');
  }

  saveBandsectionTables(tables: unknown, bandId: number, bandSectionId: number | null): Promise<unknown> {
    return answerOrNull(this.post('set', 'saveBandsectionTables', { tables, bandId, bandSectionId }));
  }

  /** Sets what a pupil needs to pass a level of the auto-scheduled mode, for a class, a section or one pupil. */
  atmPassRate(
    passRate: number,
    bandId: number | null = null,
    bandSectionId: number | null = null,
    userId: number | null = null,
  ): Observable<unknown> {
    const success = 'ATM pass threshold has been successfully updated.';
    return this.post('set', 'atmPassRate', { passRate, bandId, bandSectionId, userId }, success);
  }

  lockShop(bandId: number): Observable<unknown> {
    return this.post('set', 'lockShop', { bandId });
  }

  unlockShop(bandId: number): Observable<unknown> {
    return this.post('set', 'unlockShop', { bandId });
  }

  bandCsv(bandId: number): Observable<ExportReply> {
    return this.qlvoApi.delayedFileDownload({ bandId }, namespace, 'bandcsv');
  }

  downloadBandCsv(bandId: number, download = 1): Observable<unknown> {
    return this.qlvoApi.getFile({ bandId, download }, namespace, 'bandcsv', 'text/csv', 'bands.csv');
  }

  bulkCerts(
    bandId: number,
    days: number,
    color: string,
    nameType: 'real' | 'vorl' = 'real',
    fileType: DocumentFileType = 'single',
  ): Observable<unknown> {
    const { extension, type } = documentOf(fileType);
    const body = { bandId, days, color, nameType, fileType };
    return this.qlvoApi.getFile(body, namespace, 'bulkcerts', type, `certificate.${extension}`);
  }
}

function documentOf(fileType: DocumentFileType): { extension: string; type: string } {
  const extension = fileType === 'multiple' ? 'zip' : 'pdf';
  return { extension, type: `application/${extension}` };
}
