import { isSoundcheckFamily } from '#app/core/config/game-mode-names';

/** The form of the answer unit, which has a panel and a frame for each. */
export const KeypadMode = { Classic: 1, Jamming: 2, Soundcheck: 3 } as const;
export type KeypadMode = (typeof KeypadMode)[keyof typeof KeypadMode];

/** The form of the answer unit for a game mode, given by its slug. */
export function keypadModeOf(slug: string): KeypadMode {
  if (slug === 'jamming') return KeypadMode.Jamming;
  return isSoundcheckFamily(slug) ? KeypadMode.Soundcheck : KeypadMode.Classic;
}
