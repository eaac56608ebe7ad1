/*
 * Shows the start page and moves on those who need not stay. Once the store reports that it is
 * ready, a signed-in user goes to the stored address or to the games, and a visitor whose address
 * names an organisation goes to the pupils' sign-in. Other visitors remain.
 */
import { Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { isRegistered } from '#app/shell/routes/is-registered';
import { routePaths } from '#app/shell/routes/route-paths';
import { StoreVersionComponent } from '#app/shell/support/store-version.component';
import { SplashComponent } from './splash.component';

/** The start page: the way in for visitors. */
@Component({
  selector: 'qlv-home',
  imports: [MatButton, RouterLink, SplashComponent, StoreVersionComponent, TranslatePipe],
  templateUrl: './home.component.html',
  styleUrl: './home.component.scss',
})
export class HomeComponent {
  protected readonly store = inject(AppStore);
  private readonly router = inject(Router);

  protected readonly logo = computed(() => `assets/logo/${this.store.appInfo.logo.main}`);
  protected readonly canLogIn = isRegistered(this.router, '/public/auth/login');
  protected readonly canRegister = computed(
    () =>
      this.store.appInfo.id === 'qlvo' &&
      !this.store.appInfo.build.paymentDisabled &&
      isRegistered(this.router, '/public/register/school'),
  );

  constructor() {
    // Read here because inject works only during construction, not in the later callback.
    const { paramMap } = inject(ActivatedRoute).snapshot;
    // Waits for the first true value and acts once; leaving the page earlier cancels the wait, so
    // no late navigation follows.
    this.store.appReady$.pipe(filter(Boolean), take(1), takeUntilDestroyed()).subscribe(() => {
      const orgId = paramMap.get('orgid');
      // Being signed in outranks an orgid. For a visitor, orgid 42 leads to
      // "/auth/school/student/42".
      if (this.store.isLoggedIn) void this.router.navigateByUrl(this.store.redirectUrl ?? routePaths.play.root);
      else if (orgId) void this.router.navigate([routePaths.auth.schoolStudent, orgId]);
    });
  }
}
