import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';

export interface OrgSearchResult {
  /** None for a typed name that is in no list. */
  id?: number | string;
  /** May hold markup and entities: show it as `plainText`. */
  name: string;
  postcode?: string | null;
  /** A school's national number. */
  urn?: number | string | null;
  /** The school's key in the national register that it was found in. */
  did?: string;
}

export interface OrgSearchFilter {
  /** The service's word for a kind of organisation, such as "record_label" for schools. */
  schoolType?: string;
  activeOnly?: boolean;
  recentlyActiveOnly?: boolean;
}

/** Finds organisations on the user API. */
@Service()
export class OrgApi2 {
  private readonly nest = inject(NestService);

  /** @param type "school", "tutor" or another kind that the server knows */
  schoolSearch(q: string, type: string, filter: OrgSearchFilter = {}): Promise<OrgSearchResult[]> {
    const { activeOnly, schoolType, recentlyActiveOnly } = filter;
    const path = `orgs/search/${this.nest.sanitizeUrlSegment(type)}`;
    return this.nest.get(path, { q, activeOnly, schoolType, recentlyActiveOnly });
  }
}
