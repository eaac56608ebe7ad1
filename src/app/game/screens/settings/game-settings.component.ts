import { Component, computed, inject, input, linkedSignal, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { a11yThemes } from '#app/core/display/theme/theme-records';
import { UserService } from '#app/core/domain/users/user.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import type { UserSettings } from '#app/core/state/user-settings';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';

interface Row {
  /** Translation key of the setting's name. */
  label: string;
  on: boolean;
  /** Translation key of the reason why the row can't be changed. */
  locked?: string | false;
  change: (on: boolean) => void;
  /** Translation key of a note that names the makers. */
  credit?: string;
}

/**
 * Switches for what a game shows and plays, each of which saves at once. They are those of the signed-in user, or of a
 * learner whom an adult edits, whose own settings then stay as they are.
 */
@Component({
  selector: 'qlv-game-settings',
  imports: [DvSlideToggleComponent, TranslatePipe],
  templateUrl: './game-settings.component.html',
  styleUrl: './game-settings.component.scss',
  host: {
    '[class.huge]': 'store.settings.hugeFont',
    '[class.lexie-font]': 'store.settings.lexieFont',
  },
})
export class GameSettingsComponent {
  protected readonly store = inject(AppStore);
  private readonly a11y = inject(A11yService);
  private readonly users = inject(UserService);
  private readonly onTouchDevice = !inject(MobileService).hasPhysicalKeyboard();

  /** The learner whose settings these are. Without it they are the signed-in user's. */
  readonly userId = input<number>();
  /** The learner's settings as stored. They change with the switches. */
  readonly settings = model<Partial<UserSettings>>({});
  readonly hideTitle = input(false);

  private readonly shown = computed(() => (this.userId() ? this.settings() : this.store.settings));
  /** Kept apart from the signed-in user's setting, which changes only after the service has answered. */
  protected readonly inverted = linkedSignal(() => !!this.shown().invertedNumpad);

  protected readonly rows = computed((): Row[] => {
    const shown = this.shown();
    const { a11y } = this;
    const userId = this.userId();
    return [
      this.row('userPage.gameSettings.gameTimer', !shown.hideClock, (on) => {
        a11y.hideClockToggle(!on, true, userId);
        return { hideClock: !on };
      }),
      this.row('userPage.gameSettings.score', !shown.hideScoring, (on) => {
        a11y.hideScoringToggle(!on, true, userId);
        return { hideScoring: !on };
      }),
      {
        ...this.row('userPage.gameSettings.numpad', !shown.hideNumpad, (on) => {
          a11y.hideNumpadToggle(!on, true, userId);
          return { hideNumpad: !on };
        }),
        // When an adult edits a learner, this device doesn't tell on which one the learner plays.
        locked: !userId && this.onTouchDevice && !shown.hideNumpad && 'userPage.gameSettings.numpadLockedTouch',
      },
      this.row('userPage.gameSettings.soundEffects', shown.enableSoundEffects, (on) => {
        a11y.enableSoundEffects(on, true, userId);
        return { enableSoundEffects: on };
      }),
      {
        ...this.row('userPage.gameSettings.music', shown.enableMusic, (on) => {
          a11y.enableMusic(on, true, userId);
          return { enableMusic: on };
        }),
        credit: 'userPage.gameSettings.producedBy',
      },
      this.row('userPage.gameSettings.vibrations', shown.enableVibrations, (on) => {
        // Unlike the others, this method knows only the signed-in user.
        if (userId) this.saveFor(userId, { enableVibrations: on });
        else a11y.enableVibrations(on);
        return { enableVibrations: on };
      }),
      {
        ...this.row('userPage.gameSettings.plainBackground', shown.plainBackground, (on) => {
          a11y.enablePlainBackground(on, true, userId);
          return { plainBackground: on };
        }),
        locked: this.plainAnyway(),
      },
      {
        label: 'userPage.gameSettings.invertNumpad',
        on: this.inverted(),
        change: (on) => this.invertNumpad(on),
      },
    ];
  });
  /** The digits in the order in which they stand on the pad. */
  protected readonly digits = computed(() => {
    const rows = ['123', '456', '789'];
    return [...(this.inverted() ? rows.toReversed() : rows).join('')];
  });

  /**
   * Makes the row of one setting.
   * @param save saves the new value and gives the settings that it has changed
   */
  private row(label: string, on: boolean | undefined, save: (on: boolean) => Partial<UserSettings>): Row {
    return {
      label,
      on: !!on,
      change: (next) => {
        const changes = save(next);
        if (this.userId()) this.settings.update((settings) => ({ ...settings, ...changes }));
      },
    };
  }

  private plainAnyway(): string | false {
    const { declutter, colourBlind, themeColor } = this.shown();
    if (declutter) return 'userPage.gameSettings.plainBackgroundDisabledDeclutter';
    const hasHighContrast = this.userId()
      ? !!colourBlind || a11yThemes.some(({ id }) => id === themeColor)
      : this.store.a11yTheme;
    return hasHighContrast && 'userPage.gameSettings.plainBackgroundDisabledA11y';
  }

  private invertNumpad(on: boolean): void {
    const userId = this.userId();
    this.inverted.set(on);
    if (userId) {
      this.saveFor(userId, { invertedNumpad: on });
      this.settings.update((settings) => ({ ...settings, invertedNumpad: on }));
      return;
    }
    this.users.saveNumpadSetting(on).subscribe({
      next: (answer) => {
        // When nobody is signed in, only this device can keep the choice.
        if (answer === 'resave') void this.a11y.saveSettings({ invertedNumpad: on });
      },
      error: (failure) => console.warn('A setting was not saved', failure),
    });
  }

  private saveFor(userId: number, settings: Partial<UserSettings>): void {
    this.a11y.saveSettings(settings, userId).catch((failure) => console.warn('A setting was not saved', failure));
  }
}
