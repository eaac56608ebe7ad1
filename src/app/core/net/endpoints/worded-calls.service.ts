import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { first, type Observable, switchMap } from 'rxjs';
import { escapeParams } from '#app/core/display/wording';
import { DataService } from '#app/core/net/clients/data.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';

/** Translation keys of what the user is told about a call. */
export interface CallTexts {
  success?: string;
  /** Title and message of the failure. */
  title?: string;
  error?: string;
}

/** Legacy calls that tell the user in the interface's language how they ended. */
@Service()
export class WordedCallsService {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly data = inject(DataService);
  private readonly translate = inject(TranslateService);

  post<T>(body: unknown, namespace: string, func: string, texts: CallTexts, params?: object): Observable<T> {
    return this.worded(texts, params, (error, success) => this.qlvoApi.post<T>(body, namespace, func, error, success));
  }

  /** A call of the version-2 request form. */
  data2<T>(body: Record<string, unknown>, func: string, texts: CallTexts, params?: object): Observable<T> {
    return this.worded(texts, params, (error, success) => this.data.post<T>(body, func, error, success));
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
                message: this.translate.instant(texts.error, escapeParams({ ...params })),
              }
            : null,
          texts.success ? words[texts.success] : null,
        ),
      ),
    );
  }
}
