import { Location } from '@angular/common';
import { HttpClient } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { type TranslateLoader, type TranslationObject } from '@ngx-translate/core';
import {
  catchError,
  concat,
  defer,
  first,
  firstValueFrom,
  forkJoin,
  from,
  map,
  of,
  shareReplay,
  startWith,
  switchMap,
  tap,
  type Observable,
} from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { whenIdle } from '#app/core/display/frames';
import { withTimeout } from '#app/core/platform/with-timeout';
import { StorageService } from '#app/core/storage/storage.service';
import { firstTexts, isStartPage } from './first-texts';
import { loadCompiler } from './icu-parser';

declare global {
  interface Window {
    /** Facts that the page hands to the client it loads. */
    startPage?: { englishTexts?: string };
  }
}

/** Milliseconds to wait for the texts: a page without them is better than none. */
const PATIENCE_MS = 8000;

/** Languages whose documents come from `scalerBundleUrl`, the other source; none at present. */
const scalerBundleNames: readonly string[] = [];

/** Fetches a language's document, and keeps a copy on the device for the day when it can't be fetched. */
@Service()
export class TranslationFileLoader implements TranslateLoader {
  private readonly http = inject(HttpClient);
  private readonly storage = inject(StorageService);
  private readonly appInfo = inject(AppInfoService);
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  private readonly documents = new Map<string, Observable<TranslationObject>>();
  private readonly englishTexts = signal<TranslationObject | null>(null);

  /** The English text of every key; none until it has been asked for and has arrived. */
  readonly english = this.englishTexts.asReadonly();

  getTranslation(language: string): Observable<TranslationObject> {
    const name = documentName(language);
    // What a document lacks shows in English, so the English texts must be there before the language is in force.
    const english = this.builtIn().pipe(catchError(() => of(null)));
    const texts = forkJoin([this.document(name), english]).pipe(map(([document]) => document));
    return name === 'en' && this.isOnStartPage() ? concat(of(firstTexts), this.afterFirstPage(texts)) : texts;
  }

  loadEnglish(): void {
    this.builtIn().subscribe({ error: () => undefined });
  }

  translationFileUrl(name: string): string {
    if (scalerBundleNames.includes(name)) return `${environment.scalerBundleUrl}/${name}.json`;
    return this.appInfo.appType === 'mobileApp' ? `${this.appInfo.config.i18n.src}${name}.json` : this.localUrl(name);
  }

  /** Resolves once the English texts are there, or can't be had in time. */
  whole(): Promise<unknown> {
    return withTimeout(firstValueFrom(this.builtIn()), 'texts', PATIENCE_MS).catch(() => undefined);
  }

  /** The start page needs few texts, and doesn't wait for the others; that of the sibling product needs more. */
  private isOnStartPage(): boolean {
    return !this.english() && this.appInfo.config.id !== 'cogwick' && isStartPage(this.location.path());
  }

  /** The English texts of this build. Those that the phone app fetches may be older, and lack keys. */
  private builtIn(): Observable<TranslationObject> {
    const url = this.localUrl('en');
    const fetch = () =>
      this.translationFileUrl('en') === url ? this.document('en') : this.http.get<TranslationObject>(url);
    return this.once(url, () => fetch().pipe(tap((texts) => this.englishTexts.set(texts))));
  }

  /** Waits until the first page is drawn: reading all texts takes the processor as long as drawing it. */
  private afterFirstPage<T>(work: Observable<T>): Observable<T> {
    return this.router.events.pipe(
      startWith(null),
      first(() => this.router.navigated),
      switchMap(() => whenIdle()),
      switchMap(() => work),
    );
  }

  private document(name: string): Observable<TranslationObject> {
    return this.once(name, () => this.fetch(name));
  }

  private once(key: string, fetch: () => Observable<TranslationObject>): Observable<TranslationObject> {
    let texts = this.documents.get(key);
    if (!texts) {
      texts = forkJoin([fetch(), defer(loadCompiler)]).pipe(
        map(([document]) => document),
        tap({ error: () => this.documents.delete(key) }),
        shareReplay(1),
      );
      this.documents.set(key, texts);
    }
    return texts;
  }

  private localUrl(name: string): string {
    const ofThisBuild = name === 'en' && window.startPage?.englishTexts;
    return ofThisBuild || `${this.appInfo.config.i18n.fallbackSrc}${name}.json`;
  }

  private fetch(name: string): Observable<TranslationObject> {
    const fallbackUrl = this.localUrl(name);
    return this.http.get<TranslationObject>(this.translationFileUrl(name)).pipe(
      // The copy is kept later, so that the first page doesn't wait for it.
      tap(
        (texts) =>
          void whenIdle()
            .then(() => this.storage.setItem(name, texts))
            .catch(() => undefined),
      ),
      catchError(() => {
        console.warn(
          'Language files appear to be blocked. Please ask your network administrator to unblock this site. ' +
            `Falling back to basic language mode: ${fallbackUrl}`,
        );
        const stored = from(this.storage.getItem<TranslationObject>(name).catch(() => null));
        return stored.pipe(switchMap((texts) => (texts ? of(texts) : this.http.get<TranslationObject>(fallbackUrl))));
      }),
    );
  }
}

/** Name of a language's document. While developing, every kind of English reads the one that is being written. */
function documentName(language: string): string {
  if (language === 'en-GB' || (!environment.production && language.includes('en'))) return 'en';
  return language;
}
