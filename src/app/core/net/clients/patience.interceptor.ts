import type { HttpInterceptorFn } from '@angular/common/http';

/** Long past the time in which the slowest work is done. */
const patienceMs = 120_000;

/** A call that nobody answers fails in the end, as one without a connection does. Files may take their time. */
export const patienceInterceptor: HttpInterceptorFn = (request, next) => {
  const isFile = request.responseType !== 'json' || request.body instanceof Blob || request.body instanceof FormData;
  return next(isFile || request.timeout ? request : request.clone({ timeout: patienceMs }));
};
