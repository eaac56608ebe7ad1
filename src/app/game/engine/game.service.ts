import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { defer, type Observable } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import type { UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { routePaths } from '#app/shell/routes/route-paths';

const outlineThemes = [
  'black-on-yellow',
  'yellow-on-blue',
  'black-on-white',
  'yellow-on-black',
  'black-on-blue',
  'black-on-peach',
  'darkblue-on-cream',
] as const;

/** The colour themes for which the drawings of a game have styles. */
export const gameThemes = ['purple', 'pink', 'blue', 'green', 'yellow', ...outlineThemes] as const;
type GameTheme = (typeof gameThemes)[number];
/** Only the theme in use is true. */
export type GameThemeFlags = Record<GameTheme, boolean>;

const guitars: Readonly<Record<string, string>> = {
  'yellow-on-blue': 'guitar-outline-yellow.svg',
  'yellow-on-black': 'guitar-outline-yellow.svg',
  'darkblue-on-cream': 'guitar-outline-darkblue.svg',
  'black-on-yellow': 'guitar-outline-black.svg',
  'black-on-white': 'guitar-outline-black.svg',
  'black-on-blue': 'guitar-outline-black.svg',
  'black-on-peach': 'guitar-outline-black.svg',
  blue: 'satellite-blue-guitar.svg',
  green: 'green-day-guitar.svg',
  pink: 'floyd-pink-guitar.svg',
  yellow: 'yellow-submarine-guitar.svg',
};

/** The name by which a theme is known here: "blue2-theme", "blue2" and "blue" are the same. */
export const themeKey = (theme: string | null | undefined): string =>
  theme?.replace('-theme', '').replace('2', '').replace('-default', '') || 'purple';

/** Small things that the game screens share. */
@Service()
export class GameService {
  private readonly store = inject(AppStore);
  private readonly userApi = inject(UserApi);
  private readonly gameApi = inject(GameApi);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);

  getTheme(): GameThemeFlags {
    return flagsOf(this.store.theme);
  }

  getAdminTheme(): GameThemeFlags {
    return flagsOf(this.store.adminTheme);
  }

  getGuitarSVGPath(): string {
    const key = themeKey(this.store.user?.settings?.themeColor ?? this.store.theme);
    return `/assets/game/${guitars[key] ?? 'deep-purple-guitar.svg'}`;
  }

  gameHome(): void {
    void this.router.navigateByUrl(routePaths.play.root);
  }

  /** Saves the length of the pupil's Garage games. The caller changes the settings in memory. */
  updateGarageTime$(minutes: number): Observable<unknown> {
    const error: string = this.translate.instant('serviceMessage.garageTimeError');
    return defer(() => this.userApi.saveSettings({ garageTime: minutes }, error));
  }

  /** Deletes a Studio game, and gives the pupil's first and last Studio games without it. */
  deleteGame(game: { timestamp: number }, userId: number) {
    return this.gameApi.deleteGame(userId, game.timestamp);
  }

  /** Allows a family's learner to choose the tables, or forbids it. Nothing changes when it can't be saved. */
  async familySetOwnTables(user: Pick<UserRecord, 'id' | 'settings'>, enabled: boolean): Promise<unknown> {
    const reply = await answerOf(this.gameApi.setOwnTablesEnabled(user.id, enabled));
    user.settings = { ...user.settings, setOwnTables: enabled };
    const own = this.store.user;
    if (own && Number(own.id) === Number(user.id)) {
      this.store.user = { ...own, settings: { ...own.settings, setOwnTables: enabled } };
    }
    return reply;
  }

  // No screen asks for what follows yet

  isOutlineTheme(name: string): boolean {
    return outlineThemes.some((theme) => theme === name);
  }
}

function flagsOf(theme: string | null): GameThemeFlags {
  const key = themeKey(theme);
  return Object.fromEntries(gameThemes.map((name) => [name, name === key])) as GameThemeFlags;
}
