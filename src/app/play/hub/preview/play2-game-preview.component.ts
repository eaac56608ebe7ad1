import { Component, computed, inject, input, output, signal, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { WellbeingBreakPopupComponent } from '#app/game/wellbeing/wellbeing-break-popup.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { WellbeingBlockedPanelComponent } from '#app/kit/wellbeing/wellbeing-blocked-panel.component';

/**
 * The frame of every game's preview: key figures (attribute "summary"), an optional pane of settings (attribute
 * "settings"), the preview itself, and the play button, which gives way once the day's time is used up. Its style sheet
 * also dresses what stands inside.
 */
@Component({
  selector: 'qlv-play2-game-preview',
  imports: [DvIconComponent, TranslatePipe, WellbeingBlockedPanelComponent, WellbeingBreakPopupComponent],
  templateUrl: './play2-game-preview.component.html',
  styleUrl: './play2-game-preview.component.scss',
  encapsulation: ViewEncapsulation.None,
})
export class Play2GamePreviewComponent {
  private readonly dailyPlay = inject(DailyPlayService);
  protected readonly store = inject(AppStore);

  readonly selectedGame = input<GameModeSettings>();
  readonly playBtn = input(false);
  /** Disables the play button, since no table is chosen. */
  readonly disablePlayBtn = input(false);
  readonly settings = input(false);
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly play = output<true>();

  protected readonly settingsExpanded = signal(false);
  protected readonly blocked = computed(() => this.dailyPlay.blocks(this.selectedGame()?.slug));
  protected readonly warnLastGame = computed(() => this.dailyPlay.isLastGame(this.selectedGame()?.slug));
  /**
   * Whether the play button stands above the phone's navigation bar. In the phone app it keeps that place even while no
   * bar is shown.
   */
  protected readonly isRaised = computed(() => {
    const { isMobileBuild, isMobileView, isMobileNavbarVisible } = this.store;
    return isMobileBuild || (isMobileView && isMobileNavbarVisible);
  });

  constructor() {
    void this.dailyPlay.refresh();
  }

  protected expandSettings(): void {
    this.settingsExpanded.update((expanded) => !expanded);
  }

  protected playClick(): void {
    if (!this.disablePlayBtn()) this.play.emit(true);
  }
}
