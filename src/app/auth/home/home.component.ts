/*
 * Shows the start page and decides, once the app is ready, whether the visitor stays on it.
 * Somebody who is signed in is led on, an organisation id in the address leads to the pupil login,
 * and everybody else stays and may get a warning about an old Android version. The sibling
 * product's build skips all of this.
 */
import { Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { injectMessages } from '#app/core/display/notices.service';
import { TimeService } from '#app/core/display/time.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { NotLoadedLineComponent } from '#app/kit/state/not-loaded-line.component';
import { TranslationFileLoader } from '#app/shell/i18n/translation-file.loader';
import { BootRouterService } from '#app/shell/nav/boot-router.service';
import { routePaths } from '#app/shell/routes/route-paths';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { StoreVersionComponent } from '#app/shell/support/store-version.component';
import { CogwickComponent } from './cogwick.component';

/**
 * From this moment on, users of old Android versions are told that support for them ends. `RootComponent` refuses them
 * a month later.
 */
const WARN_FROM = '2024-08-01 00:00:00';

/**
 * The start page: the way in for visitors. With an organisation in the address it leads to that school's pupil login.
 */
@Component({
  selector: 'qlv-home',
  imports: [
    CogwickComponent,
    DvIconComponent,
    NotLoadedLineComponent,
    RouterLink,
    SplashComponent,
    StoreVersionComponent,
    TranslatePipe,
  ],
  templateUrl: './home.component.html',
  styleUrl: './home.component.scss',
})
export class HomeComponent {
  protected readonly store = inject(AppStore);
  private readonly router = inject(Router);
  private readonly bootRouter = inject(BootRouterService);
  private readonly mobile = inject(MobileService);
  private readonly time = inject(TimeService);
  private readonly translate = inject(TranslateService);
  private readonly message = injectMessages();

  /**
   * Goes by the app's id, whereas CogwickHostGuard, which sends visitors to the home page, goes by
   * build.service. Both have to name the same product for such a visitor to find the login page
   * here.
   */
  protected readonly isCogwick = this.store.appInfo.id === 'cogwick';
  protected readonly logo = computed(() => `assets/logo/${this.store.appInfo.logo.main}`);
  /**
   * Needs both: the app with this id, and a build in which payment isn't disabled.
   */
  protected readonly canRegister = computed(
    () => this.store.appInfo.id === 'qlvo' && !this.store.appInfo.build.paymentDisabled,
  );

  protected readonly hasAllTexts = inject(TranslationFileLoader).english;

  constructor() {
    // Leaves before the subscription, so in the sibling product's build this page neither
    // redirects nor warns.
    if (this.isCogwick) return;
    // Read here and not in the callback below, because inject() works only while the component is
    // being constructed. The id is null when the address has none.
    const orgId = inject(ActivatedRoute).snapshot.paramMap.get('orgid');
    // Until the app is ready, isLoggedIn can't be relied on for this choice. The first true value
    // decides, and take(1) keeps later ones from redirecting again. If the page is left before
    // that, takeUntilDestroyed ends the wait and nobody is sent anywhere.
    this.store.appReady$.pipe(filter(Boolean), take(1), takeUntilDestroyed()).subscribe(() => {
      // The order matters: a signed-in user is led on even if the address names an organisation.
      // For a visitor with such an address, replaceUrl puts the pupil login in place of this page
      // in the history; otherwise the Back button would return here and be redirected again.
      if (this.store.isLoggedIn) void this.bootRouter.routeAfterAuth();
      else if (orgId) void this.router.navigate([routePaths.auth.schoolStudent, orgId], { replaceUrl: true });
      else void this.warnOldAndroid();
    });
  }

  private async warnOldAndroid(): Promise<void> {
    if (!this.mobile.isDeprecatedAndroidVersion()) return;
    // isBefore is strict, so at exactly WARN_FROM there is no warning yet, and from just after it
    // there is. Both times come from TimeService, so they are compared on the same basis.
    if (!this.time.serverNew(WARN_FROM).isBefore(this.time.serverNew())) return;
    (await this.message()).warn({
      title: this.translate.instant('HOME.deprecatedAndroidVersionWarningTitle'),
      message: this.translate.instant('HOME.deprecatedAndroidVersionWarningMessage'),
      messageClass: 'leading-7 lg:leading-10',
    });
  }
}
