import { HttpClient } from '@angular/common/http';
import { computed, effect, inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject, firstValueFrom } from 'rxjs';
import type { LeaderboardPage, ViruArea, ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import type {
  Awardee,
  CertificateDownloadSettings,
  LeaderboardNameSettings,
  LeaderboardQuery,
  Viru2Stats,
} from '#app/core/net/endpoints/tournament/viru2-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import {
  type PlayingClass,
  type RankedPage,
  type RankedRow,
  schoolFilterTypes,
  type ServerRow,
  type Viru2LeaderboardFilter,
} from './leaderboard-records';
import * as ranking from './ranking';

type Event = Pick<ViruEvent, 'id' | 'status' | 'schoolFilters'>;
type Filter = Viru2LeaderboardFilter;
type ServerPage = LeaderboardPage<ServerRow>;
type CacheKind = ViruArea | 'school' | 'band' | 'student';

const titleOrder = ['region', 'country', 'ukSubCountry', 'ukSubRegion', 'schoolType'] as const;

/** The filters by area or type of school that an event offers to the viewer's school. */
export const schoolFiltersOf = ({ schoolFilters }: Pick<ViruEvent, 'schoolFilters'>) =>
  Array.isArray(schoolFilters) ? schoolFilters : [];

const queryOf = (filter: Filter): LeaderboardQuery =>
  Object.fromEntries(schoolFilterTypes.map((type) => [type, filter[type]]));

/**
 * Leaderboards, figures and certificates of tournaments between schools, ready for display. It stores answers for one
 * user of one school, and forgets them when either changes.
 */
@Service()
export class Viru2Service {
  private readonly api = inject(Viru2Api);
  private readonly http = inject(HttpClient);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  /**
   * A list of events sets this before it opens an event's page, which then needs not load the event. The page sets it
   * back to null.
   */
  activeViru: ViruEvent | null = null;
  /** True while the button "Only my school" is to stand out, because the header asks the viewer to press it. */
  readonly highlightOnlyMySchool$ = new BehaviorSubject(false);

  readonly getCertificatePackStatus = this.api.getCertificatePackStatus.bind(this.api);
  readonly enqueueOrgCertificatePack = this.api.enqueueOrgCertificatePack.bind(this.api);
  readonly regenerateOrgCertificatePack = this.api.regenerateOrgCertificatePack.bind(this.api);

  private readonly viewer = computed(() => `${this.store.user?.id}-${this.store.org?.id}`);
  private readonly caches = new Map<string, ServerPage>();
  private readonly running = new Map<string, Promise<ServerPage>>();
  /** The classes that have played, by the event's id. */
  private readonly classes = signal<Readonly<Record<number, readonly PlayingClass[]>>>({});

  constructor() {
    let owner = this.viewer();
    effect(() => {
      if (this.viewer() === owner) return;
      owner = this.viewer();
      this.activeViru = null;
      this.caches.clear();
      this.running.clear();
      this.classes.set({});
      this.highlightOnlyMySchool$.next(false);
    });
  }

  /**
   * The viewer's classes on the event's leaderboard of pupils. Undefined until `loadClasses` or that leaderboard has
   * loaded them.
   */
  classesThatPlayed(viruId: number): readonly PlayingClass[] | undefined {
    return this.classes()[viruId];
  }

  /** Loads what {@link classesThatPlayed} gives. */
  async loadClasses(viru: Event): Promise<void> {
    const { user, org } = this.store;
    await this.pupilResults(Number(user?.id), viru, Number(org?.id), { rankBy: 'total', onlyMySchool: true });
  }

  regionResults(viru: Event, filter: Filter): Promise<RankedPage> {
    return this.fetchGeographicResults('region', viru, filter);
  }

  countryResults(viru: Event, filter: Filter): Promise<RankedPage> {
    return this.fetchGeographicResults('country', viru, filter);
  }

  ukSubCountryResults(viru: Event, filter: Filter): Promise<RankedPage> {
    return this.fetchGeographicResults('ukSubCountry', viru, filter);
  }

  ukSubRegionResults(viru: Event, filter: Filter): Promise<RankedPage> {
    return this.fetchGeographicResults('ukSubRegion', viru, filter);
  }

  async schoolResults(viru: Event, orgId: number, filter: Filter): Promise<RankedPage> {
    const page = await this.answer('school', viru, filter, () =>
      this.api.schoolResults(filter.rankBy, viru.id, queryOf(filter), orgId),
    );
    const rows = ranking.sortAddScores(page.results, filter.rankBy, false);
    return { ...page, results: this.mark(viru, rows, ranking.schoolLabels) };
  }

  async bandResults(viru: Event, orgId: number, filter: Filter): Promise<RankedPage> {
    const page = await this.answer('band', viru, filter, () =>
      this.api.bandResults(filter.rankBy, viru.id, orgId, queryOf(filter)),
    );
    const kept = filter.onlyMySchool ? page.results.filter(this.isOwn) : page.results;
    const rows = ranking.sortAddScores(kept, filter.rankBy, !!filter.onlyMySchool);
    const count = filter.onlyMySchool ? kept.length : page.count;
    return { ...page, count, results: this.mark(viru, rows, ranking.classLabels) };
  }

