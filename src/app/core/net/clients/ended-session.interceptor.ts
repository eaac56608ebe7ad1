import { type HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, from, switchMap, throwError } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { AppStore } from '#app/core/state/app.store';
import { QlvoApi } from './qlvo.api';

/**
 * Finds out that the session is over, which the user API tells only by refusing each call. The user then reads so once,
 * and not from every screen that something went wrong. Sign-ins are refused for reasons of their own.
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
