import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { first, type Observable, switchMap } from 'rxjs';
import { escapeParams } from '#app/core/display/wording';
import { DataService } from '#app/core/net/clients/data.service';
import type { Effect } from '#app/core/net/clients/effect';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

/** Keys of the texts that tell the user how a call has ended. */
export interface CallTexts {
  success?: string;
  /** Title of the message about a failure; `error` is the message itself. */
  title?: string;
  error?: string;
}

/** Makes legacy calls, and tells the user how they ended, in the language of the interface. */
@Service()
export class WordedCallsService {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly data = inject(DataService);
  private readonly translate = inject(TranslateService);

  post<T>(
    effect: Effect,
    body: unknown,
    namespace: string,
    func: string,
    texts: CallTexts,
    params?: object,
  ): Observable<T> {
    return this.worded(texts, params, (error, success) =>
      this.qlvoApi.post<T>(effect, body, namespace, func, error, success),
    );
  }

  /** Calls a function in the older request form, as `DataService` does. */
  data2<T>(
    effect: Effect,
    body: Record<string, unknown>,
    func: string,
    texts: CallTexts,
    params?: object,
  ): Observable<T> {
    return this.worded(texts, params, (error, success) => this.data.post<T>(effect, body, func, error, success));
  }

  private worded<T>(
    texts: CallTexts,
    params: object | undefined,
    call: (error: { title: string; message: string } | null, success: string | null) => Observable<T>,
  ): Observable<T> {
    const keys = Object.values(texts);
    return this.translate.get(keys, params).pipe(
      first(),
      switchMap((words: Record<string, string>) =>
        call(
          texts.error
            ? {
                title: words[texts.title ?? ''] ?? '',
                // The message may hold markup; the other texts are shown as they are.
                message: this.translate.instant(texts.error, escapeParams({ ...params })),
              }
            : null,
          texts.success ? words[texts.success] : null,
        ),
      ),
    );
  }
}
