/*
 * Keeps the account menu of the signed-in user: whether it is open, which entries it has and how
 * it is left. The entries are computed from the store and the registered routes, so they follow
 * role and connection without being rebuilt by hand. Opening moves the focus into the panel and
 * closing returns it to the trigger, also when a navigation starts. Both ways of signing out first
 * ask whether unsaved changes may be given up, and stop if not.
 */
import { CdkConnectedOverlay, CdkOverlayOrigin, type ConnectedPosition } from '@angular/cdk/overlay';
import { Component, computed, inject, input, signal, viewChild, type ElementRef } from '@angular/core';
import { MatRipple } from '@angular/material/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationStart, Router, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom, map } from 'rxjs';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { UnsavedChanges } from '#app/kit/state/unsaved-changes';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';
import { FocusTrapEscapeDirective } from '#app/kit/focus/focus-trap-escape.directive';
import { isRegistered } from '#app/core/state/is-registered';
import { LogClickDirective } from './log-click.directive';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { kebabifyLabel } from '#app/shell/nav/tab-slugs';

interface AccountEntry {
  text: string;
  /** Translation key of the tab's title on the account page. */
  tab: string;
  icon?: string;
  symbol?: string;
  /** Name in the log for a click on this entry. */
  log?: string;
}

/** Who is signed in, and what is theirs: figures, account pages and the way out. */
@Component({
  selector: 'qlv-user-widget',
  imports: [
    AvatarComponent,
    CdkConnectedOverlay,
    CdkOverlayOrigin,
    CoinsPipe,
    DvIconComponent,
    FocusTrapEscapeDirective,
    LogClickDirective,
    MatRipple,
    RouterLink,
    TranslatePipe,
    VorlspeedPipe,
    VorlstatusPipe,
  ],
  templateUrl: './user-widget.component.html',
  styleUrl: './user-widget.component.scss',
})
export class UserWidgetComponent {
  /** Shows only the picture, for a narrow bar. */
  readonly isCompact = input(false);

  protected readonly store = inject(AppStore);
  protected readonly openMenu = signal(false);
  private readonly auth = inject(AuthService);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly logApi = inject(LogApi);
  private readonly theme = inject(ThemeService);
  private readonly router = inject(Router);
  private readonly translate = inject(TranslateService);
  private readonly unsaved = inject(UnsavedChanges);
  private readonly panel = viewChild<ElementRef<HTMLElement>>('panel');
  /**
   * A required query throws when read before its element exists. The check at the start of
   * `menuClose` prevents that for navigations that start before the menu was ever opened.
   */
  private readonly trigger = viewChild.required<ElementRef<HTMLElement>>('trigger');

  /**
   * Has no value until the language changes for the first time after the widget was created.
   */
  protected readonly locale = toSignal(this.translate.onLangChange.pipe(map((event) => event.lang)));
  /**
   * Tried in this order: below the trigger with the right edges aligned in left-to-right text, and
   * above it when there is no room below.
   */
  protected readonly positions = [
    { originX: 'end', originY: 'bottom', overlayX: 'end', overlayY: 'top' },
    { originX: 'end', originY: 'top', overlayX: 'end', overlayY: 'bottom' },
  ] satisfies ConnectedPosition[];
  /**
   * An admin theme override drops the extra class even while the accessible theme is on.
   */
  protected readonly themeClass = computed(() => {
    const { a11yTheme, adminThemeOverride } = this.store;
    return a11yTheme && !adminThemeOverride ? `a11y-theme ${this.theme.getAdminTheme()}` : this.theme.getAdminTheme();
  });
  protected readonly accountPage = computed(() => `${rolePrefix(this.store)}/account/details`);

  /**
   * A limit counts even while it is suspended, and a curfew is enough by itself. As long as no
   * stats are there, the curfew alone decides.
   */
  protected readonly wellbeingConfigured = computed(() => {
    if (!this.store.isStudent) return false;
    const limit = this.dailyPlay.stats()?.limit;
    return !!limit?.active || !!limit?.suspended || normaliseCurfew(this.store.org?.curfew) !== null;
  });

