import { DOCUMENT, inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, fromEvent, merge } from 'rxjs';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AppStore } from '#app/core/state/app.store';
import { isPlayAddress } from '#app/core/state/page-address';

/**
 * Keeps the tabs in step, which all share one session. A tab that still shows the user before is loaded anew when
 * somebody comes back to it.
 */
@Service()
export class SharedSessionService {
  private readonly store = inject(AppStore);
  private readonly jwt = inject(JwtService);
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  /** The page is to be loaded anew once the game that is being played is finished. */
  private isDue = false;

  /** Call it once; it watches for as long as the page lives. */
  init(): void {
    const window = this.document.defaultView!;
    // "pageshow" tells of a page that the browser has kept in memory and shows again on the way back.
    merge(fromEvent(this.document, 'visibilitychange'), fromEvent(window, 'focus'), fromEvent(window, 'pageshow'))
      .pipe(filter(() => this.document.visibilityState === 'visible'))
      .subscribe(() => this.check());
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd && this.isDue))
      .subscribe(() => this.check());
  }

  private check(): void {
    const { isLoggedIn, offline } = this.store;
    const isOver = isLoggedIn && !offline && this.jwt.isOver();
    this.isDue = isOver && isPlayAddress(this.router.url);
    if (isOver && !this.isDue) this.document.location.replace(this.document.baseURI);
  }
}
