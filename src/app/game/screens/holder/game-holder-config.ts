import type { GameThemeFlags } from '#app/game/engine/game.service';

/** What a mode shows and leaves out around its game. */
export interface DisplayConfig {
  showInvert: boolean;
  showSettingsBtn: boolean;
  /** Shows the mode's own content beside the game, where there is room. */
  showRightContent: boolean;
}

export const defaultDisplayConfig: DisplayConfig = {
  showInvert: true,
  showSettingsBtn: true,
  showRightContent: true,
};

/** How a mode's game looks. */
export interface StyleConfig {
  /** One more class for the backdrop. */
  bgClass: string;
  /** Position of the backdrop's picture, as CSS writes it. */
  bgPosition: string;
  /** Colour theme of the game's screens. The user's own theme holds when this is empty. */
  templateClasses: Partial<GameThemeFlags>;
}

export const defaultStyleConfig: StyleConfig = { bgClass: '', bgPosition: 'center', templateClasses: {} };
