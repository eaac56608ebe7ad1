/*
 * Keeps the text being typed apart from the chosen country. `typed` covers the country's name in
 * the box until a choice, a blur or clearing drops it, while `searchQuery` feeds
 * CountrySearchService and so the result list. Enter and a name typed in full both end in
 * `choose`, which stores the country and emits it. The parent passes its selection back through
 * `selectedCountry`, from which the icon and the notices are derived.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { LanguageOption } from '#app/core/config/product-config';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LanguageService } from '#app/shell/i18n/language.service';
import type { SeatPurchaseCountry } from '#app/commerce/seats/purchase/seat-purchase-records';
import { CountrySearchService, normalizeSearchText } from './country-search.service';
import { DvIconWarnComponent } from './dv-icon-warn.component';
import { LanguageSuggestionBannerComponent } from './language-suggestion-banner.component';

/** A box that finds a country as people type. Its value is always a country of the list, never the typed text. */
@Component({
  selector: 'qlv-country-search-input',
  imports: [
    DvIconComponent,
    DvIconWarnComponent,
    LanguageSuggestionBannerComponent,
    MatIconButton,
    MatInputModule,
    TranslatePipe,
  ],
  templateUrl: './country-search-input.component.html',
  styleUrl: './country-search-input.component.scss',
})
export class CountrySearchInputComponent {
  private readonly search = inject(CountrySearchService);
  private readonly language = inject(LanguageService);
  private readonly translate = inject(TranslateService);
  private readonly languageChange = toSignal(this.translate.onLangChange);

  readonly countries = input.required<readonly SeatPurchaseCountry[]>();
  readonly selectedCountry = input<SeatPurchaseCountry>();

  readonly countrySelected = output<SeatPurchaseCountry>();
  readonly countryCleared = output<void>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  protected readonly hovered = signal(false);
  protected readonly dismissedLangCode = signal<string | undefined>(undefined);

  /**
   * Shows a choice at once, before the parent has passed it back; a new value of `selectedCountry`
   * replaces it.
   */
  protected readonly committedCountry = linkedSignal(() => this.selectedCountry());
  /** The text being typed; null while the box shows the chosen country. */
  private readonly typed = signal<string | null>(null);
  protected readonly inputValue = computed(() => this.typed() ?? this.displayName(this.committedCountry()));
  /**
   * Separate from `typed`, because focusing the box empties the query while the chosen name stays
   * visible.
   */
  protected readonly searchQuery = signal('');
  protected readonly results = computed(() =>
    this.search.search(this.searchQuery()).map((country) => ({ country, name: this.displayName(country) })),
  );
  private readonly opened = signal(false);
  /**
   * A list without results counts as closed, so Enter and Escape then keep their usual effect.
   */
  protected readonly isOpen = computed(() => this.opened() && this.results().length > 0);
  /** Index of the result that Enter takes. */
  protected readonly active = linkedSignal({ source: this.results, computation: () => 0 });

  protected readonly icon = computed(() => {
    const shown = this.inputValue();
    if (!shown) return null;
    const selected = this.selectedCountry();
    // Compares what is shown with the parent's selection. If that is called France, ` france `
    // counts as settled and `fra` does not. Blanks alone equal the empty name of no selection, but
    // the check for `purchaseAllowed` below still yields `close`.
    const isSettled = shown.trim().toLowerCase() === this.displayName(selected).toLowerCase();
    return isSettled && selected?.purchaseAllowed && !this.hovered() ? 'check' : 'close';
  });
  protected readonly unavailable = computed(() => {
    const selected = this.selectedCountry();
    return selected && !selected.purchaseAllowed ? { country: this.displayName(selected) } : null;
  });
  protected readonly announcement = computed(() => {
    const selected = this.selectedCountry();
    if (!selected) return null;
    return {
      key: selected.purchaseAllowed ? 'countrySelectedAnnouncement' : 'countryUnavailableAnnouncement',
      params: { country: this.displayName(selected), currency: selected.currency },
    };
  });

  constructor() {
    effect(() => {
      if (this.countries().length > 0) this.search.initialize(this.countries());
    });
    // Runs after rendering, when the options exist. It relies on the list element having one child
    // for each result, in the same order; a closed list has no element and is skipped.
    afterRenderEffect(() => {
      const option = this.list()?.nativeElement.children[this.active()];
      option?.scrollIntoView({ block: 'nearest' });
    });
  }

  private displayName(country?: SeatPurchaseCountry): string {
    // Read only for its dependency: `instant` is not reactive, so without this the names would
    // stay in the old language.
    this.languageChange();
    return country ? this.translate.instant(`country.${country.name}`) : '';
  }

  protected onFocus(): void {
    this.searchQuery.set('');
    this.opened.set(true);
    // Selected text is replaced by the first key typed.
    this.field().nativeElement.select();
  }

  protected onType(text: string): void {
    this.typed.set(text);
    this.searchQuery.set(text);
    this.opened.set(true);
  }

  protected onKey(event: KeyboardEvent): void {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    const count = this.results().length;
    // Wraps round at both ends. With 5 results, ArrowUp from 0 gives (0 - 1 + 5) % 5 = 4, and
    // ArrowDown from 4 gives 0. Adding `count` avoids a negative remainder.
    if (step && this.isOpen()) this.active.update((place) => (place + step + count) % count);
    else if (step) this.opened.set(true);
    else if (event.key === 'Enter' && this.isOpen()) this.onSelect(this.results()[this.active()].country);
    else if (event.key === 'Escape' && this.isOpen()) this.opened.set(false);
    else return;
    // Reached only by keys that were used here; the others returned above and keep their normal
    // effect.
    event.preventDefault();
  }

  protected onSelect(country: SeatPurchaseCountry): void {
    // Dropped before the blur, so that `onBlur` finds no typed text and does not emit the choice a
    // second time.
    this.typed.set(null);
    this.choose(country);
    this.field().nativeElement.blur();
  }

  private choose(country: SeatPurchaseCountry): void {
    this.committedCountry.set(country);
    this.countrySelected.emit(country);
  }

  /** A name that was typed in full is a choice, too. */
  protected onBlur(): void {
    const typed = normalizeSearchText(this.typed() ?? '');
    // Has to look before the query is emptied below, since the results depend on it. A partial
    // name matches nothing, and the box returns to the committed country.
    const named = typed && this.results().find(({ name }) => normalizeSearchText(name) === typed);
    if (named) this.choose(named.country);
    this.typed.set(null);
    this.searchQuery.set('');
    this.opened.set(false);
  }

  protected clear(): void {
    // Empties the box without waiting for the parent to withdraw its selection.
    this.committedCountry.set(undefined);
    this.typed.set(null);
    this.searchQuery.set('');
    this.countryCleared.emit();
    this.field().nativeElement.focus();
  }

  protected switchLanguage(language: LanguageOption): void {
    // Noted before the switch and kept even if that fails. The failure is swallowed, since nobody
    // awaits the promise.
    this.dismissedLangCode.set(language.code);
    void this.language.set(language, true, false, 'seatPurchaseCountryStep').catch(() => undefined);
  }
}
