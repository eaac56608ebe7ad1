import { Component, computed, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { a11yThemes, alternateThemes, type ThemeRecord } from '#app/core/display/theme/theme-records';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

const schemes = [...alternateThemes, ...a11yThemes];

/** The colour scheme on offer to which a theme's class belongs. */
export const schemeOf = (theme: string | null): ThemeRecord | undefined =>
  schemes.find(({ themeId }) => themeId === theme);

/** A tile for each colour scheme. It applies the scheme that is chosen, and leaves saving it to its host. */
@Component({
  selector: 'qlv-theme-picker',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    @if (current(); as scheme) {
      <h3>{{ 'userPage.color.' + scheme.name | translate }}</h3>
    }
    <div class="tiles">
      @for (scheme of schemes; track scheme.id) {
        <button
          type="button"
          [style.background]="scheme.background"
          [style.color]="scheme.color"
          [attr.aria-pressed]="scheme === current()"
          [attr.aria-label]="'userPage.color.' + scheme.name | translate"
          (click)="changeTheme(scheme.id, highContrast.includes(scheme))"
        >
          @if (scheme.icon) {
            <dv-icon [svgIcon]="scheme.icon" [size]="30" />
          }
        </button>
      }
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }
    .tiles {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--space-3);
    }
    button {
      display: grid;
      place-content: center;
      inline-size: 72px;
      block-size: var(--touch);
      padding: 0;
      border: 2px solid;
      border-radius: var(--radius-md);
      cursor: pointer;

      @media (width >= 1024px) {
        inline-size: 96px;
        block-size: 48px;
      }
    }
    [aria-pressed='true'] {
      box-shadow:
        inset 0 0 0 4px,
        0 0 0 2px var(--surface),
        0 0 0 5px var(--ink);
    }
  `,
})
export class ThemePickerComponent {
  private readonly store = inject(AppStore);
  private readonly themes = inject(ThemeService);

  /** Tells that a scheme was chosen. The value is always true. */
  readonly themeUpdated = output<boolean>();

  protected readonly schemes = schemes;
  protected readonly highContrast = a11yThemes;
  protected readonly current = computed(() => schemeOf(this.store.theme));

  changeTheme(id: string, highContrast = false): void {
    const { settings: before, user } = this.store;
    const viewedStates = { ...before.viewedStates, colourScheme: true, teacherGameColourScheme: true };
    const chosen = { themeColor: id, viewedStates };
    this.store.settings = { ...before, ...chosen };
    // The user's own record has more than the screen's settings, such as the promos that aren't to come back.
    if (user) this.store.user = { ...user, settings: { ...user.settings, ...chosen } };
    void this.themes.setMaterialTheme(id, highContrast);
    this.themeUpdated.emit(true);
  }
}
