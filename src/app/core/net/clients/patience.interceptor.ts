import type { HttpInterceptorFn } from '@angular/common/http';

/** Milliseconds after which a call without an answer fails. The service's slowest work takes much less. */
const patienceMs = 120_000;

/**
 * Lets a call that nobody answers fail after a while, as it does without a connection. Files may take as long as they
 * need.
 */
export const patienceInterceptor: HttpInterceptorFn = (request, next) => {
  const isFile = request.responseType !== 'json' || request.body instanceof Blob || request.body instanceof FormData;
  return next(isFile || request.timeout ? request : request.clone({ timeout: patienceMs }));
};
