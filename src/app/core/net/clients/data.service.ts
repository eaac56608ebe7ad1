import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Effect } from './effect';
import { QlvoApi, type DialogText } from './qlvo.api';

/** Calls the legacy API in its older request form, in which the record itself is the body. */
@Service()
export class DataService {
  private readonly qlvoApi = inject(QlvoApi);

  post<T = unknown>(
    effect: Effect,
    record: Record<string, unknown>,
    func: string,
    errorMessage: DialogText | null = null,
    successMessage: string | null = null,
    retryLimit = 0,
  ): Observable<T> {
    // The second version of this form.
    const body = { ...record, func, v: '2' };
    return this.qlvoApi.post<T>(
      effect,
      null,
      null,
      func,
      errorMessage,
      successMessage,
      retryLimit,
      'api/request2',
      body,
    );
  }

  /** Gives the content of the file that the call returns. It shows no messages. */
  postFile(
    record: Record<string, unknown>,
    func: string,
    errorMessage?: unknown,
    successMessage?: unknown,
    path = 'api/request2',
  ): Observable<string> {
    return this.qlvoApi.postFile(record, func, errorMessage, successMessage, path);
  }
}
