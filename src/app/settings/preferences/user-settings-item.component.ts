/*
 * Derives all that a row shows from the id of its setting: name and state from the configuration,
 * a colour swatch from the current theme, a badge from the record of what the user has seen, and a
 * reason if another setting blocks this one. A click on a free row marks the setting as seen and
 * tells the parent, which owns the selection and passes it back as an input. A blocked row is
 * marked with `aria-disabled` rather than `disabled`, so it still gets the click and can show its
 * reason.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { KeepsPlaceDirective } from '#app/kit/presses/keeps-place.directive';
import { SettingId, SettingsService } from './settings.service';
import { schemeOf } from './theme-picker.component';
import { UserSettingPreviewComponent } from './user-setting-preview.component';

/**
 * Settings whose badge says 'new'. An unseen setting that isn't listed here gets 'improved'
 * instead.
 */
const newSettings: readonly SettingId[] = [SettingId.PlainBackground, SettingId.AnimatedGameCountdown];

/** One row in the list of settings, with the setting's name and present value. */
@Component({
  selector: 'qlv-user-settings-item',
  imports: [DvIconComponent, KeepsPlaceDirective, MatTooltip, TranslatePipe, UserSettingPreviewComponent],
  template: `
    @let title = entry().title | translate;
    @let state = (entry().value ? 'COMMON.on' : 'COMMON.off') | translate;
    <button
      type="button"
      qlvKeepsPlace
      [class.inline]="inline()"
      [attr.aria-expanded]="isSelected()"
      [attr.aria-disabled]="!!disabledBecause()"
      [attr.aria-label]="title + ' - ' + state"
      [matTooltip]="disabledBecause() ? (disabledBecause() | translate) : ''"
      #reason="matTooltip"
      (click)="disabledBecause() ? reason.show() : handleSettingClick()"
    >
      <span class="title">{{ title }}</span>
      @if (badge(); as badge) {
        <span class="badge" [class]="badge">{{ badge }}</span>
      }
      <span class="state" [class.on]="entry().value">
        @if (entry().customImg) {
          <span class="swatch" [style.background]="scheme()?.background" [style.border-color]="scheme()?.color"></span>
        } @else if (!disabledBecause()) {
          {{ state }}
        }
      </span>
      @if (inline()) {
        <dv-icon [fontIcon]="isSelected() ? 'expand_less' : 'expand_more'" />
      }
    </button>
    @if (inline() && isSelected()) {
      <qlv-user-setting-preview [selected]="setting()" />
    }
  `,
  styleUrl: './user-settings-item.component.scss',
})
export class UserSettingsItemComponent {
  private readonly a11y = inject(A11yService);
  private readonly settingsService = inject(SettingsService);
  private readonly store = inject(AppStore);

  readonly setting = input.required<SettingId>();
  readonly isSelected = input(false);
  /** While the row is selected, the setting's preview is shown inside it. */
  readonly inline = input(false);
  /**
   * Carries no value, since the parent knows which row it has bound. The row doesn't select
   * itself: nothing opens until `isSelected` comes back as true.
   */
  readonly itemSelected = output();

  protected readonly entry = computed(() => this.settingsService.getConfig()[this.setting()]);
  protected readonly scheme = computed(() => schemeOf(this.store.theme));
  /**
   * The key under which a visit to this setting is recorded, as long as there has been none. It is
   * null once the setting has been seen, and also for settings that have no such key, which
   * therefore never get a badge.
   */
  private readonly unviewedKey = computed(() => {
    const key = this.settingsService.getViewedStateKey(this.setting());
    return key && !this.store.settings.viewedStates?.[key] ? key : null;
  });
  /** The word on the badge, which is the same in all languages, and its class. */
  protected readonly badge = computed(
    () => this.unviewedKey() && (newSettings.includes(this.setting()) ? 'new' : 'improved'),
  );

  /** Text key of the reason why this setting can't be changed as long as another one is on; empty where it can. */
  protected readonly disabledBecause = computed(() => {
    const { declutter, colourBlind } = this.store.settings;
    switch (this.setting()) {
      case SettingId.PlainBackground:
        // Decluttering is checked first, so its reason is the one shown when an accessibility
        // theme is on as well.
        if (declutter) return 'userPage.gameSettings.plainBackgroundDisabledDeclutter';
        return this.store.a11yTheme ? 'userPage.gameSettings.plainBackgroundDisabledA11y' : '';
      case SettingId.AnimatedGameCountdown:
        return declutter ? 'userPage.gameSettings.animatatedCountdownDisabled' : '';
      case SettingId.ColourScheme:
        // The same flag makes the settings list start with another row than this one, so the two
        // places have to agree.
        return colourBlind ? 'userPage.gameSettings.themePickerDisabled' : '';
      default:
        return '';
    }
  });

  protected handleSettingClick(): void {
    // Reached only on a row that isn't blocked, so pressing a blocked row leaves its badge in
    // place. The visit is recorded before the parent hears of the click, and a second click finds
    // no key once the first has been recorded.
    const key = this.unviewedKey();
    if (key) this.a11y.updateViewedState(key);
    this.itemSelected.emit();
  }
}
