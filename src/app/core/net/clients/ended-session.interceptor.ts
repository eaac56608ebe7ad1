import { type HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, from, switchMap, throwError } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { AppStore } from '#app/core/state/app.store';
import { QlvoApi } from './qlvo.api';

/**
 * Asks whether the session is over when the user API refuses a call with 401. If it is, the user is told that once, and
 * no screen says that something went wrong. Sign-ins are refused for reasons of their own.
 */
export const endedSessionInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.url.includes('/auth3/')) return next(request);
  const [api, notices, store] = [inject(QlvoApi), inject(NoticesService), inject(AppStore)];
  return next(request).pipe(
    catchError((failure: HttpErrorResponse) => {
      if (failure.status !== 401 || !store.isLoggedIn) throw failure;
      return from(api.endIfOver()).pipe(
        switchMap((ended) => {
          if (ended) notices.noteTold(failure);
          return throwError(() => failure);
        }),
      );
    }),
  );
};
