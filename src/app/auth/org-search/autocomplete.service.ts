import { inject, Service } from '@angular/core';
import { distinctUntilChanged, firstValueFrom, map, type Observable, of, switchMap } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { SignInOrgKind } from '#app/core/session/auth3.service';
import type { OrgSearchQuery } from '#app/core/net/endpoints/school/org-records';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AppStore } from '#app/core/state/app.store';
import { AuthCache } from './auth-cache';
import { OrgApi2, type OrgSearchFilter, type OrgSearchResult } from './org-api2';
import { plainText } from './plain-text';

export interface OrgSearch extends OrgSearchFilter {
  /** The texts of the field, as they are typed. */
  search: Observable<string>;
  /** A kind of organisation, or "edubase" for the school register of the country. */
  type: string;
  country?: string;
  idsToExclude?: readonly (number | string)[] | null;
}

type Found = OrgSearchResult & { slug: string };

/**
 * Finds organisations by what is typed. What the server found for the first letters is narrowed here, which spares it
 * the further ones.
 */
@Service()
export class AutocompleteService {
  private readonly store = inject(AppStore);
  private readonly api = inject(OrgApi2);
  private readonly orgApi = inject(OrgApi);
  private readonly authCache = inject(AuthCache);

  readonly minSearchLength = 3;
  readonly maxResultAmount = 100;

  /** The answer to an earlier text, with nothing left out. It holds only for searches of its own scope. */
  private cachedSearch = { scope: '', query: '', result: [] as Found[] };

  /**
   * Emits a list for every text, and null when nobody could be asked. A newer text drops the search for an older one.
   */
  setupAutocomplete(options: OrgSearch): Observable<OrgSearchResult[] | null> {
    const excluded = new Set(options.idsToExclude?.map(String));
    return options.search.pipe(
      distinctUntilChanged(),
      switchMap((text) => {
        if (text.length >= this.minSearchLength) return this.find(text, options);
        this.forget();
        return of([]);
      }),
      map((found) => found && found.filter(({ id }) => !excluded.has(String(id))).slice(0, this.maxResultAmount)),
    );
  }

  private async find(text: string, options: OrgSearch): Promise<Found[] | null> {
    const scope = [options.type, options.country, options.schoolType, options.activeOnly, options.recentlyActiveOnly];
    const known = (await this.offlineOrg(options.type)) ?? this.checkCachedSearch(text, scope.join());
    if (known) return known;
    try {
      const orgs = await (options.type === 'edubase' ? this.askRegister(text, options) : this.ask(text, options));
      const result = orgs.map((org) => ({ ...org, slug: slugOf(org) }));
      this.updateCache(text, scope.join(), result);
      return result;
    } catch {
      return null;
    }
  }

  /** Offers the organisation that signed in here before, as the only one that can be found without a connection. */
  private async offlineOrg(type: string): Promise<Found[] | null> {
    if (!this.store.offline) return null;
    const org = await this.authCache.getKnownOrg(type as SignInOrgKind).catch(() => null);
    return org && [{ ...org, slug: slugOf(org) }];
  }

  /** The organisations found before that fit the text; null when the server has to be asked. */
  private checkCachedSearch(text: string, scope: string): Found[] | null {
    const { query, result } = this.cachedSearch;
    if (!query) return null;
    if (scope !== this.cachedSearch.scope || !text.startsWith(query)) {
      this.forget();
      return null;
    }
    const wanted = reduce(text);
    const kept = result.filter(({ slug }) => slug.includes(wanted));
    // The server may have cut a full list off, and what was left out may fit now.
    return result.length >= this.maxResultAmount && kept.length < this.maxResultAmount ? null : kept;
  }

  /** Keeps a new answer, but not in the place of one that still spares calls: it may come late, to an older text. */
  private updateCache(query: string, scope: string, result: Found[]): void {
    const held = this.cachedSearch.result.length;
    if (held === 0 || held >= this.maxResultAmount) this.cachedSearch = { scope, query, result };
  }

  private forget(): void {
    this.cachedSearch = { scope: '', query: '', result: [] };
  }

  private async ask(text: string, { type, ...filter }: OrgSearch): Promise<OrgSearchResult[]> {
    const { schoolType, activeOnly } = filter;
    return this.api
      .schoolSearch(text, type, filter)
      .catch(() =>
        this.searchAccounts({ search: text, orgtype: type, schooltype: schoolType, activeonly: activeOnly }),
      );
  }

  /** Asks the country's register, and for the schools known here; a school in both comes once, as in the register. */
  private async askRegister(text: string, { country = '' }: OrgSearch): Promise<OrgSearchResult[]> {
    const register = this.orgApi.orgCountrySearch({
      search: text,
      orgtype: 'edubase',
      limit: this.maxResultAmount,
      country,
    });
    const lists = await Promise.all([
      firstValueFrom(register).then(answered),
      this.searchAccounts({ search: text, orgtype: 'school' }),
    ]);
    const seen = new Set<string>();
    return lists.flat().filter((org) => {
      // Many schools share a name, but hardly any a name with its postcode.
      const marks = [`name ${slugOf(org)}`, ...(org.urn == null ? [] : [`urn ${org.urn}`])];
      const isKnown = marks.some((mark) => seen.has(mark));
      for (const mark of marks) seen.add(mark);
      return !isKnown;
    });
  }

  private async searchAccounts(query: OrgSearchQuery): Promise<OrgSearchResult[]> {
    return answered(await answerOf(this.orgApi.search({ ...query, limit: this.maxResultAmount })));
  }
}

/** The list that came; rejects where there is none, since the account client gives no answer when it has failed. */
function answered(list: unknown): OrgSearchResult[] {
  if (!Array.isArray(list)) throw new Error('The search was not answered');
  return list as OrgSearchResult[];
}

/** Only letters and digits count, in any case. */
const reduce = (text: string): string => text.replace(/[^a-z0-9]/gi, '').toLowerCase();

const slugOf = ({ name, postcode }: OrgSearchResult): string =>
  reduce(plainText(name)) + (postcode ?? '').replace(/\s/g, '').toLowerCase();
