import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { environment } from '#env';
import { bearerTokenInterceptor } from '#app/core/net/clients/bearer-token.interceptor';
import type { Service } from '#local/service';

/** Sends the client's calls to the service that a test has started. */
export function provideCallsTo(service: Service) {
  const { origin } = new URL(environment.userAPI);
  return provideHttpClient(
    withInterceptors([
      bearerTokenInterceptor,
      (request, next) => next(request.clone({ url: request.url.replace(origin, service.url) })),
    ]),
  );
}
