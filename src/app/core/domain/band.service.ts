import { inject, Service, type SimpleChange } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { catchError, defer, EMPTY, firstValueFrom, from, map, type Observable, of, switchMap, tap } from 'rxjs';
import { DateFactory, type DateValue } from '#app/core/display/date-factory';
import { asMarkup } from '#app/core/display/wording';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DataService } from '#app/core/net/clients/data.service';
import { DvApi } from '#app/core/net/clients/dv.api';
import { BandApi, type BandSection, type TeleportReply } from '#app/core/net/endpoints/school/band.api';
import { WordedCallsService } from '#app/core/net/endpoints/worded-calls.service';
import { FeatureService } from '#app/core/platform/feature.service';
import type { BandType } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { FeatureKey } from '#app/core/state/codes';
import { pinKeys } from '#app/core/state/picture-keys';
import { FamilyStore } from '#app/core/storage/family.store';
import { formatCorrectBandName, normaliseBand, sortBands } from './band-list';
import type { BandPupil, BandRecord, BandStats } from './band-record';
import * as schedule from './band-schedule';
import { ConfirmationService } from './confirmation.service';

type Row = Record<string, unknown>;

/** Stands in a list of classes for the pupils who have no class of this type, or for those who have left. */
interface PseudoBand {
  band_type: BandType;
  ungrouped?: boolean;
  leavers?: boolean;
}

/** A code by which pupils move into a class, also from another organisation. */
interface TeleportCode {
  code: string;
  start: DateValue;
  /** How long the code is valid, in words such as "in 7 days". */
  end?: string;
}

type BandName = Pick<BandRecord, 'id' | 'name'>;

const isPseudo = (band: BandRecord | PseudoBand): band is PseudoBand =>
  Boolean((band as PseudoBand).ungrouped || (band as PseudoBand).leavers);

/** The organisation's classes: their list, their pupils, their sections and weekly tables. */
@Service()
export class BandService {
  private readonly store = inject(AppStore);
  private readonly familyStore = inject(FamilyStore);
  private readonly bandApi = inject(BandApi);
  private readonly dvApi = inject(DvApi);
  private readonly data = inject(DataService);
  private readonly calls = inject(WordedCallsService);
  private readonly features = inject(FeatureService);
  private readonly translate = inject(TranslateService);
  private readonly confirmation = inject(ConfirmationService);

  // No screen asks for these here yet: they are functions of their own, in `band-list.ts` and `band-schedule.ts`.
  readonly formatCorrectBandName = formatCorrectBandName;
  readonly getLastSunday = schedule.getLastSunday;
  readonly makeScheduleTable = schedule.makeScheduleTable;
  readonly generateSchedule = schedule.generateSchedule;
  readonly parseSchedule = schedule.parseSchedule;
  readonly findWeek = schedule.findWeek;
  readonly getActiveTables = schedule.getActiveTables;

