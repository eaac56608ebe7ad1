import { computed, DestroyRef, effect, inject, Service, signal, type Signal } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { type RouterStateSnapshot, TitleStrategy } from '@angular/router';
import { translate } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';

/** Notes what the open page's route says: its `title` is the key of a text. The router needs this before any text. */
@Service()
export class RouteTitle extends TitleStrategy {
  readonly key = signal('');

  override updateTitle(snapshot: RouterStateSnapshot): void {
    this.key.set(this.buildTitle(snapshot) ?? '');
  }
}

/** Titles the window with the name of the open page. */
@Service()
export class PageTitle {
  private readonly title = inject(Title);
  private readonly product = inject(AppInfoService).config.name;
  /** The start page has no title of its own, and keeps that of the document. */
  private readonly start = this.title.getTitle();

  private readonly key = inject(RouteTitle).key;
  private readonly translated = translate(this.key);
  /** The names that open pages have given themselves, by the page. */
  private readonly names = signal<readonly Signal<string | null | undefined>[]>([]);

  /** What the open page is called, in the user's language; empty for the start page. */
  readonly page = computed(() => this.names().at(-1)?.() || (this.key() && String(this.translated())));

  constructor() {
    effect(() => this.title.setTitle(this.page() ? `${this.page()} – ${this.product}` : this.start));
  }

  use(name: Signal<string | null | undefined>): () => void {
    this.names.update((names) => [...names, name]);
    return () => this.names.update((names) => names.filter((other) => other !== name));
  }
}

/** For a page about one thing, such as a class: the window is titled with its name as soon as that is known. */
export function titlePage(name: () => string | null | undefined): void {
  inject(DestroyRef).onDestroy(inject(PageTitle).use(computed(name)));
}
