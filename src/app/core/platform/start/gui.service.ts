import { inject, Service } from '@angular/core';
import {
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationStart,
  RouteConfigLoadEnd,
  RouteConfigLoadStart,
  Router,
  type Route,
} from '@angular/router';
import { UiStore } from '#app/core/state/ui.store';
import { StartupHost } from './startup-host';

const SHOWN_AFTER_MS = 200;

/** Shows the sign of loading while the code of a page is on its way, unless that comes at once. */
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
        if (this.pendingLoads.delete(event.route) && !this.pendingLoads.size) this.finish();
      } else if (
        event instanceof NavigationEnd ||
        event instanceof NavigationCancel ||
        event instanceof NavigationError
      ) {
        navigating = false;
        this.pendingLoads.clear();
        this.finish();
      }
    });
  }

  cancelLoadingTimer(): void {
    clearTimeout(this.loadingTimer);
    this.loadingTimer = undefined;
  }

  private finish(): void {
    this.cancelLoadingTimer();
    this.ui.setLoading(false);
  }
}
