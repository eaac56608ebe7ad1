/*
 * Decides for each outgoing request whether the session token goes with it. The host is checked
 * first, so the token is fetched only for requests that may carry it; the user check comes last,
 * on the very token about to be sent.
 */
import { HttpErrorResponse, type HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { from, switchMap } from 'rxjs';
import { environment } from '#env';
import { userOfToken } from './jwt-claims';
import { JwtService } from './jwt.service';
import { ON_BEHALF_OF } from './on-behalf-of';
import { QlvoApi } from './qlvo.api';

type AllowedHost = string | RegExp;

/**
 * `*.example.org` is cut to `.example.org`, so it admits `a.example.org` but not `example.org`
 * itself. `host` includes any non-default port, which a text entry must name too.
 */
function isAllowed(host: string, allowed: readonly AllowedHost[]): boolean {
  return allowed.some((entry) => {
    if (typeof entry !== 'string') return entry.test(host);
    return entry.startsWith('*.') ? host.endsWith(entry.slice(1)) : host === entry;
  });
}

/** Adds the session token to requests for the service's own hosts, unless they bring a token themselves. */
export const bearerTokenInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.headers.has('Authorization')) return next(request);
  const { host, origin } = new URL(request.url, location.href);
  // `inject` works only synchronously here, hence before the token is awaited.
  const jwt = inject(JwtService);
  const override = inject(QlvoApi).baseUrlOverride;
  const ownServer = !!override && new URL(override, location.href).origin === origin;
  if (!ownServer && !isAllowed(host, environment.jwtAllowedDomains)) return next(request);
  return from(jwt.getJwt()).pipe(
    switchMap((token) => {
      if (!token) return next(request);
      const userId = request.context.get(ON_BEHALF_OF);
      // A request bound to one user fails here, unsent, when the token is another's.
      if (userId !== undefined && userOfToken(token) !== Number(userId)) {
        throw new HttpErrorResponse({ status: 401, statusText: 'Somebody else is signed in', url: request.url });
      }
      return next(request.clone({ setHeaders: { Authorization: `Bearer ${token}` } }));
    }),
  );
};
