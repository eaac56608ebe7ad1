/*
 * Turns calls about events, school groups, leaderboards and certificates into requests, and
 * reshapes many of the replies before callers see them. Requests take two ways: methods that give
 * an Observable go through `post` or `file` to QlvoApi, with a function name under 'Viru', while
 * those that give a Promise use a `totv/` path with NestService. Private helpers turn absent lists
 * into empty ones and hand rows to the converters in viru-cleaning. No reply is kept here, and
 * nothing in the class depends on the order of calls. The one piece of outside state it reads is
 * the organisation's time zone in AppStore.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import type {
  RecalcPreview,
  ViruEmailSettings,
  ViruFileSearchResult,
  ViruOrgStatusRow,
  ViruUsageStat,
} from './viru-builder-records';
import * as cleaning from './viru-cleaning';
import type { Raw } from './viru-cleaning';
import {
  CertificateFileType,
  type LeaderboardPage,
  type LeaderboardRow,
  type PupilScope,
  type SchoolFilter,
  type TotvCertificateRow,
  type ViruEvent,
  type ViruGroup,
  type ViruListEntry,
  type ViruOrgDetail,
  type ViruResults,
} from './viru-records';

/**
 * To the type checker this is plain `string`, because the union takes in `string` itself. The
 * literals tell readers which values to expect, but a misspelt one still compiles.
 */
type ResultsType = 'userAvg' | 'user_avg' | 'total' | string;

/**
 * Choices for a certificate download. The whole object goes to the server, and some fields also
 * shape the name of the saved file: `{ type: 'class', grouping: 'total', lang: { lang: 'en' } }`
 * for an event called Spring gives 'Spring (en) class total Certificates.pdf'.
 */
export interface CertificateSettings {
  fileType?: CertificateFileType;
  leaderboardType?: string;
  grouping?: string;
  type?: string;
  lang?: { lang: string };
}

/** A record to save. Without an id it is new. */
interface Saved {
  /**
   * Where `customViruEdit` and `groupEdit` choose their effect, null, undefined and 0 all count as
   * no id.
   */
  readonly id?: number | null;
  readonly [field: string]: unknown;
}

/** A place, with the number of organisations there. */
export interface RegionCount {
  region: string;
  count: number;
}

/**
 * Both spellings of the average reach the server as 'userAvg': 'user_avg' is rewritten, and other
 * values, 'total' among them, pass unchanged.
 */
const leaderboardType = (type: ResultsType) => (type === 'user_avg' ? 'userAvg' : type);