  constructor() {
    this.store.usersUploaded$
      .pipe(
        switchMap(() => this.getBands$$().pipe(catchError(() => EMPTY))),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** Loads the class list and keeps it in the store. Gives the last known list when the service can't be reached. */
  getBands$$(): Observable<BandRecord[]> {
    return defer(() => {
      const orgId = this.store.org?.id;
      if (!orgId) return of([]);
      return this.bandApi
        .favBands(orgId)
        .pipe(
          switchMap((bands) =>
            Array.isArray(bands) ? of(this.keep(sortBands(bands.map(normaliseBand)), orgId)) : this.lastKnown(),
          ),
        );
    });
  }

  /** Another name for the same. */
  getBands$(): Observable<BandRecord[]> {
    return this.getBands$$();
  }

  /** The class list from the store, or a fresh one where there is none. Empty without a connection. */
  async getBands(force = false): Promise<BandRecord[]> {
    if (this.store.bands && !force) return this.store.bands;
    return this.store.offline ? [] : firstValueFrom(this.getBands$$(), { defaultValue: [] });
  }

  /** Loads the figures of the pupil's class. The store keeps them by the type of the class. */
  getStudentBandStats(bandId: number): Observable<BandStats> {
    return this.bandApi.studentBandStats(bandId, this.orgId).pipe(
      tap((stats) => {
        if (stats?.band_type) this.store.studentBand = { ...this.store.studentBand, [stats.band_type]: stats };
      }),
    );
  }

  async saveNewBand(band: Partial<BandRecord>): Promise<BandRecord> {
    if (!this.dvApi.useOldApi()) return this.bandApi.create({ bandData: band, orgId: this.orgId });
    const body = { banddata: JSON.stringify(band), userid: this.store.user?.id, orgid: this.orgId };
    return answerOf(this.data.post<BandRecord>('once', body, 'band_save'));
  }

  /**
   * Gives the code by which pupils move into the class.
   * @param newCode replaces the present code, if there is one
   */
  teleportCode(band: BandName, newCode = true): Observable<TeleportCode | undefined> {
    const texts = { title: 'serviceMessage.teleportCode', error: 'serviceMessage.teleportCodeError' };
    return this.calls
      .data2<{ code?: TeleportCode }>(
        'set',
        { bandid: band.id, orgid: this.orgId, newcode: newCode },
        'teleport_code',
        newCode ? { ...texts, success: 'serviceMessage.teleportCodeSuccess' } : texts,
        { bandName: band.name },
      )
      .pipe(
        map((reply) => {
          const code = reply?.code;
          return code && { ...code, end: DateFactory.new(code.start).add(7, 'day').from(DateFactory.new()) };
        }),
      );
  }

  /**
   * Moves the signed-in pupil into the class of the code. When the code is refused, it tells the pupil why and gives
   * null.
   */
  teleport(code: string): Observable<TeleportReply | null> {
    return this.bandApi.teleport(code).pipe(
      catchError((failure: { name?: string; status?: unknown }) => {
        // The legacy client turns a refusal into a failure whose `status` is the reason.
        if (failure?.name === 'ERROR' && typeof failure.status === 'string') return of({ error: failure.status });
        throw failure;
      }),
      switchMap((reply) => (reply?.error ? this.explainRefusal(reply.error) : of(reply))),
    );
  }

  /** Asks whether the avatar shop is closed for the class, and notes that in the signed-in pupil's class. */
  async syncShopStatus(bandId: number): Promise<boolean> {
    const status = await this.bandApi.getShopStatus(bandId);
    // There is no status without a connection.
    if (!status) throw new Error('Nobody can say whether the shop is open');
    const isLocked = Boolean(status.isLocked);
    const { user } = this.store;
    if (user?.bands) {
      const id = Number(status.bandId ?? bandId);
      const lock = { hasShopLock: isLocked, shopLockEndTs: isLocked ? status.endTs : null };
      const bands = user.bands.map((band) => (Number(band.id) === id ? { ...band, ...lock } : band));
      this.store.user = { ...user, bands };
    }
    return isLocked;
  }

  /** Loads the signed-in pupil's classes, unless the store has them. */
  async loadStoreUserBands(): Promise<void> {
    const { studentMaths, user } = this.store;
    if (studentMaths) return;
    const { maths, pastoral } = await this.bandApi.studentBandList();
    if (!this.store.isStillHere(user?.id)) return;
    this.store.studentMaths = maths;
    this.store.studentPastoral = pastoral;
  }

  private get orgId(): number {
    return this.store.org?.id as number;
  }

  private keep(bands: BandRecord[], orgId: number): BandRecord[] {
    if (this.store.org?.id !== orgId) return bands;
    this.store.bands = bands;
    if (this.store.isFamily) this.familyStore.bands = bands;
    return bands;
  }

  private async lastKnown(): Promise<BandRecord[]> {
    if (this.store.bands) return this.store.bands;
    const kept = this.store.isFamily ? await this.familyStore.bands.catch(() => null) : null;
    return kept ?? [];
  }

  private async explainRefusal(reason: string): Promise<null> {
    const reasons: Record<string, string> = {
      invalid: 'serviceMessage.teleportInvalid',
      full: 'serviceMessage.teleportFull',
      old: 'serviceMessage.teleportOld',
    };
    const message = reasons[reason] ? this.translate.instant(reasons[reason]) : '';
    await this.confirmation.alert(this.translate.instant('serviceMessage.teleport'), message);
    return null;
  }

  // No screen asks for what follows yet

  update(band: BandRecord): Observable<unknown> {
    return this.calls.data2(
      'set',
      { bandData: JSON.stringify(band), orgid: this.orgId, userid: this.store.user?.id },
      'band_save',
      {
        title: 'serviceMessage.updateBand',
        error: 'serviceMessage.updateBandError',
        success: 'serviceMessage.updateBandSuccess',
      },
      { bandName: band.name },
    );
  }

  filter<T extends Pick<BandRecord, 'band_type'>>(bands: readonly T[], type: BandType = 'maths'): T[] {
    return bands.filter((band) => band.band_type === type);
  }

  getBandFromStore(id: number | string | null | undefined): BandRecord | undefined {
    return this.store.bands?.find((band) => Number(band.id) === Number(id));
  }

  /** Loads one class with its pupils; null when it could not be loaded. */
  getBand$(bandId: number): Observable<BandRecord | null> {
    return this.bandApi.get(bandId).pipe(
      map((reply) => {
        if (!reply?.id) return null;
        const users = reply.users ?? reply.students ?? [];
        const band: BandRecord = { ...reply, users: users.map((user) => describePupil(user, reply)) };
        const { bands } = this.store;
        if (bands) {
          band.favourite = this.getBandFromStore(bandId)?.favourite ?? false;
          this.store.bands = bands.map((entry) =>
            Number(entry.id) === Number(bandId) ? { ...entry, userCount: users.length } : entry,
          );
        }
        this.store.bandsFull = { ...this.store.bandsFull, [bandId]: band };
        return band;
      }),
    );
  }

  getBand(bandId: number): void {
    this.getBand$(bandId).subscribe({ error: (reason) => console.warn('The class was not loaded', reason) });
  }

  async getStudentsForBand(band: BandRecord | PseudoBand): Promise<BandPupil[]> {
    const pupils = isPseudo(band) ? await this.ungroupedOf(band) : await this.pupilsOf(band);
    const id = (band as BandRecord).id;
    const idField = band.band_type === 'maths' ? 'maths_band_id' : 'pastoral_band_id';
    return pupils.map((pupil) => ({ ...pupil, [idField]: id, pins: pinKeys(pupil.pin) }));
  }

  /** The pupils who have no class of this type, sorted by last name. */
  getUngrouped(bandType: BandType): Observable<Row[]> {
    const lastName = (user: Row) => String(user['last_name'] ?? '').toUpperCase();
    return this.data
      .post<{ ungrouped?: Row[] }>('read', { orgid: this.orgId, band_type: bandType }, 'ungrouped_users')
      .pipe(
        map((reply) =>
          (reply?.ungrouped ?? []).toSorted((first, second) => (lastName(first) < lastName(second) ? -1 : 1)),
        ),
      );
  }

  /** Deletes classes after asking the user. Completes without a value when the user does not agree. */
  deleteBands(bands: readonly BandRecord[]): Observable<unknown> {
    const [{ name, band_type: bandType }] = bands;
    const several = bands.length > 1;
    return from(this.confirmDeletion(name, bandType, bands.length)).pipe(
      switchMap((agreed) =>
        agreed
          ? this.calls.data2(
              'remove',
              { bandids: bands.map((band) => band.id), orgid: this.orgId },
              'delete_bands',
              {
                title: 'serviceMessage.deleteBands',
                error: 'serviceMessage.deleteBandsError',
                success: several ? 'serviceMessage.deleteBandsSuccess' : 'serviceMessage.deleteBandsSuccessSingleBand',
              },
              { bandName: name, bandsLength: bands.length },
            )
          : EMPTY,
      ),
    );
  }

  deleteClasses(bands: readonly BandRecord[]): Promise<unknown> {
    return answerOf(
      this.bandApi.deleteClasses(
        bands.map((band) => band.id),
        this.orgId,
      ),
    );
  }

  restoreDeletedBands(bandIds: number[], orgId: number): Promise<unknown> {
    return answerOf(this.bandApi.restoreDeletedBands(bandIds, orgId));
  }

  renameBands(bands: BandName[]): Promise<unknown> {
    return this.bandApi.renameBands(bands, this.orgId);
  }

  filterFav<T extends BandRecord>(bands: readonly T[], type: BandType | '' = ''): T[] {
    return bands.filter((band) => band.favourite && (!type || band.band_type === type));
  }

  getSections(bandId: number): Observable<BandSection[]> {
    return this.bandApi
      .bandSections(bandId)
      .pipe(map((reply) => this.parseSectionSettings(reply?.band_sections ?? [])));
  }

  parseSectionSettings(sections: BandSection[]): BandSection[] {
    for (const section of sections) {
      if (typeof section.settings === 'string') section.settings = parsed(section.settings) as Row;
      if (typeof section.settings?.tables === 'string') {
        section.settings.tables = parsed(section.settings.tables);
      }
    }
    return sections;
  }

  editBandSection(
    bandId: number,
    sectionId: number | null,
    name: string,
    studentIds: number[],
    atm: unknown = null,
  ): Observable<unknown> {
    return this.bandApi.editBandSection(bandId, sectionId, name, studentIds, atm);
  }

  deleteBandSection(bandId: number, sectionId: number): Observable<unknown> {
    return this.bandApi.deleteBandSection(bandId, sectionId);
  }

  /** Saves the weekly tables of a section or class. Gives the class's sections as they are afterwards. */
  editSchedule(sectionId: number | null, weeks: unknown, bandId: number | null): Observable<BandSection[]> {
    return this.bandApi.editSchedule(sectionId, weeks, bandId).pipe(map((reply) => reply?.band_sections ?? []));
  }

  copySchedule(bands: unknown, weeks: unknown, atm: unknown, tables: unknown): Observable<unknown> {
    return this.bandApi.copySchedule(bands, weeks, atm, tables);
  }

  /**
   * Moves a pupil into a section.
   * @param bandId only to take the pupil out of all sections of this class
   */
  setStudentSection(
    pupil: { id: number; first_name?: string; last_name?: string },
    section: { id: number | string; name: string } | null,
    bandId: number | null = null,
  ): Observable<unknown> {
    return this.calls.data2(
      'set',
      { userid: pupil.id, sectionid: section ? Number(section.id) : null, bid: bandId },
      bandId ? 'remove_user_band_section' : 'user_band_section',
      {
        title: 'serviceMessage.setStudentSection',
        error: 'serviceMessage.setStudentSectionError',
        success: 'serviceMessage.setStudentSectionSuccess',
      },
      { user: `${pupil.first_name} ${pupil.last_name}`, section: section?.name ?? '' },
    );
  }

  getHeatmap(band: BandName | null | undefined): Observable<Row | undefined> {
    if (!band) return EMPTY;
    return this.calls
      .data2<{ heatmap?: Row }>(
        'read',
        { bandid: band.id },
        'band_heatmap',
        { title: 'serviceMessage.getHeatmap', error: 'serviceMessage.getHeatmapError' },
        { bandName: band.name },
      )
      .pipe(map((reply) => reply?.heatmap));
  }

  /** Whether a component's input `band` has changed to another class. */
  bandHasChanged({ band }: Record<string, SimpleChange>): boolean {
    const id = band?.currentValue?.id;
    return Boolean(id) && band.previousValue?.id !== id;
  }

  private async pupilsOf(band: BandRecord): Promise<BandPupil[]> {
    return (await firstValueFrom(this.getBand$(band.id), { defaultValue: null }))?.users ?? [];
  }

  private async ungroupedOf(band: PseudoBand): Promise<BandPupil[]> {
    const reply = await firstValueFrom(this.bandApi.ungrouped(this.orgId, band.band_type), { defaultValue: null });
    const pupils = Array.isArray(reply) ? reply : [];
    if (!this.features.isFeatureEnabled(FeatureKey.leavers)) return pupils;
    return pupils.filter((pupil) => Boolean(pupil.leaver) === Boolean(band.leavers));
  }

  private confirmDeletion(bandName: string, bandType: BandType, bandsLength: number): Promise<boolean> {
    const dialog = 'serviceMessage.deleteBandsDialog';
    const question = bandsLength > 1 ? `${dialog}Message` : `${dialog}MessageSingleBand`;
    const note = `${dialog}Message${bandType === 'maths' ? 'Maths' : 'Pastoral'}`;
    const params = { bandName, bandsLength, bandType };
    return this.confirmation.ask({
      title: { key: dialog, params },
      message: [question, note].map((key) => asMarkup(this.translate, { key, params }).trimEnd()).join(' '),
      action: { key: 'COMMON.delete' },
    });
  }
}

/** Adds to a pupil what the class pages show. */
function describePupil(pupil: BandPupil, band: BandRecord): BandPupil {
  const speed = Number(pupil.average_time) || null;
  const ownBand = pupil.band?.band_type === 'maths' ? pupil.band : null;
  return {
    ...pupil,
    last_login: pupil.lastseen ? DateFactory.unix(Number(pupil.lastseen)).from(DateFactory.new()) : '-',
    speed,
    speed_string: speed ? `${speed.toFixed(2)}s` : '-',
    maths_band: pupil.maths_band || (band.band_type === 'maths' ? band : ownBand),
    pins: pinKeys(pupil.pin),
  };
}

/** Reads JSON; a damaged text counts as nothing set. */
function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