  /** Pupils are ranked by their total only. For a ranking by average this gives undefined. */
  async pupilResults(userId: number, viru: Event, orgId: number, filter: Filter): Promise<RankedPage | undefined> {
    if (filter.rankBy === 'userAvg') return undefined;
    const { band, onlyMySchool } = filter;
    const viewer = this.viewer();
    const query = { ...queryOf(filter), orgOnly: onlyMySchool };
    const page = await this.answer('student', viru, filter, () =>
      this.api.pupilResults(userId, viru.id, orgId, onlyMySchool ? 'org' : 'all', query),
    );
    if (onlyMySchool && !page.disabled && viewer === this.viewer()) {
      const classes = ranking.findUniqueClasses(page.results.filter(this.isOwn));
      this.classes.update((known) => ({ ...known, [viru.id]: classes }));
    }
    const kept = band ? page.results.filter(({ bandId }) => Number(bandId) === Number(band.id)) : page.results;
    const rows = ranking.sortAddScores(kept, 'total', !!band);
    const results = this.mark(viru, rows, ranking.pupilLabels, { awardsNought: true });
    return { ...page, count: band ? kept.length : page.count, results };
  }

  stats(viruId: number): Promise<Viru2Stats> {
    return this.api.stats(viruId);
  }

  downloadCertificates(
    viruId: number,
    awardees: readonly Awardee[],
    leaderboardSettings: Filter,
    nameSettings: LeaderboardNameSettings,
    downloadSettings: CertificateDownloadSettings,
    leaderboard: object,
  ): Promise<void> {
    return this.api.certificates(viruId, awardees, leaderboardSettings, nameSettings, downloadSettings, leaderboard);
  }

  /** @param url the address of a pack that is ready */
  fetchCertificatePack(url: string): Promise<Blob> {
    return firstValueFrom(this.http.get(url, { responseType: 'blob' }));
  }

  buildTitle(filter: Filter, labels: LeaderboardNameSettings): string {
    const restrictions = filter.onlyMySchool
      ? [filter.band?.name ?? labels.org]
      : [
          filter.nearby && this.translate.instant('viruBoards.nearby'),
          ...titleOrder.map((type) => filter[type] && labels[type]),
        ];
    return [...restrictions, labels.leaderboard, this.translate.instant('COMMON.leaderboard')]
      .filter(Boolean)
      .join(' ');
  }

  /** No screen asks for this: `groupsOf` calls the API itself. */
  createDefaultTrustGroup(): ReturnType<Viru2Api['createDefaultTrustGroup']> {
    return this.api.createDefaultTrustGroup(Number(this.store.user?.id), Number(this.store.org?.id));
  }

  private readonly isOwn = ({ orgId }: ServerRow) => Number(orgId) === Number(this.store.org?.id);

  private async fetchGeographicResults(area: ViruArea, viru: Event, filter: Filter): Promise<RankedPage> {
    const page = await this.answer(area, viru, filter, () =>
      this.api[`${area}Results`](filter.rankBy, viru.id, { schoolType: filter.schoolType }),
    );
    // The region is known only from the school's own record; an event's filter can tell the others.
    const offered = area === 'region' ? undefined : schoolFiltersOf(viru).find(({ type }) => type === area);
    const own = this.store.org?.[area] || offered?.value;
    const isOwn = ({ regionName }: ServerRow) => !!own && regionName === own;
    const rows = ranking.sortAddScores(page.results, filter.rankBy, true);
    return { ...page, results: this.mark(viru, rows, ranking.areaLabels, { isOwn }) };
  }

  /**
   * Adds to each row its name and whether it is the viewer's own and has earned a certificate. What the server says
   * about these stands. With `awardsNought`, a score of 0 can earn one too.
   */
  private mark(
    { status }: Event,
    rows: readonly ranking.ScoredRow[],
    labelsOf: (row: ServerRow) => ranking.RowLabels,
    { isOwn = this.isOwn, awardsNought = false } = {},
  ): RankedRow[] {
    return rows.map((row) => {
      const highlight = isOwn(row);
      const isPlaced = row.position <= ranking.awardPlaces && (awardsNought || row.score > 0);
      return Object.assign(labelsOf(row), { highlight, award: status === 'past' && highlight && isPlaced }, row);
    });
  }

  /** Gives the stored answer. If there is none, it waits for a request that is under way, or makes a new one. */
  private async answer(kind: CacheKind, viru: Event, filter: Filter, request: () => Promise<ServerPage>) {
    const key = this.generateCacheKey(viru.id, kind, filter);
    const known = this.getCache(key) ?? this.running.get(key);
    if (known) return known;
    const asked = request().then((page) => ({ ...page, results: page.results ?? [] }));
    this.running.set(key, asked);
    try {
      const page = await asked;
      if (!page.disabled && this.running.get(key) === asked) this.setCache(key, page, viru.status === 'past');
      return page;
    } finally {
      if (this.running.get(key) === asked) this.running.delete(key);
    }
  }

  /**
   * Tells the stored answers apart. `band` isn't part of the key, since a class is picked from the answer for its
   * school.
   */
  private generateCacheKey(viruId: number, kind: CacheKind, filter: Filter): string {
    const { onlyMySchool, nearby, region, schoolType, rankBy, country, ukSubCountry, ukSubRegion } = filter;
    const settings = [onlyMySchool, nearby, region, schoolType, rankBy, country, ukSubCountry, ukSubRegion];
    return [this.viewer(), viruId, kind, ...settings.map((value) => value || 0)].join('-');
  }

  private getCache(key: string): ServerPage | undefined {
    return this.caches.get(key);
  }

  /**
   * Stores an answer for as long as it holds: until a second before the leaderboard is renewed or, where that isn't told,
   * for good once the event is over.
   */
  private setCache(key: string, page: ServerPage, isOver: boolean): void {
    const { autoRefresh = 0 } = page;
    if (!autoRefresh && !isOver) return;
    this.caches.set(key, page);
    if (autoRefresh > 0) setTimeout(() => this.caches.delete(key), (autoRefresh - 1) * 1000);
  }
}