/** The endpoints about events, in which schools compete with each other. */
@Service()
export class ViruApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly qlvoApi = inject(QlvoApi);

  /**
   * These fields hold the functions of viru-cleaning themselves, so users of the service need not
   * import that module. `cleanViruData` is a method instead, because it adds the time zone from
   * the store.
   */
  readonly cleanCustomCompetitions = cleaning.cleanCustomCompetitions;
  readonly viruStatus = cleaning.viruStatus;
  readonly formatTime = cleaning.formatTime;
  readonly cleanTime = cleaning.cleanTime;
  readonly checkRestrictedActive = cleaning.checkRestrictedActive;
  readonly getFileExtension = cleaning.getFileExtension;

  /** Gives national events their proper types, in place. */
  cleanViruData(events: Raw[] | null | undefined, userId: number | null | undefined): ViruResults[] {
    // The time zone is read at the moment of the call, so a call made while the store has no
    // organisation passes undefined.
    return cleaning.cleanViruData(events, userId, this.store.org?.tzLocation);
  }

  /**
   * `orgId` serves twice: it goes to the server in the body, and to the converter along with the
   * rows. The filters are sent as they are, whereas `schoolResults2` translates them into query
   * parameters.
   */
  schoolResults(
    type: ResultsType,
    filters: SchoolFilter[],
    userId: number,
    viruId: number,
    orgId: number,
    noLimit = false,
  ): Observable<LeaderboardRow[]> {
    const body = { type: leaderboardType(type), userId, viruId, orgId, noLimit, filters };
    return this.rows('schoolResults', body).pipe(map((rows) => cleaning.cleanSchoolResults(rows, orgId)));
  }

  bandResults(
    type: ResultsType,
    userId: number,
    viruId: number,
    orgId: number,
    noLimit = false,
  ): Observable<LeaderboardRow[]> {
    const body = { type: leaderboardType(type), userId, viruId, orgId, noLimit };
    // `rows` has already turned a null reply into an empty list. The second fallback covers a
    // converter that gives no list, so callers can count on an array.
    return this.rows('bandResults', body).pipe(map((rows) => cleaning.cleanBandResults(rows, orgId) ?? []));
  }

  /** Loads events with the user's results. Custom events come first, then the national ones. */
  competitionResults(userId: number, viruId?: number | null): Observable<(ViruEvent | ViruResults)[]> {
    return this.results('competitionResults2', userId, viruId);
  }

  /** Loads events that are over, in the same form as {@link competitionResults}. */
  competitionOldResults(userId: number, viruId?: number | null): Observable<(ViruEvent | ViruResults)[]> {
    return this.results('competitionOldResults2', userId, viruId);
  }

  /** The service writes to the schools when the times have changed. */
  competitionEdit(userId: number, orgId: number, viru: Saved): Observable<unknown> {
    // The effect is 'once' even for a record with an id, unlike in `customViruEdit`, because a
    // repeated call could write to the schools again.
    return this.post('once', 'competitionEdit', { userId, viru, orgId });
  }

  /**
   * The arguments are all numbers, so the compiler can't notice two that are swapped. Their order
   * differs between methods: the user comes first here, but the group comes first in `groupDelete`
   * and the event in `customCompetitionJoin`.
   */
  competitionDelete(userId: number, orgId: number, viruId: number): Observable<unknown> {
    return this.post('remove', 'competitionDelete', { userId, viruId, orgId });
  }

  customCompetitionDelete(viruId: number): Observable<unknown> {
    return this.post('remove', 'customCompetitionDelete', { viruId });
  }

  customCompetitionUsageStats(viruId: number): Observable<ViruUsageStat[]> {
    return this.post('read', 'customCompetitionUsageStats', { viruId });
  }

  viruOrg(orgId: number): Observable<ViruOrgDetail> {
    // The fields are converted one by one, and others in the reply are dropped. `enabled` passes
    // through Number first because the string '0' is truthy: Boolean('0') is true, but
    // Boolean(Number('0')) is false.
    return this.post<Raw>('read', 'orgDetail', { orgId }).pipe(
      map((reply) => ({
        id: Number(reply['id']),
        orgId: Number(reply['orgId']),
        group: Number(reply['group']),
        enabled: Boolean(Number(reply['enabled'])),
      })),
    );
  }

  bandEnrollments(orgId: number, viruId: number): Observable<(Raw & { enabled: boolean })[]> {
    // Both 1 and '1' count as enabled, as the value is compared as text; an absent value gives
    // false. `enabled` stands after the spread so that it replaces the raw value while the other
    // fields stay.
    return this.rows('bandEnrollments', { orgId, viruId }).pipe(
      map((rows) => rows.map((row) => ({ ...row, enabled: String(row['enabled']) === '1' }))),
    );
  }

  setOrgEnrollement(orgId: number, viruId: number, enabled: boolean): Observable<unknown> {
    return this.post('set', 'setOrgEnrollement', { orgId, viruId, enabled });
  }

  setBandEnrollment(bandId: number, viruId: number, enabled: boolean): Observable<unknown> {
    return this.post('set', 'setBandEnrollment', { bandId, viruId, enabled });
  }

  /**
   * The flag is called `enrolled` in this request but `enabled` in the two above, and the body
   * uses these names as keys. Renaming the parameter would change what is sent.
   */
  setAllEnrollments(viruId: number, orgId: number, enrolled: boolean): Observable<unknown> {
    return this.post('set', 'setAllEnrollments', { viruId, orgId, enrolled });
  }

  /** Loads the school's classes, with whether they take part. */
  competitionBands(orgId: number): Observable<{ id: number; name: string; enabled: boolean }[]> {
    // Takes three fields and drops the rest of each row, in contrast to `bandEnrollments`, which
    // keeps them.
    return this.rows('competitionBands', { orgId }).pipe(
      map((rows) =>
        rows.map(({ id, name, enabled }) => ({ id: Number(id), name: String(name), enabled: enabled !== '0' })),
      ),
    );
  }

  competitionRecalc(viruId: number): Observable<unknown> {
    return this.post('once', 'competitionRecalc', { viruId });
  }

  competitionList(orgId: number, fullList?: boolean): Observable<ViruListEntry[]> {
    return this.rows('competitionList', { orgId, fullList }).pipe(
      map((rows) => cleaning.cleanCompetitionListData(rows, orgId)),
    );
  }

  /** Loads the national event. Where the school does not take part, the server's reply is given as it is. */
  vorlOut(orgId: number): Observable<ViruListEntry | (Raw & { accepted: false })> {
    // Only a strict false skips the conversion; a reply without `accepted` is converted too. The
    // converter works on lists, so the single reply is wrapped in one and the first entry is taken
    // back out.
    return this.post<Raw>('read', 'vorlOut', { orgId }).pipe(
      map((reply) =>
        reply['accepted'] === false
          ? (reply as Raw & { accepted: false })
          : cleaning.cleanCompetitionListData([reply], orgId)[0],
      ),
    );
  }

  groupList(userId: number, orgId: number): Observable<ViruGroup[]> {
    // Either list, or the whole reply, may be absent; `cleanGroups` then gets an empty list in its
    // place and makes one result of both.
    return this.post<{ groups?: Raw[]; orgGroups?: Raw[] }>('read', 'groupList', { userId, orgId }).pipe(
      map((reply) => cleaning.cleanGroups(reply?.groups ?? [], reply?.orgGroups ?? [], orgId)),
    );
  }

  /** The service writes to the schools of `orgIds`, which it invites. */
  groupEdit(userId: number, orgId: number, viruGroup: Saved & { orgIds: readonly number[] }): Observable<unknown> {
    // The effect is 'set' just for a group that exists and invites nobody. `{ id: 7, orgIds: [] }`
    // gives 'set'; `{ id: 7, orgIds: [3] }` and a group without an id give 'once', since a repeat
    // could send invitations again or make a second group.
    return this.post(viruGroup.id && !viruGroup.orgIds.length ? 'set' : 'once', 'groupEdit', {
      userId,
      orgId,
      viruGroup,
    });
  }

  groupMapEdit(groupId: number, orgId: number, mapValues: unknown): Observable<unknown> {
    return this.post('set', 'groupMapEdit', { groupId, orgId, mapValues });
  }

  groupDelete(groupId: number, orgId: number): Observable<unknown> {
    return this.post('remove', 'groupDelete', { groupId, orgId });
  }

  groupRemoveOrg(groupId: number, orgId: number): Observable<unknown> {
    return this.post('remove', 'groupRemoveOrg', { groupId, orgId });
  }

  groupAcceptInvitation(groupId: number, orgId: number, userId: number): Observable<unknown> {
    return this.post('set', 'groupAcceptInvitation', { groupId, orgId, userId });
  }

  groupDeclineInvitation(groupId: number, orgId: number, userId: number): Observable<unknown> {
    return this.post('set', 'groupDeclineInvitation', { groupId, orgId, userId });
  }

  groupRevokeInvitation(groupId: number, orgId: number, userId: number): Observable<unknown> {
    return this.post('set', 'groupRevokeInvitation', { groupId, orgId, userId });
  }

  customCompetitionJoin(viruId: number, orgId: number, userId: number): Observable<unknown> {
    return this.post('set', 'customCompetitionJoin', { viruId, orgId, userId });
  }

  orgsStatusesForCustomComp(viruId: number, userId: number): Observable<{ data: ViruOrgStatusRow[]; sql: string }> {
    return this.post('read', 'orgsStatusesForCustomComp', { viruId, userId });
  }

  customCompetitions(orgId: number): Observable<ViruEvent[]> {
    return this.events('customCompetitions', { orgId });
  }

  customBotws(): Observable<ViruEvent[]> {
    return this.events('customBotws', {});
  }

  /** Finds an event by its slug. The list holds this event only. */
  loadViruBySlug(slug: string): Observable<ViruEvent[]> {
    return this.events('loadViruBySlug', { slug });
  }

  duplicateViru(viruId: number): Observable<unknown> {
    return this.post('once', 'duplicateViru', { viruId });
  }

  customViruEdit(viru: Saved): Observable<unknown> {
    // With an id, a repeat writes the same record again; without one it could make a second event,
    // hence 'once'.
    return this.post(viru.id ? 'set' : 'once', 'customViruEdit', { viru });
  }

  /** Loads the places where an event may be held. */
  regionsAndCountries(): Observable<Record<'regions' | 'countries' | 'ukCountries', RegionCount[]>> {
    return this.post('read', 'regionsAndCountries', {});
  }

  certificateSettings(viruId: number, orgId: number): Observable<Raw> {
    return this.post('read', 'certificateSettings', { viruId, orgId });
  }

  /**
   * Calculates an event's scores anew.
   * @param orgId null for all organisations
   * @param dryRun changes nothing, and only tells what would change
   */
  recalcScores(viruId: number, orgId?: number | null, dryRun = false): Observable<Partial<RecalcPreview> | null> {
    // The effect and the `dryRun` flag in the body come from the same argument, so they can't
    // disagree: a run that changes nothing counts as a read, and a real one is 'once'.
    return this.post(dryRun ? 'read' : 'once', 'recalcScores', { viruId, orgId, dryRun });
  }

  /**
   * Sends an invitation, or only makes a preview of it. Gives the e-mail as markup: show it in a frame of its own,
   * without scripts.
   */
  sendTestEmail(
    title: string,
    body: string,
    viruId: number,
    userId: number,
    previewOnly: boolean,
    email?: string,
  ): Observable<string> {
    // A preview counts as a read, while a real sending is 'once', as a repeat could send a second
    // e-mail.
    return this.post(previewOnly ? 'read' : 'once', 'sendTestEmail', {
      title,
      body,
      viruId,
      userId,
      previewOnly,
      email,
    });
  }

  emailSettings(): Observable<ViruEmailSettings> {
    return this.post('read', 'emailSettings', {});
  }

  buildGetInfoPage(viruId: number): Observable<unknown> {
    return this.post('set', 'buildGetInfoPage', { viruId });
  }

  buildParentLetter(viruId: number): Observable<string> {
    return this.post('read', 'buildParentLetter', { viruId });
  }

  buildPressRelease(viruId: number): Observable<string> {
    return this.post('read', 'buildPressRelease', { viruId });
  }

  schoolPressResults(viruId: number, orgId: number): Observable<Raw> {
    return this.post('read', 'schoolPressResults', { viruId, orgId });
  }

  searchFiles(filename: string): Observable<ViruFileSearchResult[]> {
    return this.post('read', 'searchFiles', { filename });
  }

  /** @param kind the word for the certificates in the file's name */
  downloadCertificates(
    viruId: number,
    settings: CertificateSettings,
    orgId: number,
    kind = settings.leaderboardType,
  ): Observable<Blob> {
    // The extension decides both the MIME type and the end of the file's name. Settings without a
    // file type give a pdf.
    const extension = archiveOf(settings.fileType);
    const name = `Rad ad ida Vezaz ${kind} ${settings.grouping} Certificates.${extension}`;
    return this.file('downloadCertificates', { viruId, settings, orgId }, extension, name);
  }

  /** @param certificateUrl address of the event's own certificate; a blank certificate is saved just as it is there */
  downloadCustomCompCertificates(
    event: Pick<ViruEvent, 'id' | 'name'>,
    settings: CertificateSettings,
    orgId: number,
    certificateUrl: string,
    colorSettings: object = {},
    fileType: CertificateFileType = CertificateFileType.Single,
  ): Observable<Blob> {
    // The event's id goes to the server; its name serves just for the saved file.
    const body = { viruId: event.id, settings, orgId, certificateUrl, colorSettings, fileType };
    // A blank certificate takes its extension from the address: if `getFileExtension` gives 'png',
    // the name ends in 'Blank Certificates.png'. Otherwise `settings.fileType` wins over the
    // `fileType` argument in the choice between zip and pdf.
    const blank = settings.type === 'blank';
    const extension = blank ? this.getFileExtension(certificateUrl) : archiveOf(settings.fileType ?? fileType);
    const kind = blank ? 'Blank' : `${settings.type} ${settings.grouping}`;
    const name = `${event.name} (${settings.lang?.lang}) ${kind} Certificates.${extension}`;
    return this.file('downloadCertificates', body, extension, name);
  }

  downloadCompetitionPoster(viruId: number, orgId: number): Observable<Blob> {
    return this.file('downloadCompetitionPoster', { viruId, orgId }, 'pdf', 'Rad ad ida Vezaz Poster.pdf');
  }

  downloadVorlOutPoster(): Observable<Blob> {
    return this.file('downloadVorlOutPoster', {}, 'jpg', 'Vorl Out 2019 Poster.jpg');
  }

  schoolResults2(
    type: ResultsType,
    filters: SchoolFilter[],
    viruId: number,
    orgId: number | null,
  ): Promise<LeaderboardPage> {
    // Gives the first filter of that type, or undefined when there is none.
    const filter = (name: string) => filters.find((entry) => entry.type === name);
    // `lea` needs its value as a number, while for the other two the mere presence of the filter
    // counts and its value is ignored. A list with just `{ type: 'lea', value: '826' }` becomes `{
    // lea: 826, nearby: undefined, schoolType: undefined }`.
    const query = {
      lea: filter('lea') && Number(filter('lea')?.value),
      nearby: filter('nearby') && true,
      schoolType: filter('schoolType') && true,
    };
    const path = this.leaderboard(viruId, orgId, `school/${leaderboardType(type)}`);
    return this.page(path, (rows) => cleaning.convertNestSchoolData(rows, orgId), query);
  }

  bandResults2(type: ResultsType, viruId: number, orgId: number | null): Promise<LeaderboardPage> {
    const path = this.leaderboard(viruId, orgId, `class/${leaderboardType(type)}`);
    return this.page(path, (rows) => cleaning.convertNestBandData(rows, orgId));
  }

  pupilResults2(userId: number, viruId: number, orgId: number, scope: PupilScope): Promise<LeaderboardPage> {
    // The user is part of this path, and the converter gets `userId` where those for schools and
    // classes get `orgId`.
    const path = this.leaderboard(viruId, orgId, `student/${scope}/user/${userId}`);
    return this.page(path, (rows) => cleaning.convertNestUserData(rows, userId));
  }

  getCertificateData(viruId: number, body: object): Promise<TotvCertificateRow[] | null> {
    // A POST that counts as a read, because it sends its choices in the body.
    return this.nest.post('read', `totv/${viruId}/certificates-generic`, body);
  }

  /** Makes the event's page on the service's public site. */
  buildWpPage(viruId: number): Promise<{ id: number }> {
    // Shares its path with `rebuildWpPage`, so the HTTP verb alone tells making from renewing.
    // Making is 'once', and renewing is 'set'.
    return this.nest.post('once', `totv/${viruId}/admin/brochure-page`, {});
  }

  rebuildWpPage(viruId: number): Promise<{ id: number }> {
    return this.nest.patch('set', `totv/${viruId}/admin/brochure-page`, {});
  }

  buildWpOverviewPage(): Promise<{ url: string }> {
    return this.nest.patch('set', 'totv/admin/brochure-page/overview', {});
  }

  rebuildLeaderboards(viruId: number): Promise<unknown> {
    // The undefined holds the place of the fourth argument, so that the options arrive as the
    // fifth.
    return this.nest.patch('once', `totv/${viruId}/admin/leaderboards`, {}, undefined, { silent: true });
  }

  findOrganizationsByLocation(latitude: number, longitude: number, radiusInMiles = 10): Promise<{ count?: number }> {
    return this.nest.post('read', 'totv/admin/organizations/location-search', { latitude, longitude, radiusInMiles });
  }

  getCustomCompetitionsList(): Promise<{ id: number; name: string }[]> {
    return this.nest.get('totv/admin/custom-competitions');
  }

  /**
   * Counts the schools near a place; null when that can't be found out.
   * @param location name, latitude, longitude and distance in miles, separated by commas; the name may contain commas
   * too
   */
  async getCustomLocationCount(location: string | null | undefined): Promise<number | null> {
    // An empty location gives 0 without a request, which keeps it apart from null, the sign of a
    // failed search.
    if (!location) return 0;
    // Counting from the end makes commas in the name harmless: 'Ely, North,52.4,0.26,10' splits
    // into five parts, and the last three become 52.4, 0.26 and 10. `map` also passes an index,
    // which parseFloat ignores; parseInt would take it as the radix.
    const [latitude, longitude, range] = location.split(',').slice(-3).map(Number.parseFloat);
    try {
      // The await has to stay inside the try. A promise returned as it is would reject outside it,
      // and the caller would get an error instead of null.
      return (await this.findOrganizationsByLocation(latitude, longitude, range)).count ?? 0;
    } catch {
      return null;
    }
  }

  /**
   * Calls by function name pass through here, except downloads, which use `file`. `T` is a promise
   * to the compiler that isn't checked at run time, so methods whose replies have loose types
   * convert them afterwards.
   */
  private post<T>(effect: Effect, func: string, body: object): Observable<T> {
    return this.qlvoApi.post<T>(effect, body, 'Viru', func);
  }

  /**
   * A null reply becomes an empty list, so converters can go over the rows without a check.
   */
  private rows(func: string, body: object): Observable<Raw[]> {
    return this.post<Raw[] | null>('read', func, body).pipe(map((rows) => rows ?? []));
  }

  private events(func: string, body: object): Observable<ViruEvent[]> {
    return this.rows(func, body).pipe(map((rows) => this.cleanCustomCompetitions(rows)));
  }

  private results(func: string, userId: number, viruId?: number | null): Observable<(ViruEvent | ViruResults)[]> {
    return this.rows(func, { userId, viruId }).pipe(
      map((rows) => {
        // The reply mixes both kinds in one list, and each kind has its own converter. The same
        // flag splits the rows with opposite tests, so no row is left out or converted twice.
        const custom = this.cleanCustomCompetitions(rows.filter((row) => row['isCustomViru']));
        const national = this.cleanViruData(
          rows.filter((row) => !row['isCustomViru']),
          userId,
        );
        // Custom events are marked as accepted on the converted objects themselves, over whatever
        // value they had. National ones keep what `cleanViruData` gave them.
        return [...custom.map((event) => Object.assign(event, { accepted: true })), ...national];
      }),
    );
  }

  /**
   * `extension` becomes the second half of the MIME type, so 'zip' gives application/zip. It isn't
   * added to `name`: callers put it there themselves.
   */
  private file(func: string, body: object, extension: string, name: string): Observable<Blob> {
    return this.qlvoApi.getFile(body, 'Viru', func, `application/${extension}`, name);
  }

  /**
   * The school's part of the path is left out for null, and for 0 too. Event 805 and school 12
   * give 'totv/805/org/12/leaderboard/class/total'; without a school it is
   * 'totv/805/leaderboard/class/total'.
   */
  private leaderboard(viruId: number, orgId: number | null, rest: string): string {
    return `totv/${viruId}/${orgId ? `org/${orgId}/` : ''}leaderboard/${rest}`;
  }

  /**
   * `convert` gets an array even when the reply has no results. `count` comes from the server and
   * isn't worked out from the rows, so the two can differ.
   */
  private async page(path: string, convert: (rows: Raw[]) => LeaderboardRow[], query?: Raw): Promise<LeaderboardPage> {
    const { results, count, disabled } = await this.nest.get<{ results?: Raw[]; count: number; disabled: boolean }>(
      path,
      query,
    );
    return { results: convert(results ?? []), count, disabled };
  }

  // No screen asks for what follows yet

  pupilResults(
    userId: number,
    viruId: number,
    orgId: number,
    scope: PupilScope,
    noLimit = false,
  ): Observable<LeaderboardRow[]> {
    // The scope travels under the key `type` here, while `pupilResults2` puts it in the path.
    const body = { userId, viruId, orgId, type: scope, noLimit };
    return this.rows('pupilResults', body).pipe(map((rows) => cleaning.cleanUserResults(rows, userId)));
  }

  participantsCount(
    type: string,
    filters: SchoolFilter[],
    userId: number,
    viruId: number,
    orgId: number | null = null,
  ): Observable<number> {
    return this.post('read', 'participantsCount', { type, userId, viruId, orgId, filters });
  }
}

/**
 * Undefined falls to 'pdf' like a single file, so callers needn't settle a type first.
 */
function archiveOf(fileType: CertificateFileType | undefined): 'zip' | 'pdf' {
  return fileType === CertificateFileType.Multiple ? 'zip' : 'pdf';
}
