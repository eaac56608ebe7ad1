import { Directionality } from '@angular/cdk/bidi';
import { DOCUMENT, inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { LanguageOption } from '#app/core/config/product-config';
import { DateFactory } from '#app/core/display/date-factory';
import { userOfToken } from '#app/core/net/clients/jwt-claims';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { AppStore } from '#app/core/state/app.store';
import { isUsCountry } from '#app/core/state/codes';
import { USER_LANGUAGE_KEY, VISITOR_LANGUAGE_KEY } from '#app/core/storage/clear-device';
import { StorageService } from '#app/core/storage/storage.service';

declare global {
  interface Window {
    /** Code of the language in force, for scripts outside the application. */
    QLVO_LANGUAGE?: string;
  }
}

const paymentFormLocales =
  'ar bg cs da de el en en-GB es es-419 et fi fr fr-CA he hu id it ja lt lv ms mt nb nl pl pt-BR pt ro ru sk sl sv tr th zh zh-HK zh-TW'.split(
    ' ',
  );

/** Decides which language is in force, and applies it everywhere at once. */
@Service()
export class LanguageService {
  readonly languageStoreKey = VISITOR_LANGUAGE_KEY;

  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly storage = inject(StorageService);
  private readonly jwt = inject(JwtService);
  private readonly translate = inject(TranslateService);
  private readonly document = inject(DOCUMENT);
  private readonly directionality = inject(Directionality);
  private readonly userApi = injectAsync(() =>
    import('#app/core/net/endpoints/account/user.api').then((module) => module.UserApi),
  );
  private readonly larger = signal(false);
  /** The language that was asked for last. */
  private wanted?: LanguageOption;

  /** Whether texts are to be larger, by the class "lang-fsadd-10": the language's script is a small one. */
  readonly increaseSize = this.larger.asReadonly();

  constructor() {
    this.store.isLoggedIn$.subscribe((isLoggedIn) => {
      if (!isLoggedIn) void this.init().catch((error) => console.warn('Language could not be set:', error));
    });
  }

  /** Sets the language chosen on this device before, else the browser's. */
  async init(): Promise<void> {
    const tag = this.translate.getBrowserCultureLang();
    // American English comes with an organisation in the United States or by choice, not with a browser.
    const browser = this.findLanguage(tag === 'en-US' ? 'en-GB' : tag);
    this.translate.setFallbackLang(browser.code === 'en-GB' ? 'en' : browser.code);
    const start = (await this.getCachedLanguage()) ?? browser;
    await this.useUserSettingLanguage(start.code, 'languageServiceInit');
  }

  findLanguage(code: string | null | undefined): LanguageOption {
    const { langs, default: english } = this.appInfo.config.i18n;
    return langs.find((language) => language.code === code || language.locale === code) ?? english;
  }

  /** The language of the session that this device holds, else the one that a visitor has chosen. */
  async getCachedLanguage(): Promise<LanguageOption | undefined> {
    const read = (key: string) => this.storage.getItem<LanguageOption & { userId?: number }>(key).catch(() => null);
    const own = await read(USER_LANGUAGE_KEY);
    const isHere = !!own && own.userId === userOfToken(await this.jwt.getJwt().catch(() => null));
    const cached = isHere ? own : await read(this.languageStoreKey);
    return cached ? this.findLanguage(cached.code) : undefined;
  }

  /** Keeps the language on this device: that of a user for the user's own sessions, a visitor's for everybody. */
  cacheLanguage(language: LanguageOption): void {
    const { user } = this.store;
    const kept = user
      ? this.storage.setItem(USER_LANGUAGE_KEY, { ...language, userId: Number(user.id) })
      : this.storage.setItem(this.languageStoreKey, language);
    void kept.catch(() => undefined);
  }

  /**
   * @param save also keeps the language as the user's own choice; without it, `cache` keeps it on this device only
   * @param label names the caller in the saved settings of a few organisations
   */
  async set(language: LanguageOption, save = true, cache = false, label = 'set'): Promise<void> {
    this.wanted = language;
    await firstValueFrom(this.translate.use(language.code));
    // Somebody may have chosen another language while the texts or the dates of this one were loading.
    if (this.wanted !== language) return;
    // Dates know only one kind of Arabic.
    await DateFactory.setLocale(language.code === 'ar-SA' ? 'ar-MA' : language.code);
    if (this.wanted !== language) return;
    this.setupLanguage(language);
    this.store.languageSettings = language;
    const root = this.document.documentElement;
    root.lang = language.code;
    root.dir = language.direction;
    // Dialogs, menus and sliders read the page's direction only once.
    this.directionality.valueSignal.set(language.direction);
    this.directionality.change.emit(language.direction);
    if (save) this.save(language, label);
    else if (cache) this.cacheLanguage(language);
  }

  save(language: LanguageOption, label = 'languageServiceSave'): void {
    if (this.store.user) void this.saveSettings(language, label).catch(() => undefined);
    this.cacheLanguage(language);
  }

  /**
   * Keeps the language with the account. If the service refuses, it says so, and the language still holds on this
   * device.
   */
  async saveSettings(language: LanguageOption, label = 'languageServiceSaveSettings'): Promise<void> {
    this.store.settings = { ...this.store.settings, languageSettings: language };
    if (!this.store.isLoggedIn) return;
    const names = environment.languageSourceOrgIds.includes(Number(this.store.org?.id));
    const userApi = await this.userApi();
    await userApi.saveSettings(
      { languageSettings: language, ...(names && { languageSource: label }) },
      'language.notSaved',
      null,
      true,
    );
  }

  /** Sets the signed-in user's own language, else the one with this code. */
  async useUserSettingLanguage(code?: string, label = 'useUserSettingLanguage'): Promise<string | undefined> {
    let userCode = this.getUserCode(code);
    const hasChosen = !!this.store.settings.languageSettings?.code;
    if (!hasChosen && isUsCountry(this.store.org?.country)) userCode = 'en-US';
    window.QLVO_LANGUAGE = userCode ?? code;
    if (!userCode) return code;
    const language = this.findLanguage(userCode);
    await this.set(language, false, language.code !== code, label);
    return userCode;
  }

  setupLanguage(language: LanguageOption): void {
    this.larger.set(language.size === 'small' && !this.store.settings.hugeFont);
  }

  getUserCode(code?: string): string | undefined {
    const { forceEnglishHost } = environment;
    if (forceEnglishHost && location.href.includes(forceEnglishHost)) return 'en';
    return this.store.settings.languageSettings?.code ?? code;
  }

  currentLocale(): string {
    return this.translate.getCurrentLang() ?? this.appInfo.config.i18n.default.code;
  }

  getLocaleTag(): string {
    return this.store.settings.languageSettings?.code ?? this.store.languageSettings.code;
  }

  getStripeLocale(): string {
    const { locale } = this.store.languageSettings;
    return paymentFormLocales.includes(locale) ? locale : 'auto';
  }

  // No screen asks for what follows yet

  getSelectedLanguage(): string {
    const code = this.getLocaleTag();
    return code === 'en-GB' ? 'en' : code;
  }
}
