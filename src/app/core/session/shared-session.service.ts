import { DOCUMENT, inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, fromEvent, merge } from 'rxjs';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AppStore } from '#app/core/state/app.store';

/** All tabs share one session. A tab that still shows the user before starts anew when somebody comes back to it. */
@Service()
export class SharedSessionService {
  private readonly store = inject(AppStore);
  private readonly jwt = inject(JwtService);
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  /** Somebody has come back in the middle of a game: that is finished first. */
  private isDue = false;

  /** Watches for as long as the page lives. */
  init(): void {
    const window = this.document.defaultView!;
    // The last one tells of a page that the browser has kept whole, to show it again on the way back.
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
    this.isDue = isOver && /\/(game|mtc)\/play\//.test(this.router.url);
    if (isOver && !this.isDue) this.document.location.replace(this.document.baseURI);
  }
}
