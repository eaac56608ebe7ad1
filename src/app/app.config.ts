import { provideHttpClient, withInterceptors } from '@angular/common/http';
import type { ApplicationConfig } from '@angular/core';
import { provideRouter, withDisabledInitialNavigation, withInMemoryScrolling } from '@angular/router';
import { bearerTokenInterceptor } from '#app/core/net/clients/bearer-token.interceptor';
import { SessionHost } from '#app/core/session/session-host';
import { provideTranslations } from '#app/shell/i18n/provide-translations';
import { appRoutes } from '#app/shell/routes/app.routes';
import { ShellHost } from '#app/shell/start/shell-host';

export const appConfig: ApplicationConfig = {
  providers: [
    // The first page opens once the session is settled: see the start-up.
    provideRouter(appRoutes, withDisabledInitialNavigation(), withInMemoryScrolling({ anchorScrolling: 'enabled' })),
    provideHttpClient(withInterceptors([bearerTokenInterceptor])),
    provideTranslations(),
    { provide: SessionHost, useExisting: ShellHost },
  ],
};
