/*
 * Plays changes of language from `LanguageService` through the translate service and the loader,
 * with the network and the device's storage replaced. A test starts a change without awaiting it,
 * answers the requests that it has made, and awaits it afterwards, since a change that needs
 * documents can't end before they arrive. What counts is then read from the store, the shown texts
 * and the page's root element.
 */
import { Directionality } from '@angular/cdk/bidi';
import { Location } from '@angular/common';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { LanguageService } from './language.service';
import { provideTranslations } from './provide-translations';
import { TranslationFileLoader } from './translation-file.loader';
import { afterTexts } from './whole-texts.guard';

@Component({ template: '' })
class Page {}

const english = { COMMON: { loading: 'Loading', minutes: '{count, plural, one{# minute} other{# minutes}}' } };
const french = { COMMON: { loading: 'Chargement' } };

describe('translations', () => {
  let http: HttpTestingController;
  let language: LanguageService;
  let translate: TranslateService;
  let store: AppStore;
  let stored: Record<string, unknown>;

  // `expectOne` fails unless exactly one such request is open, so an answer also shows that the
  // document was not asked for twice. A null body plays a broken connection.
  const answer = (name: string, body: object | null) => {
    const request = http.expectOne((sent) => sent.url.endsWith(`/i18n/${name}.json`));
    if (body) request.flush(body);
    else request.error(new ProgressEvent('error'));
  };
  // The timer fires after the pending promise steps, so requests made behind them are open by
  // then.
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => {
    vi.spyOn(console, 'warn').mockReturnValue();
    stored = {};
    // `getItem` looks at `stored` when it is called, so a test may fill it late. `setItem` keeps
    // nothing: copies made by the loader don't turn up in later reads.
    const storage = { getItem: async (key: string) => stored[key] ?? null, setItem: async () => undefined };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslations(),
        { provide: StorageService, useValue: storage },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    translate = TestBed.inject(TranslateService);
    // Comes before `LanguageService` is created, because its constructor subscribes to the login
    // state and may call `init`, which reads this tag.
    vi.spyOn(translate, 'getBrowserCultureLang').mockReturnValue('en-US');
    language = TestBed.inject(LanguageService);
    store = TestBed.inject(AppStore);
  });

  it('starts in British English for an American browser, and in the language chosen before', async () => {
    await language.init();
    const whole = TestBed.inject(TranslationFileLoader).whole();
    answer('en', english);
    await whole;
    expect(store.languageSettings.code).toBe('en-GB');
    expect(translate.instant('COMMON.loading')).toBe('Loading');

    stored['lang'] = { code: 'fr-FR' };
    const next = language.init();
    // `init` reads the storage before it asks for the document, so the request is not open at
    // once. English needs no second answer: the loader still holds it.
    await settle();
    answer('fr-FR', french);
    await next;
    expect(translate.instant('COMMON.loading')).toBe('Chargement');
    expect(document.documentElement.lang).toBe('fr-FR');
  });

  it('has the start page ready without all texts, and the next page only with them', async () => {
    await language.init();
    expect(translate.instant('COMMON.login')).toBe('Log In');
    TestBed.inject(Router).resetConfig(afterTexts([{ path: 'help', component: Page }]));
    let opened = false;
    const opening = TestBed.inject(Router)
      .navigateByUrl('/help')
      .then(() => (opened = true));
    // Gives the navigation time to finish, so that false below means it is held back.
    await settle();
    expect(opened).toBe(false);
    answer('en', english);
    await opening;
    expect(translate.instant('COMMON.minutes', { count: 21 })).toBe('21 minutes');
  });

  it('shows English, in English plurals, where a translation has a gap', async () => {
    // `set` sends its requests before its first await, so they can be answered without `settle`.
    const change = language.set(language.findLanguage('uk-UA'), false);
    answer('uk-UA', {});
    answer('en', english);
    await change;
    // Ukrainian rules count 21 as `one` and would give "21 minute"; by the English ones it is
    // `other`.
    expect(translate.instant('COMMON.minutes', { count: 21 })).toBe('21 minutes');
    expect(translate.instant('COMMON.nothing')).toBe('COMMON.nothing');
  });

  it("knows the build's own texts where the phone app has fetched an older document", async () => {
    // On the start page the change would end with the few first texts; another address makes it
    // wait for the documents.
    vi.spyOn(TestBed.inject(Location), 'path').mockReturnValue('/school/student/game');
    const appInfo = TestBed.inject(AppInfoService);
    appInfo.appType = 'mobileApp';
    appInfo.config = { ...appInfo.config, i18n: { ...appInfo.config.i18n, src: 'https://texts.example/old-i18n/' } };
    const change = language.set(language.findLanguage('en-GB'), false);
    answer('en', english);
    // This folder's name ends in i18n too, but `answer` wants a slash right before that, so it
    // does not take this request.
    http.expectOne('https://texts.example/old-i18n/en.json').flush({ COMMON: { loading: 'Wait' } });
    await change;
    expect(translate.instant('COMMON.loading')).toBe('Wait');
    expect(translate.instant('COMMON.minutes', { count: 2 })).toBe('2 minutes');
  });

  it('takes the copy on the device when the document can not be fetched', async () => {
    stored['fr-FR'] = french;
    const change = language.set(language.findLanguage('fr'), false);
    answer('en', english);
    answer('fr-FR', null);
    await change;
    expect(translate.instant('COMMON.loading')).toBe('Chargement');
  });

  it('changes nothing when a language is nowhere to be had, and gets it at the next try', async () => {
    const before = store.languageSettings;
    const change = language.set(language.findLanguage('ar-SA'), false);
    answer('en', english);
    answer('ar-SA', null);
    // After the first failure the loader looks in the storage, finds nothing and asks again, at
    // the fallback address.
    await settle();
    answer('ar-SA', null);
    await expect(change).rejects.toBeTruthy();
    expect(store.languageSettings).toBe(before);

    const again = language.set(language.findLanguage('ar-SA'), false);
    // The loader dropped the failed document from its map and so fetches it anew; English is still
    // held.
    answer('ar-SA', {});
    await again;
    expect(document.documentElement.dir).toBe('rtl');
  });

  it('ends with the latest choice, whichever document comes last, and dates and dialogs follow it', async () => {
    const [older, latest] = ['fr-FR', 'ar-SA'].map((code) => language.set(language.findLanguage(code), false));
    answer('en', english);
    answer('ar-SA', {});
    await latest;
    // French arrives last, but `set` sees that another language is wanted by now and ends without
    // applying it.
    answer('fr-FR', french);
    await older;
    expect(document.documentElement.lang).toBe('ar-SA');
    expect(DateFactory.locale).toBe('ar-ma');
    expect(TestBed.inject(Directionality).value).toBe('rtl');
  });

  it('names the language that the user has chosen since the sign-in', async () => {
    const [before, chosen] = ['fr-FR', 'es-ES'].map((code) => language.findLanguage(code));
    store.user = { id: 1, settings: { languageSettings: before } } as AppStore['user'];
    // The choice goes into `store.settings`, which `getLocaleTag` reads first.
    await language.saveSettings(chosen);
    expect(language.getLocaleTag()).toBe('es-ES');
  });

  it.each([
    [undefined, undefined, 'en-GB'],
    ['United States', undefined, 'en-US'],
    ['United States', 'es-ES', 'es-ES'],
  ])('speaks to a user in %s who chose %s in %s', async (country, chosen, code) => {
    store.org = { country } as AppStore['org'];
    // Undefined in the first two rows, which leaves the country to decide.
    const choice = TestBed.inject(AppInfoService).config.i18n.langs.find((option) => option.code === chosen);
    store.settings = { ...store.settings, languageSettings: choice };
    const applied = language.useUserSettingLanguage('en-GB');
    await settle();
    // `match`, unlike `expectOne`, takes any number of requests, even none, so it serves every
    // row.
    http.match(() => true).forEach((request) => request.flush({}));
    await applied;
    expect(store.languageSettings.code).toBe(code);
  });
});
