import { Location } from '@angular/common';
import { inject, Injector, Service } from '@angular/core';
import { injectMessages } from '#app/core/display/notices.service';
import { injectAsync } from '#app/core/platform/inject-async';
import type { StartupHost } from '#app/core/platform/start/startup-host';
import type { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { isStartPage } from '#app/shell/i18n/first-texts';
import { TranslationFileLoader } from '#app/shell/i18n/translation-file.loader';
import { BootRouterService } from '#app/shell/nav/boot-router.service';
import { FocusResetService } from '#app/shell/nav/focus-reset.service';

/** Does for the session and the start-up in `core` what only the shell can do. */
@Service()
export class ShellHost implements SessionHost, StartupHost {
  private readonly injector = inject(Injector);
  private readonly language = inject(LanguageService);
  private readonly bootRouter = inject(BootRouterService);
  private readonly focusReset = inject(FocusResetService);
  private readonly store = inject(AppStore);
  private readonly texts = inject(TranslationFileLoader);
  private readonly location = inject(Location);
  private readonly helpChat = injectAsync(() =>
    import('#app/shell/chrome/intercom.service').then((module) => module.IntercomService),
  );
  private readonly messages = injectMessages();
  private readonly nav = injectAsync(() => import('#app/shell/nav/nav.service').then((module) => module.NavService));
  private readonly notification = injectAsync(() =>
    import('#app/school/prompts/notification.service').then((module) => module.NotificationService),
  );
  private readonly family = injectAsync(() =>
    import('#app/family/data/family.service').then((module) => module.FamilyService),
  );
  private readonly hub = injectAsync(() =>
    import('#app/play/hub/data/play2.service').then((module) => module.Play2Service),
  );

  routeAfterAuth(target?: string | null, familySidebar?: boolean): Promise<void> {
    return this.bootRouter.routeAfterAuth(target, familySidebar);
  }

  /** Sets the user's language once all texts are there: what comes next needs more than the start page's few. */
  async useUserSettingLanguage(source?: string): Promise<unknown> {
    await this.texts.whole();
    return this.language.useUserSettingLanguage(undefined, source);
  }

  async learnFamily(): Promise<void> {
    await (await this.family()).initUsers(Number(this.store.org?.id));
  }

  /** Asks ahead for the hub's data, unless the user has opened another page. */
  preparePlay(): void {
    const address = this.location.path();
    if (!isStartPage(address) && !/\/(auth|game\/home)\b/.test(address)) return;
    this.hub()
      .then((hub) => hub.askAhead())
      .catch((reason) => console.warn('The hub asks for itself', reason));
  }

  /** Starts the chat where the page has its script, as only production deployments do. */
  async bootHelpChat(userId: number): Promise<void> {
    if (window.Intercom) await (await this.helpChat()).boot(userId);
  }

  shutDownHelpChat(): void {
    if (window.Intercom) void this.helpChat().then((chat) => chat.shutdown());
  }

  /** Closes all dialogs. Without an open one it spares the code for them. */
  closeDialogs(): void {
    if (!document.querySelector('mat-dialog-container')) return;
    this.messages()
      .then((messages) => messages.closeDialogs())
      .catch((reason) => console.warn('A dialog outlasts the session', reason));
  }

  askForTimezone(): void {
    this.notification()
      .then((notification) => notification.askForTimezone())
      .catch((reason) => console.warn('Not asked for the time zone', reason));
  }

  /** Only managers are reminded, so only they load the code for it. */
  remindOfTerms(): void {
    if (!this.store.isManager) return;
    this.notification()
      .then((notification) => notification.init())
      .catch((reason) => console.warn('Not reminded of the terms', reason));
  }

  initLanguage(): Promise<void> {
    return this.language.init();
  }

  initFocusReset(): void {
    this.focusReset.init();
  }

  /** Making the service registers the icons. */
  registerIcons(): void {
    this.injector.get(IconService);
  }

  /** Passes a navigation on to the menus, which only staff have: the code for them comes with the teacher's pages. */
  processRoute(nextUrl: string, currentUrl: string): void {
    if (!this.store.manageNav.length) return;
    this.nav()
      .then((nav) => nav.processRoute(nextUrl, currentUrl))
      .catch((reason) => console.warn('The menus stay as they are', reason));
  }
}
