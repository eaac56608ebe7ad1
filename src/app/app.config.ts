/*
 * Gathers the providers with which the application starts: routing, page titles, animations, HTTP,
 * translations and the hosts for session and startup. The router doesn't navigate by itself at the
 * start, so no page opens until other code asks for one. Both host tokens point with `useExisting`
 * at the same ShellHost, so session and startup share one instance and its state; `useClass` would
 * make two.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import type { ApplicationConfig } from '@angular/core';
import { REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import {
  provideRouter,
  TitleStrategy,
  withDisabledInitialNavigation,
  withInMemoryScrolling,
  withNavigationErrorHandler,
  withPreloading,
  withRouterConfig,
} from '@angular/router';
import { bearerTokenInterceptor } from '#app/core/net/clients/bearer-token.interceptor';
import { lostAnswerInterceptor } from '#app/core/net/clients/effect';
import { endedSessionInterceptor } from '#app/core/net/clients/ended-session.interceptor';
import { patienceInterceptor } from '#app/core/net/clients/patience.interceptor';
import { injectAsync } from '#app/core/platform/inject-async';
import { StartupHost } from '#app/core/platform/start/startup-host';
import { SessionHost } from '#app/core/session/session-host';
import { FAMILY_PRACTICE } from '#app/game/engine/saving/family-practice';
import { provideTranslations } from '#app/shell/i18n/provide-translations';
import { afterTexts } from '#app/shell/i18n/whole-texts.guard';
import { appRoutes } from '#app/routes/app.routes';
import { RouteTitle } from '#app/shell/nav/page-title';
import { FeaturePreloadStrategy } from '#app/shell/routes/feature-preload.strategy';
import { reopenPage } from '#app/shell/routes/reopen-page';
import { provideAnimationsWherePossible } from '#app/shell/start/animations';
import { ShellHost } from '#app/shell/start/shell-host';

/**
 * The interceptors form a chain in list order: a request passes from the first to the last, and
 * its answer comes back the other way. So endedSessionInterceptor is outermost and sees an answer
 * or error only after the other three have passed it on. Changing the order changes what each of
 * them gets to see.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    // `StartUpService` opens the first page, once it is known who is signed in.
    provideRouter(
      afterTexts(appRoutes),
      withDisabledInitialNavigation(),
      withInMemoryScrolling({ anchorScrolling: 'enabled' }),
      withPreloading(FeaturePreloadStrategy),
      // Whoever goes back and then stays after all, to save what was typed, keeps the way back.
      withRouterConfig({ canceledNavigationResolution: 'computed' }),
      withNavigationErrorHandler(reopenPage),
    ),
    { provide: TitleStrategy, useExisting: RouteTitle },
    provideAnimationsWherePossible(),
    // A style sheet that comes or goes has the browser work out the styles of the whole page anew.
    { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
    provideHttpClient(
      withInterceptors([endedSessionInterceptor, bearerTokenInterceptor, patienceInterceptor, lostAnswerInterceptor]),
    ),
    provideTranslations(),
    { provide: SessionHost, useExisting: ShellHost },
    { provide: StartupHost, useExisting: ShellHost },
    {
      provide: FAMILY_PRACTICE,
      // The import is handed over as a function, so this line doesn't start it. Being dynamic, it
      // also lets the bundler keep FamilyService out of the first download, as long as nothing
      // loaded at the start imports it statically.
      useFactory: () =>
        injectAsync(() => import('#app/family/data/family.service').then((module) => module.FamilyService)),
    },
  ],
};
