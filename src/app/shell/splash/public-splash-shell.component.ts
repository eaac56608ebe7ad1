/*
 * Keeps one backdrop and one outlet in place while the visitors' pages change inside it. Router
 * events drive the waiting sign, and the store hides it as soon as somebody is signed in.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import {
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  NavigationStart,
  Router,
  RouterOutlet,
} from '@angular/router';
import { filter, map } from 'rxjs';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { SplashBackdropComponent } from './splash-backdrop.component';
import { SPLASH_BACKDROP_ACTIVE } from './splash-backdrop-active';

/** Frame of the pages for visitors: one backdrop that stays while the pages on it come and go. */
@Component({
  selector: 'qlv-public-splash-shell',
  imports: [RouterOutlet, SplashBackdropComponent, TranslatePipe],
  template: `
    @if (hasBackdrop()) {
      <qlv-splash-backdrop />
    }
    <!-- Where somebody has just signed in, the sign-in page shows its own sign until the first page is there. -->
    @if (navigating() && !store.isLoggedIn) {
      <div class="waiting" role="status" [attr.aria-label]="'COMMON.loading' | translate">
        <span class="spinner"></span>
      </div>
    }
    <router-outlet />
  `,
  styleUrl: './public-splash-shell.component.scss',
})
export class PublicSplashShellComponent {
  protected readonly store = inject(AppStore);
  /**
   * Comes from the providers of the public route and is required here. SplashComponent reads the
   * same token to leave out its own backdrop.
   */
  protected readonly hasBackdrop = inject(SPLASH_BACKDROP_ACTIVE);
  /**
   * True from the start of a navigation until it ends, is cancelled or fails. The filter matters:
   * the router's events in between would map to false and remove the sign too early.
   */
  protected readonly navigating = toSignal(
    inject(Router).events.pipe(
      filter(
        (event) =>
          event instanceof NavigationStart ||
          event instanceof NavigationEnd ||
          event instanceof NavigationCancel ||
          event instanceof NavigationError,
      ),
      map((event) => event instanceof NavigationStart),
    ),
    { initialValue: false },
  );
}
