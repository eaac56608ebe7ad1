import { Location } from '@angular/common';
import { inject, Service } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { isSetUp } from '#app/core/session/account/build-records';
import { AppStore } from '#app/core/state/app.store';
import { rolePrefix, staffHomeOf } from '#app/shell/routes/role-prefix';
import { routePaths } from '#app/shell/routes/route-paths';

interface LandingDecision {
  /** The address to open; null to stay where the user is. */
  url: string | null;
  /** Whether the page takes the whole window. */
  fullHeight?: boolean;
  /** Opens the side navigation of families and tutors. */
  familySidebar?: boolean;
  /** Whether this is the address that was opened first, which may need a second attempt. */
  retry?: boolean;
}

const SECOND_ATTEMPT_MS = 1000;

const isRegistration = (address: string): boolean => /^(\/public)?\/register\//.test(address);

/** Chooses the first screen that a user sees after signing in. */
@Service()
export class BootRouterService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly router = inject(Router);
  private readonly location = inject(Location);

  /**
   * @param target where the sign-in wants to go, unless the user has asked for another page
   * @param familySidebar opens the side navigation of families and tutors; without it the sidebar stays as it is
   */
  async routeAfterAuth(target: string | null = null, familySidebar?: boolean): Promise<void> {
    const decision = this.decide(target, familySidebar);
    const { url, retry } = decision;
    if (url === null) return;
    this.store.fullHeight = decision.fullHeight ?? false;
    if (decision.familySidebar) this.store.familySidebar = true;
    if (url === this.store.redirectUrl) this.store.redirectUrl = null;
    if (retry) await this.openTwice(url);
    else await this.open(url);
  }

  decide(target: string | null, familySidebar?: boolean): LandingDecision {
    const { store } = this;
    if (!this.isLoggedIn()) return { url: null };
    const first = store.redirectUrl;
    // A session that is restored at the start leads nobody away from these pages.
    if (first && !this.router.navigated && (this.bringsNewSignIn(first) || isRegistration(first))) {
      return { url: first };
    }
    // A new account is set up first. That needs the service: without a connection it waits for the next sign-in.
    if (!store.offline && !this.setupComplete()) {
      return { url: routePaths.setup, fullHeight: true };
    }

    const returnTo = this.readReturnTo();
    if (returnTo) return { url: returnTo };

    if (first && (this.isInOwnArea(first) || !this.pointsIntoAuthFlow(first))) return { url: first, retry: true };
    if (target) return { url: target };

    if (store.showAdminInterface) {
      if (this.appInfo.service === 'cogwick') return { url: routePaths.teacher.cogwick.dashboard };
      return { url: staffHomeOf(store) };
    }
    if (store.isTutor && !store.isStudent) return { url: routePaths.tutor.manage, familySidebar };
    if (store.isFamily && !store.isStudent) {
      const { manage, root } = routePaths.family;
      return { url: familySidebar || store.isManager ? manage : root, familySidebar };
    }
    return { url: routePaths.play.root };
  }

  setupComplete(): boolean {
    return isSetUp(this.store);
  }

  /** The page from which a visitor was sent to the sign-in; only paths inside the client count. */
  readReturnTo(): string | null {
    // A session restored at start-up gets here before the router has read the address.
    const { queryParams } = this.router.navigated
      ? this.router.routerState.snapshot.root
      : this.router.parseUrl(this.location.path());
    const encoded: unknown = queryParams['returnTo'];
    if (typeof encoded !== 'string') return null;
    try {
      const address = decodeURIComponent(encoded);
      return /^\/(?![/\\])/.test(address) && !/\/(auth|login)(?![\w-])/.test(address) ? address : null;
    } catch {
      return null;
    }
  }

  /** Whether an address is a step of signing in or up, and so no place to land on afterwards. */
  pointsIntoAuthFlow(address: string): boolean {
    const [path] = address.split('?');
    // A tournament may have such a word in its name.
    const isStep = /\/(login|login-details-request|auth|setup|registration|retrial|jwt|family)(\/|$)/.test(path);
    // The text of a route record begins with "Route(". Nothing but a mistake makes an address of one.
    return isStep || path.includes('Route(') || /^(\/public)?\/?$/.test(path);
  }

  /**
   * Whether the address signs somebody in anew: by the answer of an outside sign-in, or by a link with a token.
   */
  private bringsNewSignIn(address: string): boolean {
    return (
      /^(\/public)?\/auth\/(oauth\/|oauth\?(.*&)?code=|jwt\/)/.test(address) ||
      /^[^?]*\/(subscriptions?|register\/school)\/(retrial|jwt)\//.test(address)
    );
  }

  isLoggedIn(): boolean {
    return this.store.isLoggedIn;
  }

  /** Whether the page lies in the user's own area: it is then worth going back to, whatever words its address holds. */
  private isInOwnArea(address: string): boolean {
    const prefix = rolePrefix(this.store);
    const isStaffPage = this.store.isAdmin && address.startsWith('/admin/');
    // Mails name the parents' pages by their short addresses.
    if (prefix === '/family/parent' && /^\/family\/(?!child\/|switch\b)/.test(address)) return true;
    return isStaffPage || (prefix !== '/public' && address.startsWith(`${prefix}/`));
  }

  /**
   * Opens the first page without a step in the history, since its address may be a link that signs in whoever opens it.
   */
  private open(url: string): Promise<boolean> {
    return this.router.navigateByUrl(url, { replaceUrl: !this.router.navigated });
  }

  /**
   * Opens an address, and tries once more when that led nowhere. Where a guard has sent the user elsewhere, that holds.
   */
  private async openTwice(url: string): Promise<void> {
    let movedOn = false;
    const following = this.router.events
      .pipe(filter((event) => event instanceof NavigationStart && event.url !== url))
      .subscribe(() => (movedOn = true));
    try {
      await this.open(url);
    } catch (error) {
      following.unsubscribe();
      throw error;
    }
    setTimeout(() => {
      following.unsubscribe();
      if (movedOn || this.router.url === url || this.store.mtcUserActive?.active) return;
      void this.open(url);
    }, SECOND_ATTEMPT_MS);
  }

  // No screen asks for what follows yet

  resolveDestination(target: string | null = null, familySidebar?: boolean): string | null {
    return this.decide(target, familySidebar).url;
  }
}
