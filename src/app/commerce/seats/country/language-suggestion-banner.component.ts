/*
 * Shows an offer to switch to the suggested language, and nothing while there is no such offer.
 * One computed signal decides this from the two codes passed in, the current locale and the
 * configured languages, and the template draws whatever it yields. The component changes no
 * language and remembers no refusal: both buttons only emit, and the parent has to act on it.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { LanguageOption } from '#app/core/config/product-config';
import { capitalised } from '#app/core/display/capitalised';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LanguageService } from '#app/shell/i18n/language.service';

/** The offer in each language, by the language's code: its readers may not understand the language of the page. */
const nativePrompts: Readonly<Record<string, string>> = {
  'es-ES': '¿Te gustaría cambiar a español?',
  'fr-FR': 'Souhaitez-vous passer au français ?',
  'de-DE': 'Möchten Sie zu Deutsch wechseln?',
  'pt-PT': 'Gostaria de mudar para português?',
  'pl-PL': 'Czy chcesz przełączyć na polski?',
  'ro-RO': 'Doriți să treceți la română?',
  'sv-SE': 'Vill du byta till svenska?',
  'uk-UA': 'Бажаєте перейти на українську?',
  'nl-NL': 'Wil je overschakelen naar Nederlands?',
  'ar-SA': 'هل تريد التبديل إلى العربية؟',
  'cy-GB': "Hoffech chi newid i'r Gymraeg?",
};

interface LanguageSuggestion {
  /**
   * The whole option, because the template needs its locale and direction for the native prompt,
   * and `switched` hands it on.
   */
  language: LanguageOption;
  /**
   * In the language of the page, unlike the native prompt.
   */
  languageName: string;
  /**
   * Missing for a language that `nativePrompts` doesn't list; the template then leaves out the
   * second line.
   */
  nativePrompt?: string;
}

/** Offers to switch to the language of the chosen country. */
@Component({
  selector: 'qlv-language-suggestion-banner',
  imports: [DvIconComponent, MatButton, MatIconButton, TranslatePipe],
  template: `
    @if (suggestion(); as offer) {
      @let params = { language: offer.languageName };
      <div class="banner">
        <dv-icon fontIcon="translate" aria-hidden="true" />
        <div class="offer">
          {{ 'seatPurchase.steps.country.switchLanguage' | translate: params }}
          @if (offer.nativePrompt) {
            <small [lang]="offer.language.locale" [dir]="offer.language.direction">{{ offer.nativePrompt }}</small>
          }
        </div>
        <button
          type="button"
          matButton="outlined"
          [attr.aria-label]="'seatPurchase.steps.country.switchToLanguage' | translate: params"
          (click)="switched.emit(offer.language)"
        >
          {{ 'seatPurchase.steps.country.switch' | translate }}
        </button>
        <button
          type="button"
          matIconButton
          [attr.aria-label]="'seatPurchase.steps.country.dismissLanguageSuggestion' | translate: params"
          (click)="dismiss()"
        >
          <dv-icon fontIcon="close" />
        </button>
      </div>
    }
  `,
  styles: `
    .banner {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-3);
      margin-block-start: var(--space-3);
      padding: var(--space-3);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
      color: var(--on-surface-soft);
    }
    .offer {
      flex: 1 1 150px;
    }
    small {
      display: block;
    }
  `,
  host: { role: 'status', 'aria-live': 'polite' },
})
export class LanguageSuggestionBannerComponent {
  private readonly languages = inject(AppInfoService).config.i18n.langs;
  private readonly language = inject(LanguageService);
  private readonly translate = inject(TranslateService);
  /**
   * Its value is never used, only the fact that it changes. It is undefined until the first change
   * of language.
   */
  private readonly languageChange = toSignal(this.translate.onLangChange);

  readonly suggestedLangCode = input<string>();
  /**
   * A refusal counts for this one code, so another suggested language is still offered.
   */
  readonly dismissedLangCode = input<string>();

  readonly switched = output<LanguageOption>();
  /** Code of the language that the user doesn't want. */
  readonly dismissed = output<string>();

  protected readonly suggestion = computed((): LanguageSuggestion | null => {
    // Read for the dependency alone: `translate.instant` in `nameOf` is no signal, so without this
    // the name would stay in the old language. It stands before the early return so that a change
    // is also noticed while nothing is offered.
    this.languageChange();
    const code = this.suggestedLangCode();
    // All codes must be written alike, such as "de-DE", since they are compared as they stand and
    // also serve as keys of `nativePrompts`.
    if (!code || code === this.dismissedLangCode() || code === this.language.currentLocale()) return null;
    const language = this.languages.find((option) => option.code === code);
    // A suggested code that isn't among the configured languages gives no offer.
    return language ? { language, languageName: this.nameOf(language), nativePrompt: nativePrompts[code] } : null;
  });

  protected dismiss(): void {
    const code = this.suggestedLangCode();
    // The banner stays until the parent passes this code back in `dismissedLangCode`.
    if (code) this.dismissed.emit(code);
  }

  private nameOf({ label }: LanguageOption): string {
    const key = `language.${label}`;
    const name: string = this.translate.instant(key);
    // By default `instant` gives back the key itself when there is no text. For a label "german"
    // without one, that is "language.german", and the label is shown instead.
    return name === key ? capitalised(label) : name;
  }
}
