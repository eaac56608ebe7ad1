import { provideHttpClient, withInterceptors } from '@angular/common/http';
import type { ApplicationConfig } from '@angular/core';
import { bearerTokenInterceptor } from '#app/core/net/clients/bearer-token.interceptor';
import { provideTranslations } from '#app/shell/i18n/provide-translations';

export const appConfig: ApplicationConfig = {
  providers: [provideHttpClient(withInterceptors([bearerTokenInterceptor])), provideTranslations()],
};
