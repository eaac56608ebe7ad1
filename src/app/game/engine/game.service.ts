import { Service } from '@angular/core';

const missing = (): never => {
  throw new Error('not built yet');
};

/** The colour themes by which the game drawings are styled; the one in force is true. */
export const gameThemes = [
  'purple',
  'pink',
  'blue',
  'green',
  'yellow',
  'black-on-yellow',
  'yellow-on-blue',
  'black-on-white',
  'yellow-on-black',
  'black-on-blue',
  'black-on-peach',
  'darkblue-on-cream',
] as const;
export type GameTheme = (typeof gameThemes)[number];
export type GameThemeFlags = Record<GameTheme, boolean>;

/** Small things that the game screens share: theme classes, guitar picture, Garage length. */
@Service()
export class GameService {
  /** Seconds of a Garage game. */
  garageTime = 60;
  leveledUp?: boolean;

  getTheme(): GameThemeFlags {
    return missing();
  }
  getAdminTheme(): GameThemeFlags {
    return missing();
  }
  getGuitarSVGPath(): string {
    return missing();
  }
  gameHome(): void {
    missing();
  }
}
