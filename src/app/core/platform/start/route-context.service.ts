import { DOCUMENT, computed, effect, inject, Service, signal } from '@angular/core';
import {
  type Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  NavigationStart,
  Router,
  RoutesRecognized,
} from '@angular/router';
import { filter, pairwise } from 'rxjs';
import { AuthService } from '#app/core/session/auth.service';
import { withoutSecrets } from '#app/core/net/clients/without-secrets';
import { AppStore } from '#app/core/state/app.store';
import { pathSegments, routeSegments } from '#app/core/state/page-address';
import { UiStore } from '#app/core/state/ui.store';
import { StartupHost } from './startup-host';

/** Pages that show the phone's navigation bar, by the start of their address without the role area. */
const mobileNavbarRoutes: readonly (readonly string[])[] = [
  ['play'],
  ['shop'],
  ['bands'],
  ['band'],
  ['account'],
  ['teleport'],
  ['tournaments', 'battles'],
  ['tournaments', 'totv'],
  ['tournaments', 'topofthevorls'],
  ['game'],
];

const startsWith = (segments: readonly string[], start: readonly string[]) =>
  start.every((segment, index) => segments[index] === segment);

/** Whether a navigation has ended on the old page, with no other navigation going on in its place. */
export const hasStayed = (event: Event): boolean =>
  event instanceof NavigationError ||
  event instanceof NavigationSkipped ||
  (event instanceof NavigationCancel &&
    event.code !== NavigationCancellationCode.Redirect &&
    event.code !== NavigationCancellationCode.SupersededByNewNavigation);

/** Derives from the current address what kind of page is open. */
@Service()
export class RouteContextService {
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);
  private readonly ui = inject(UiStore);
  private readonly auth = inject(AuthService);
  private readonly host = inject(StartupHost);
  private readonly window = inject(DOCUMENT).defaultView!;
  private started = false;

  private readonly startedUrl = signal(this.router.url);
  private readonly endedUrl = signal<string | null>(null);

  /** Whether this is the start page or one of the sign-in pages. */
  readonly homePage = computed(() => this.endedUrl() !== null && this.isHomePage(this.endedUrl()!));
  readonly shopPage = computed(() => this.segmentsOf(this.endedUrl() ?? '').includes('shop'));
  readonly authPage = computed(() => this.isAuthPage(this.startedUrl()));
  readonly cookieNoticePage = computed(() => this.isCookieNoticePage(this.startedUrl()));
  readonly mobileNavbarVisible = computed(
    () =>
      this.matchesMobileNav(this.startedUrl()) || (!!this.ui.redirectUrl && this.matchesMobileNav(this.ui.redirectUrl)),
  );

  // No page asks for the next four yet.

  /** The address that the current navigation leads to or, when there is none, that of the page. */
  readonly currentUrl = this.startedUrl.asReadonly();
  readonly playPage = computed(() => this.segmentsOf(this.startedUrl())[0] === 'play');
  readonly setup = computed(() => this.segmentsOf(this.startedUrl())[0] === 'setup');
  readonly levelTwoUrl = computed(() => this.segmentsOf(this.startedUrl())[1] ?? null);

  constructor() {
    effect(() => this.ui.setMobileNavbarVisible(this.mobileNavbarVisible()));
  }

  init(): void {
    if (this.started) return;
    this.started = true;
    this.endedUrl.set(this.router.url);
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) {
        this.host.processRoute(event.url, this.router.url);
        this.startedUrl.set(event.url);
      } else if (event instanceof NavigationEnd) {
        // A redirect may have led to another address than the one that the navigation set out for.
        this.startedUrl.set(this.router.url);
        this.endedUrl.set(this.router.url);
        this.auth.checkExpiredCurfewTime();
        this.window.scrollTo({ top: 0, behavior: 'instant' });
      } else if (hasStayed(event)) {
        this.host.processRoute(this.router.url, this.startedUrl());
        this.startedUrl.set(this.router.url);
      }
    });
    this.router.events
      .pipe(
        filter((event) => event instanceof RoutesRecognized),
        pairwise(),
      )
      .subscribe(([previous]) => {
        const address = previous.urlAfterRedirects;
        // Some sign-in addresses contain a credential.
        if (address)
          this.store.previousUrl = /\/auth\/(key|oauth)|\/(jwt|retrial)\b/.test(address)
            ? withoutSecrets(address)
            : address;
      });
  }

  segmentsOf(url: string): string[] {
    return routeSegments(url);
  }

  isHomePage(url: string): boolean {
    const segments = this.segmentsOf(url);
    return !segments.length || (segments.includes('auth') && !segments.includes('key'));
  }

  isAuthPage(url: string): boolean {
    const segments = this.segmentsOf(url);
    return !segments.length || (segments[0] === 'auth' && !segments.includes('key'));
  }

  /** Whether the page shows the cookie notice. These are pages of adults: pupils never get such cookies. */
  isCookieNoticePage(url: string): boolean {
    const segments = this.segmentsOf(url);
    const [area, , page] = pathSegments(url);
    return (
      segments[1] === 'dashboard' ||
      ((area === 'family' || area === 'tutor') && page === 'manage') ||
      startsWith(segments, ['more', 'subscriptions']) ||
      startsWith(segments, ['more', 'billing'])
    );
  }

  matchesMobileNav(url: string): boolean {
    const segments = this.segmentsOf(url);
    return mobileNavbarRoutes.some((route) => startsWith(segments, route));
  }
}
