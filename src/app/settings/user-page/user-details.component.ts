/*
 * Prepares what the profile card shows from the app's store, and offers a logout. Curfew and coins
 * are computed values, whereas the two help texts are picked once, when the component is created.
 * Their initialisers read `store`, so that field has to stay declared above them.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore, type UserStatsRecord } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';
import { CurfewNoteComponent } from '#app/settings/wellbeing/curfew-note.component';

/** The profile card: avatar, name, status, speed and coins. */
@Component({
  selector: 'qlv-user-details',
  imports: [
    AvatarComponent,
    CoinsPipe,
    CurfewNoteComponent,
    DvIconComponent,
    HelpDialogDirective,
    MatButton,
    MatIconButton,
    NgTemplateOutlet,
    TranslatePipe,
    VorlspeedPipe,
    VorlstatusPipe,
  ],
  templateUrl: './user-details.component.html',
  styleUrl: './user-details.component.scss',
})
export class UserDetailsComponent {
  protected readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);

  protected readonly avatarBg = signal<string | null>(null);
  /**
   * Null for anyone but a student, even when the school has set a curfew.
   */
  protected readonly curfew = computed(() => (this.store.isStudent ? normaliseCurfew(this.store.org?.curfew) : null));
  /** The service writes the name of this figure in either way. */
  protected readonly lifetimeCoins = computed(() => {
    // The added type allows the second spelling, which the store's record type doesn't declare.
    const stats: UserStatsRecord & { totalCoins?: number } = this.store.userStats;
    // A 0 in the first spelling also falls through to the second: 0 and 120 give 120, two zeros
    // give 0, and with neither present the result is undefined.
    return stats.total_coins || stats.totalCoins;
  });

  /**
   * Chosen at creation, so a card that is already open keeps its texts if the store changes
   * afterwards.
   */
  protected readonly statusHelp = this.store.isMerrowin
    ? { title: 'gameList.starStatus', text: 'gameList.vorlStatusInfoMrw' }
    : { title: 'gameList.vorlStatus', text: 'gameList.vorlStatusInfo' };
  /**
   * Both keys are built from the mode's name. If that were 'studio', they would be
   * `gameList.studioSpeed` and `gameList.studioSpeedInfo`, so a renamed mode needs matching texts.
   */
  protected readonly speedHelp = {
    title: `gameList.${this.store.gamemodes.STUDIO}Speed`,
    text: `gameList.${this.store.gamemodes.STUDIO}SpeedInfo`,
  };

  protected async logout(): Promise<void> {
    await this.auth.logout(20);
  }
}
