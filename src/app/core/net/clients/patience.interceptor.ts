import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/** Milliseconds after which a call without an answer fails. The service's slowest work takes much less. */
const patienceMs = 120_000;

/**
 * Lets a call that nobody answers fail after a while, as it does without a connection. Files may take as long as they
 * need, and so may the jobs of the service's own staff, such as working out a whole school's scores.
 */
export const patienceInterceptor: HttpInterceptorFn = (request, next) => {
  const isFile = request.responseType !== 'json' || request.body instanceof Blob || request.body instanceof FormData;
  return next(isFile || request.timeout || inject(AppStore).isAdmin ? request : request.clone({ timeout: patienceMs }));
};
