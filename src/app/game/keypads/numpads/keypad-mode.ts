import { isSoundcheckFamily } from '#app/core/state/codes';

/** Which answer panel and which frame a game has. */
export const KeypadMode = { Classic: 1, Jamming: 2, Soundcheck: 3 } as const;
export type KeypadMode = (typeof KeypadMode)[keyof typeof KeypadMode];

/** @param slug of the game mode */
export function keypadModeOf(slug: string): KeypadMode {
  if (slug === 'jamming') return KeypadMode.Jamming;
  return isSoundcheckFamily(slug) ? KeypadMode.Soundcheck : KeypadMode.Classic;
}
