/*
 * Puts the requests about the events behind one injectable class and picks a client for each.
 * Leaderboards, figures and server checks go through `Podium`, certificate files and packs through
 * `NestService`, two calls by name through `QlvoApi`, and the older calls are borrowed from
 * `ViruApi`, with `promised` turning their observables into promises. The class keeps no results
 * between calls and asks for no order among them; the ids a request needs come in as arguments.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { Podium } from './podium';
import * as cleaning from './viru-cleaning';
import {
  STATUS,
  type CertificateColour,
  type CertificateNameType,
  type LeaderboardPage,
  type PupilScope,
} from './viru-records';
import { type CertificateSettings, ViruApi } from './viru.api';
import type {
  AreaQuery,
  AreaResult,
  Awardee,
  CertificateDownloadSettings,
  CertificatePackStatus,
  ClassResult,
  LeaderboardCacheLength,
  LeaderboardNameSettings,
  LeaderboardQuery,
  PupilQuery,
  PupilResult,
  RankBy,
  SchoolResult,
  Viru2Stats,
} from './viru2-records';

/**
 * Serves as the rest parameter of the three public pack methods, so callers still pass four
 * separate arguments. `pack` takes them apart by position, so a change of order here has to be
 * made there as well.
 */
type PackArguments = [viruId: number, colour: CertificateColour, nameType: CertificateNameType, singleFile: boolean];

/**
 * Leaderboards, figures and certificates of the events in which schools compete, and the legacy calls of {@link
 * ViruApi} as promises. Every call rejects when it failed or ended without an answer.
 */
@Service()
export class Viru2Api {
  private readonly podium = inject(Podium);
  private readonly nest = inject(NestService);
  private readonly qlvoApi = inject(QlvoApi);
  /**
   * Has to stand above the wrapped calls: class fields are set from top to bottom, and those below
   * read `this.older` while the instance is being built.
   */
  private readonly older = inject(ViruApi);

  /**
   * Goes into both calls made by name, `createDefaultTrustGroup` and `recalcScores`, so a change
   * here redirects the two together.
   */
  readonly namespace = 'Viru';

  /**
   * The function is taken from `older` once, at construction, and nothing is requested until the
   * wrapper is called. Replacing the method on `ViruApi` afterwards, as a test might, has no
   * effect on this field.
   */
  readonly bandEnrollments = this.promised(this.older.bandEnrollments);
  readonly competitionList = this.promised(this.older.competitionList);
  readonly groupList = this.promised(this.older.groupList);
  readonly groupEdit = this.promised(this.older.groupEdit);
  readonly customCompetitionJoin = this.promised(this.older.customCompetitionJoin);
  readonly groupAcceptInvitation = this.promised(this.older.groupAcceptInvitation);
  readonly groupDeclineInvitation = this.promised(this.older.groupDeclineInvitation);
  readonly groupRevokeInvitation = this.promised(this.older.groupRevokeInvitation);
  readonly groupDelete = this.promised(this.older.groupDelete);
  readonly groupRemoveOrg = this.promised(this.older.groupRemoveOrg);
  readonly setBandEnrollment = this.promised(this.older.setBandEnrollment);
  readonly setAllEnrollments = this.promised(this.older.setAllEnrollments);
  readonly certificateSettings = this.promised(this.older.certificateSettings);
  readonly schoolPressResults = this.promised(this.older.schoolPressResults);

  /**
   * Takes `query` before `orgId`, whereas `bandResults` takes them the other way round and lets
   * the query be left out.
   */
  schoolResults(
    rankBy: RankBy,
    viruId: number,
    query: LeaderboardQuery,
    orgId: number,
  ): Promise<LeaderboardPage<SchoolResult>> {
    return this.podium.get(`totv/${viruId}/org/${orgId}/leaderboard/school/${rankBy}`, query);
  }

  bandResults(
    rankBy: RankBy,
    viruId: number,
    orgId: number,
    query?: LeaderboardQuery,
  ): Promise<LeaderboardPage<ClassResult>> {
    return this.podium.get(`totv/${viruId}/org/${orgId}/leaderboard/class/${rankBy}`, query);
  }

  /**
   * The user comes first here, before the event and the organisation. All three are plain numbers,
   * so the compiler won't notice a swap: `pupilResults(7, 3, 12, scope)` asks for event 3,
   * organisation 12 and user 7.
   */
  pupilResults(
    userId: number,
    viruId: number,
    orgId: number,
    scope: PupilScope,
    query?: PupilQuery,
  ): Promise<LeaderboardPage<PupilResult>> {
    return this.podium.get(`totv/${viruId}/org/${orgId}/leaderboard/student/${scope}/user/${userId}`, query);
  }

