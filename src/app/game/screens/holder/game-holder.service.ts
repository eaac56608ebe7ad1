import { inject, Service } from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { AppInfoService } from '#app/core/config/app-info.service';
import { UpdateService } from '#app/core/platform/phone/update.service';
import { AppStore } from '#app/core/state/app.store';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { PlayService } from '#app/game/engine/play.service';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';

/**
 * Does what a game needs outside its own screen: makes room in the shell, looks after the session, asks for the
 * microphone and finds the way home.
 */
@Service()
export class GameHolderService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly updates = inject(UpdateService);
  private readonly authUi = inject(AuthUiService);
  private readonly audio = inject(AudioService);
  private readonly play = inject(PlayService);
  private readonly speech = inject(VoiceListenerService);
  private readonly router = inject(Router);
  private readonly snackBar = inject(MatSnackBar);
  private readonly translate = inject(TranslateService);

  /** Whether the shell's side bars were open before the game. */
  private sidebarOriginal: boolean | null = null;
  private sidebarFamilyOriginal: boolean | null = null;

  /** Gives the whole window to the game. */
  initialize(): void {
    this.sidebarOriginal = this.store.sidebar;
    this.sidebarFamilyOriginal = this.store.familySidebar;
    Object.assign(this.store, { sidebar: false, familySidebar: false, fullHeight: true });
  }

  /** Brings back what was there before the game. Call it when the game's page is left, in whatever way. */
  cleanup(): void {
    this.store.sidebar = !!this.sidebarOriginal;
    this.store.familySidebar = this.sidebarFamilyOriginal;
    this.store.fullHeight = false;
    if (this.store.settings.enableMusic) this.play.stopMusic();
    if (this.speech.speakerTurnedOn) this.speech.toggleSpeaker(false);
  }

  stopResultsAudio(): void {
    if (this.store.settings.enableSoundEffects) void this.audio.stopResultSound();
  }

  /** Whether the game may be played again. A session that has run out is ended here. */
  async restartGame(liteGame: boolean, { players }: GameModeSettings): Promise<boolean> {
    this.stopResultsAudio();
    if (liteGame) return true;
    try {
      return !(await this.authUi.checkExpiredLoginTime()) && players === 'solo';
    } catch (failure) {
      console.error('Error checking login time:', failure);
      return false;
    }
  }

  /** Leaves the game's page. It vanishes from the browser's history, so that going back doesn't begin another game. */
  leaveFor(path: string): Promise<boolean> {
    return this.router.navigateByUrl(path, { replaceUrl: true });
  }

  /** Leaves for the page of the mode. The web client uses the moment between two games to load a newer version. */
  async navigateHome(path: string): Promise<void> {
    this.stopResultsAudio();
    const { version } = this.appInfo;
    const outdated = version && this.updates.newVersionDetected && this.updates.appVersionIsOld(version);
    // Loading the page anew would lose a result that is still being sent.
    if (outdated && this.store.appType === 'web' && !this.store.savingPendingGames) {
      await this.updates.storeEnqueuedVersion('endGame');
    }
    await this.leaveFor(path);
  }

  /** Whether the pupil can go on: true where answers are not spoken, or when the microphone is allowed. */
  async askMicrophonePermission(): Promise<boolean> {
    if (!this.store.settings.enableTextToSpeech) return true;
    try {
      await this.speech.askMicrophonePermission();
      return true;
    } catch (failure) {
      console.error('Error requesting microphone permission:', failure);
      if ((failure as Error | null)?.name === 'NotAllowedError') {
        const text = (key: string): string => this.translate.instant(key);
        this.snackBar.open(text('microphone.refused'), text('COMMON.ok'), { duration: 5000 });
      }
      return false;
    }
  }
}
