import { inject, Service } from '@angular/core';
import { catchError, from, map, type Observable, of, switchMap } from 'rxjs';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { UsersApi } from '#app/core/net/endpoints/account/users.api';
import { AppStore } from '#app/core/state/app.store';

export type Candidate = Pick<PupilRecord, 'id' | 'first_name' | 'last_name' | 'user_yeargroup'> & {
  gender?: string | null;
};

export interface FoundClass {
  id: number | string;
  name: string;
}

export abstract class SearchAutocomplete<T> {
  readonly minSearchLength: number = 3;
  readonly maxResultAmount = 30;

  /**
   * Gives the results for each typed text, or null where the search has failed. A text that is typed over before its
   * results come gives nothing.
   */
  setupAutocomplete(texts: Observable<string>): Observable<T[] | null> {
    return texts.pipe(
      switchMap((text) =>
        text.length < this.minSearchLength ? of([]) : this.lookUp(text).pipe(catchError(() => of(null))),
      ),
      map((results) => results && results.slice(0, this.maxResultAmount)),
    );
  }

  protected abstract lookUp(text: string): Observable<T[]>;
}

@Service()
export class UserSearchAutocompleteService extends SearchAutocomplete<Candidate> {
  private readonly api = inject(UsersApi);
  private readonly store = inject(AppStore);

  protected lookUp(text: string): Observable<Candidate[]> {
    return from(this.api.searchUser(text, this.store.org!.id));
  }
}

@Service()
export class ClassSearchAutocompleteService extends SearchAutocomplete<FoundClass> {
  /** All classes are known already, and some have names of two characters. */
  override readonly minSearchLength = 1;
  private readonly store = inject(AppStore);

  protected lookUp(text: string): Observable<FoundClass[]> {
    return of((this.store.bands ?? []).filter(({ name }) => name.toLowerCase().includes(text.toLowerCase())));
  }
}
