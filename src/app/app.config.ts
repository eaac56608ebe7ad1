import { provideHttpClient } from '@angular/common/http';
import type { ApplicationConfig } from '@angular/core';
import { provideTranslations } from '#app/shell/i18n/provide-translations';

export const appConfig: ApplicationConfig = {
  providers: [provideHttpClient(), provideTranslations()],
};
