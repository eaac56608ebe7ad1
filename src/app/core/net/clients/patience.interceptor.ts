import type { HttpInterceptorFn } from '@angular/common/http';

/** Long past the time in which the slowest work is done. */
const patienceMs = 120_000;
/** An answer as late as this would tell a wrong time, and live games wait for it. */
const clockPatienceMs = 10_000;

/** A call that nobody answers fails in the end, as one without a connection does. Files may take their time. */
export const patienceInterceptor: HttpInterceptorFn = (request, next) => {
  const isFile = request.responseType !== 'json' || request.body instanceof Blob || request.body instanceof FormData;
  const timeout = request.url.endsWith('/time/milli') ? clockPatienceMs : patienceMs;
  return next(isFile || request.timeout ? request : request.clone({ timeout }));
};
