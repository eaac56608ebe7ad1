/*
 * Draws a button with the flag of the language in use, and a menu of the configured languages,
 * named in the language in use. A click passes the code to `LanguageService`, which loads the
 * texts and makes the switch. `current` follows the translate service and `languages` reads
 * `current`, so the button, the marked entry and the order of names change once the switch has
 * happened.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { LanguageOption } from '#app/core/config/product-config';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { LanguageService } from './language.service';

/** Lets the user choose the language of the interface; without a connection, among those that are here. */
@Component({
  selector: 'qlv-language-picker',
  imports: [DvIconComponent, MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger, TranslatePipe],
  template: `
    <button
      type="button"
      [matMenuTriggerFor]="menu"
      [attr.aria-label]="
        ('languagePicker.selectLanguage' | translate) +
        (extended() ? ': ' + ('languagePicker.' + current().label | translate) : '')
      "
      [class.stretch]="stretch()"
    >
      <dv-icon [svgIcon]="flagOf(current())" [size]="30" />
      @if (extended()) {
        <span>{{ 'languagePicker.' + current().label | translate }}</span>
      }
    </button>
    <mat-menu #menu="matMenu" class="language-picker-menu">
      <ng-template matMenuContent>
        @for (language of languages(); track language.code) {
          <button
            mat-menu-item
            [attr.aria-current]="language.code === current().code ? 'true' : null"
            (click)="selectLang(language)"
          >
            <dv-icon matMenuItemIcon [svgIcon]="flagOf(language)" />
            <span>{{ language.text }}</span>
          </button>
        }
      </ng-template>
    </mat-menu>
  `,
  styles: `
    button:not([mat-menu-item]) {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 10px;
      min-inline-size: var(--touch);
      min-block-size: var(--touch);
      border: 0;
      border-radius: var(--radius-md);
      background: none;
      color: inherit;
      cursor: pointer;
    }
    .stretch {
      inline-size: 100%;
      border-radius: 0;
    }
    span {
      font-size: 1.5em;
    }
    [matMenuItemIcon] {
      margin-inline-end: var(--space-3);
    }
    [mat-menu-item] span {
      font-size: inherit;
    }
  `,
})
export class LanguagePickerComponent {
  /** Shows the current language's name beside its flag. */
  readonly extended = input(false);
  /** Takes the whole width of the place where it stands. */
  readonly stretch = input(false);

  private readonly language = inject(LanguageService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);
  /**
   * Read once, when the component is created: a configuration put in place later is not seen here,
   * though `findLanguage` reads it anew at each call.
   */
  private readonly configured = inject(AppInfoService).config.i18n;

  protected readonly current = computed(
    () => this.configured.langs.find(({ code }) => code === this.translate.currentLang()) ?? this.configured.default,
  );
  protected readonly languages = computed(() => {
    // With French in use and no connection, fr-FR and en-GB remain. With British English in use
    // the code stands here twice, yet `filter` still gives one entry.
    const here = [this.current().code, 'en-GB'];
    return this.configured.langs
      .filter(({ code }) => !this.store.offline || here.includes(code))
      .map((language) => ({ ...language, text: String(this.translate.instant(`languagePicker.${language.label}`)) }))
      .sort((one, other) => (one.text.toLowerCase() < other.text.toLowerCase() ? -1 : 1));
  });

  protected flagOf({ code }: LanguageOption): string {
    // The full code is part of the icon's name, as in i18n_vo_fr-FR.
    return `i18n_vo_${code}`;
  }

  protected readonly selectLang = action(async ({ code }: LanguageOption) => {
    const { isStudent, org } = this.store;
    // `Number` lets an id that is text match too, and gives NaN without an organisation, which
    // equals nothing. An `englishOnlyOrgId` of 0 or none turns the rule off.
    const keepsToEnglish =
      isStudent && !!environment.englishOnlyOrgId && Number(org?.id) === environment.englishOnlyOrgId;
    if (keepsToEnglish && code !== 'en-GB') return;
    // The menu's entries carry an added `text`; looking the language up by its code gives the
    // configured option, so `text` is not saved with it. Since `true` already keeps the choice on
    // the device, the `false` after it has no effect.
    await this.language.set(this.language.findLanguage(code), true, false, 'languagePickerComponent');
  });
}