  /**
   * The leaderboards of areas have no organisation in their path, unlike those of schools, classes
   * and pupils above.
   */
  regionResults(rankBy: RankBy, viruId: number, query?: AreaQuery): Promise<LeaderboardPage<AreaResult>> {
    return this.podium.get(`totv/${viruId}/leaderboard/region/${rankBy}`, query);
  }

  countryResults(rankBy: RankBy, viruId: number, query?: AreaQuery): Promise<LeaderboardPage<AreaResult>> {
    return this.podium.get(`totv/${viruId}/leaderboard/country/${rankBy}`, query);
  }

  ukSubCountryResults(rankBy: RankBy, viruId: number, query?: AreaQuery): Promise<LeaderboardPage<AreaResult>> {
    return this.podium.get(`totv/${viruId}/leaderboard/ukSubCountry/${rankBy}`, query);
  }

  ukSubRegionResults(rankBy: RankBy, viruId: number, query?: AreaQuery): Promise<LeaderboardPage<AreaResult>> {
    return this.podium.get(`totv/${viruId}/leaderboard/ukSubRegion/${rankBy}`, query);
  }

  stats(viruId: number): Promise<Viru2Stats> {
    return this.podium.get(`totv/${viruId}/stats`);
  }

  /**
   * Reads the address that `setCacheIntervalTime` writes to. Both give the same type, so a caller
   * can treat the answer to a change like a fresh reading.
   */
  getCacheIntervalTime(): Promise<LeaderboardCacheLength> {
    return this.podium.get('totv/leaderboard/cacheLength');
  }

  /** @param ttl seconds for which the server keeps a leaderboard */
  setCacheIntervalTime(ttl: number): Promise<LeaderboardCacheLength> {
    // The `undefined` only keeps the fourth place, so that the options arrive as the fifth
    // argument.
    return this.podium.post('set', 'totv/leaderboard/cacheLength', { ttl }, undefined, { silent: true });
  }

  /** Checks the leaderboards' server. Staff read this answer, and that of {@link getTest}, as they come. */
  getStatus(): Promise<unknown> {
    return this.podium.get('totv/leaderboard/status');
  }

  getTest(): Promise<unknown> {
    return this.podium.get('totv/leaderboard/test');
  }

  /**
   * Saves certificates for rows of a leaderboard. The file's extension follows from what the server sends.
   * @param leaderboardSettings the filters of the leaderboard
   * @param leaderboard the kind of the leaderboard
   */
  certificates(
    viruId: number,
    awardees: readonly Awardee[],
    leaderboardSettings: object,
    nameSettings: LeaderboardNameSettings,
    downloadSettings: CertificateDownloadSettings,
    leaderboard: object,
  ): Promise<void> {
    // Drops one ending, in capitals or not, because `fileName` adds the right one later; slashes
    // become underscores. "Class 3/4.PDF" turns into "Class 3_4", which is saved as "Class
    // 3_4.zip" if an archive comes back.
    const name = downloadSettings.filename.replaceAll('/', '_').replace(/\.(pdf|zip)$/i, '');
    // A function and not a text, since the type is known only once the blob is there. A type that
    // contains "zip" gives .zip; whatever else comes, an empty type included, gives .pdf.
    const fileName = ({ type }: Blob) => `${name}.${type.includes('zip') ? 'zip' : 'pdf'}`;
    // The names of these variables are also the field names of the request, so renaming a
    // parameter changes what the server receives.
    const body = { awardees, downloadSettings, nameSettings, leaderboardSettings, leaderboard };
    return this.nest.downloadFilePost(`totv/${viruId}/certificates`, fileName, 'application/pdf', body);
  }

  /**
   * Goes through `post` although it only reads, because `pack` sends the colour, the kind of name
   * and the single-file choice in a body. The effect `read` sets it apart from the two calls
   * below.
   */
  getCertificatePackStatus(...pack: PackArguments): Promise<CertificatePackStatus> {
    return this.pack('read', 'certificate-pack/status', pack);
  }

  enqueueOrgCertificatePack(...pack: PackArguments): Promise<CertificatePackStatus> {
    return this.pack('set', 'certificate-pack/enqueue', pack);
  }

