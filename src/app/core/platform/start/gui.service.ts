import { inject, Service } from '@angular/core';
import { GuardsCheckStart, NavigationEnd, NavigationStart, ResolveEnd, Router } from '@angular/router';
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

  init(): void {
    this.host.registerIcons();
    this.lazyRouteLoadingGui();
  }

  lazyRouteLoadingGui(): void {
    this.router.events.subscribe((event) => {
      // From each of these moments on, a navigation waits for nothing but code, which may be on its way already. In
      // between, guards may wait for the user's answer.
      if (event instanceof NavigationStart || event instanceof ResolveEnd) {
        this.loadingTimer ??= setTimeout(() => this.ui.setLoading(true), SHOWN_AFTER_MS);
      } else if (event instanceof GuardsCheckStart) {
        this.cancelLoadingTimer();
      } else if (event instanceof NavigationEnd || hasStayed(event)) {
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