  protected readonly entries = computed<AccountEntry[]>(() => {
    const { store } = this;
    // Every entry leads to the account page, so without that route the list is empty.
    if (!isRegistered(this.router, this.accountPage())) return [];
    // A Merrowin pupil gets charts while a Merrowin teacher does not; family and tutor accounts
    // never do.
    const hasCharts = !store.isFamily && !store.isTutor && (!store.isMerrowin || store.isStudent);
    // Each condition leaves either its entry or false in the list. Offline, only the first entry
    // remains.
    const all: (AccountEntry | false)[] = [
      { text: 'userPage.myAccount', tab: 'userPage.myAccount', icon: 'details' },
      !store.offline && {
        text: 'userPage.myStatsFix',
        tab: 'userPage.myStats',
        icon: 'bar-chart',
        log: 'User stats clicked',
      },
      !store.offline && hasCharts && { text: 'COMMON.charts', tab: 'COMMON.charts', icon: 'presentation' },
      !store.offline && {
        text: 'userPage.settingsTitle',
        tab: 'userPage.settingsTitle',
        icon: 'cog',
      },
      !store.offline &&
        this.wellbeingConfigured() && {
          text: 'studentWellbeing.menuItem',
          tab: 'studentWellbeing.page.tabTitle',
          symbol: 'digital_wellbeing',
        },
      !store.offline &&
        store.isStudent &&
        !store.isManager &&
        !store.isMerrowin && {
          text: 'MENU.resources.downloads',
          tab: 'MENU.resources.downloads',
          icon: 'download_grey',
        },
    ];
    return all.filter((entry) => entry !== false);
  });

  constructor() {
    // The browser's "Back" leads to another page, over which the menu would stay open.
    const leaving = this.router.events.pipe(filter((event) => event instanceof NavigationStart));
    // Without an argument, `takeUntilDestroyed` works only in an injection context, which is why
    // this stands in the constructor.
    leaving.pipe(takeUntilDestroyed()).subscribe(() => this.menuClose());
  }

  /**
   * Built from the translated title, so the value changes with the language. It uses `tab` rather
   * than `text`, as the two can differ: the stats entry shows `userPage.myStatsFix` but is
   * addressed by `userPage.myStats`.
   */
  protected tabOf(entry: AccountEntry): { t: string } {
    return { t: kebabifyLabel(this.translate.instant(entry.tab)) };
  }

  protected menuOpen(): void {
    this.openMenu.set(true);
    // Not awaited, so the menu opens at once with the figures already at hand.
    if (this.store.isStudent) void this.dailyPlay.refresh();
    // The focus goes to the menu itself: screen readers then say what it is, and no entry is chosen by accident.
    setTimeout(() => this.panel()?.nativeElement.focus());
  }

  /**
   * An arrow function in a field keeps its `this` when it is handed on as a callback.
   */
  protected readonly menuClose = (): void => {
    // Each navigation calls this too. Without the check, every change of page would pull the focus
    // to the trigger.
    if (!this.openMenu()) return;
    this.openMenu.set(false);
    this.trigger().nativeElement.focus();
  };

  /**
   * If the user decides to stay, nothing happens and the menu remains open.
   */
  protected async logout(): Promise<void> {
    if (await this.unsaved.mayGo()) await this.auth.logout(20, 'manual_logout_uw');
  }

  /**
   * Signs out and goes on to the family page. The question about unsaved changes comes before
   * anything else, so a refusal leaves menu and session untouched.
   */
  protected readonly switchFamilyUser = action(async () => {
    if (!(await this.unsaved.mayGo())) return;
    this.menuClose();
    // Only a switch away from an adult is logged. The ids are read before the sign-out, while the
    // store still names the user.
    if (!this.store.isStudent) {
      const data = JSON.stringify({ userId: this.store.user?.id, orgId: this.store.org?.id });
      // Runs alongside the sign-out and swallows its own failure, so the log can neither delay nor
      // stop the switch. The default value covers an answer that completes empty, which would
      // otherwise reject.
      void firstValueFrom(this.logApi.record('familySwitch', 'toolbarWidget', data), { defaultValue: null }).catch(
        () => undefined,
      );
    }
    // Awaited so that the family page opens only once the sign-out is through; if it rejects, the
    // navigation is skipped.
    await this.auth.logout(100, 'switch_family');
    await this.router.navigateByUrl('/family');
  });
}