  regenerateOrgCertificatePack(...pack: PackArguments): Promise<CertificatePackStatus> {
    return this.pack('once', 'regenerate-certificates', pack);
  }

  /** The dialog that asks tells of failures itself. */
  private pack(
    effect: Effect,
    path: string,
    [viruId, colour, nameType, singleFile]: PackArguments,
  ): Promise<CertificatePackStatus> {
    // The event's id goes into the path, and only the other three values make up the body.
    const body = { colour, nameType, singleFile };
    return this.nest.post(effect, `totv/${viruId}/${path}`, body, undefined, { silent: true });
  }

  /** Makes the group of a trust's schools, unless it exists. Gives the trust's groups. */
  createDefaultTrustGroup(userId: number, orgId: number): Promise<{ id: number; name: string }[]> {
    return this.qlvoApi.call('set', this.namespace, 'createDefaultTrustGroup', { userId, orgId });
  }

  /**
   * Infers the arguments and the result from the wrapped method, so a changed signature in
   * `ViruApi` shows up at the callers of this class without an edit here.
   */
  private promised<Args extends unknown[], T>(call: (...args: Args) => Observable<T>): (...args: Args) => Promise<T> {
    // Reading a method as `this.older.groupList` detaches it from its object. `apply` gives it
    // `older` as `this` again; without that, a method that uses its own fields would fail. Each
    // call of the wrapper runs the method anew.
    return (...args) => answerOf(call.apply(this.older, args));
  }

  // No screen asks for what follows yet

  readonly STATUS = STATUS;
  /**
   * The helpers are handed on without `promised`, so callers get exactly what the functions
   * return.
   */
  readonly viruStatus = cleaning.viruStatus;
  readonly formatTime = cleaning.formatTime;
  readonly cleanTime = cleaning.cleanTime;
  readonly getFileExtension = cleaning.getFileExtension;
  readonly cleanCustomCompetitions = cleaning.cleanCustomCompetitions;
  readonly cleancompetitionListData = cleaning.cleanCompetitionListData;
  readonly customCompetitionUsageStats = this.promised(this.older.customCompetitionUsageStats);
  readonly viruOrg = this.promised(this.older.viruOrg);
  readonly setOrgEnrollement = this.promised(this.older.setOrgEnrollement);
  readonly vorlOut = this.promised(this.older.vorlOut);
  readonly orgsStatusesForCustomComp = this.promised(this.older.orgsStatusesForCustomComp);
  readonly groupMapEdit = this.promised(this.older.groupMapEdit);
  readonly customCompetitions = this.promised(this.older.customCompetitions);
  readonly customBotws = this.promised(this.older.customBotws);
  readonly loadViruBySlug = this.promised(this.older.loadViruBySlug);
  readonly duplicateViru = this.promised(this.older.duplicateViru);
  readonly regionsAndCountries = this.promised(this.older.regionsAndCountries);
  readonly customViruEdit = this.promised(this.older.customViruEdit);
  readonly competitionBands = this.promised(this.older.competitionBands);
  readonly competitionRecalc = this.promised(this.older.competitionRecalc);
  readonly emailSettings = this.promised(this.older.emailSettings);
  readonly buildGetInfoPage = this.promised(this.older.buildGetInfoPage);
  readonly buildParentLetter = this.promised(this.older.buildParentLetter);
  readonly buildPressRelease = this.promised(this.older.buildPressRelease);
  readonly searchFiles = this.promised(this.older.searchFiles);
  readonly sendTestEmail = this.promised(this.older.sendTestEmail);
  readonly downloadCustomCompCertificates = this.promised(this.older.downloadCustomCompCertificates);
  readonly downloadVorlOutPoster = this.promised(this.older.downloadVorlOutPoster);
  readonly downloadCompetitionPoster = this.promised(this.older.downloadCompetitionPoster);

  recalcScores(viruId: number, orgId: number): Promise<unknown> {
    // Passes the effect `once`, as the regeneration of a certificate pack does, and not the `set`
    // used for creating a trust's group.
    return this.qlvoApi.call('once', this.namespace, 'recalcScores', { viruId, orgId });
  }

  downloadCertificates(viruId: number, settings: CertificateSettings, orgId: number): Promise<Blob> {
    // Written out because `promised` would hand the arguments on unchanged, while the older method
    // takes the type a fourth time over as its own argument. It is read from `settings`, so the
    // two can't disagree.
    return answerOf(this.older.downloadCertificates(viruId, settings, orgId, settings.type));
  }
}
