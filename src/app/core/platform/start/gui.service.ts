import { inject, Service } from '@angular/core';
import {
  NavigationEnd,
  NavigationStart,
  RouteConfigLoadEnd,
  RouteConfigLoadStart,
  Router,
  type Route,
} from '@angular/router';
import { UiStore } from '#app/core/state/ui.store';
import { hasStayed } from './route-context.service';
import { StartupHost } from './startup-host';

const SHOWN_AFTER_MS = 200;

/**
 * Shows the sign of loading when the code of a page doesn't come at once. The sign then stays until the page is there:
 * code comes in several pieces, and the old page must not return in between.
 */
@Service()
export class GuiService {
  private readonly router = inject(Router);
  private readonly ui = inject(UiStore);
  private readonly host = inject(StartupHost);
  private loadingTimer: ReturnType<typeof setTimeout> | undefined;
  /** Routes whose code the current navigation waits for. Code that is loaded ahead of time shows no sign of loading. */
  private readonly pendingLoads = new Set<Route>();

  init(): void {
    this.host.registerIcons();
    this.lazyRouteLoadingGui();
  }

  lazyRouteLoadingGui(): void {
    let navigating = false;
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) {
        navigating = true;
      } else if (event instanceof RouteConfigLoadStart && navigating) {
        this.pendingLoads.add(event.route);
        this.loadingTimer ??= setTimeout(() => this.ui.setLoading(this.pendingLoads.size > 0), SHOWN_AFTER_MS);
      } else if (event instanceof RouteConfigLoadEnd) {
        if (this.pendingLoads.delete(event.route) && !this.pendingLoads.size) this.cancelLoadingTimer();
      } else if (event instanceof NavigationEnd || hasStayed(event)) {
        navigating = false;
        this.pendingLoads.clear();
        this.cancelLoadingTimer();
        this.ui.setLoading(false);
      }
    });
  }

  cancelLoadingTimer(): void {
    clearTimeout(this.loadingTimer);
    this.loadingTimer = undefined;
  }
}
