import type { GameThemeFlags } from '#app/game/engine/game.service';

/** What a mode shows and leaves out around its game. */
export interface DisplayConfig {
  showInvert: boolean;
  showSettingsBtn: boolean;
  /** The mode's own content stands beside the game, where there is room. */
  showRightContent: boolean;
}

export const defaultDisplayConfig: DisplayConfig = {
  showInvert: true,
  showSettingsBtn: true,
  showRightContent: true,
};

/** How a mode's game looks. */
export interface StyleConfig {
  /** Further class of the stage background. */
  bgClass: string;
  /** CSS position of the stage picture. */
  bgPosition: string;
  /** Colour theme of the game views; the user's own when the map is empty. */
  templateClasses: Partial<GameThemeFlags>;
}

export const defaultStyleConfig: StyleConfig = { bgClass: '', bgPosition: 'center', templateClasses: {} };
