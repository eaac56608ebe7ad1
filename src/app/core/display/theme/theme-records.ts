/** One colour scheme. Its class is `themeId`, its style sheet `assets/themes/{id}.css`. */
export interface ThemeRecord {
  id: string;
  /** The scheme's name is the text `userPage.color.{name}`. */
  name: string;
  themeId: string;
  /** Class of the sample of colour in the picker. */
  bg: string;
  background: string;
  color: string;
  /** Icon on the picker's tile. Only coloured schemes have one. */
  icon?: string;
  /** Id of the twin scheme. Only coloured schemes have it, and those without a twin name "purple". */
  fallback?: string;
  /** Red, green and blue of the text colour. Only high-contrast schemes have it. */
  rgbColor?: readonly [number, number, number];
}

export const themeSuffix = '-theme';

const coloured = (
  id: string,
  name: string,
  bg: string,
  background: string,
  color: string,
  icon: string,
  fallback: string,
): ThemeRecord => ({ id, name, themeId: id + themeSuffix, bg, background, color, icon, fallback });

const highContrast = (
  id: string,
  name: string,
  color: string,
  background: string,
  rgbColor: readonly [number, number, number],
  bg = `${id}-bg`,
): ThemeRecord => ({ id, name, themeId: id + themeSuffix, bg, background, color, rgbColor });

/** Ids of older schemes that saved settings may hold; each is shown as its twin. */
export const standardThemes: readonly ThemeRecord[] = [
  coloured('purple', 'DeepPurple', 'purple-bg', '#8700c6', '#c380e2', 'crosses', 'purple2'),
  coloured('blue', 'SatelliteBlues', 'blue-bg', '#0071b1', '#80b8d8', 'lightningbolts', 'blue2'),
  coloured('pink', 'FloydPink', 'pink-bg', '#d385b7', '#e9c2db', 'flowers', 'pink2'),
];

/** The coloured schemes that the picker offers, in its order. */
export const alternateThemes: readonly ThemeRecord[] = [
  coloured('purple2', 'DeepPurple', 'purple-bg', '#8700c6', '#c380e2', 'crosses', 'purple'),
  coloured('blue2', 'SatelliteBlues', 'blue-bg', '#0071b1', '#80b8d8', 'lightningbolts', 'blue'),
  coloured('pink2', 'FloydPink', 'pink-bg', '#d385b7', '#e9c2db', 'flowers', 'pink'),
  coloured('yellow', 'SubmarineYellow', 'yellow-bg', '#ffa900', '#ffd480', 'portholes', 'purple'),
  coloured('green', 'GreenDay', 'green-bg', '#28ab4a', '#93d5a4', 'smileys', 'purple'),
];

/** The high-contrast schemes, in the picker's order. */
export const a11yThemes: readonly ThemeRecord[] = [
  highContrast('black-on-white', 'WhiteAndBlack', 'black', 'white', [0, 0, 0], 'white-bg'),
  highContrast('yellow-on-blue', 'BlueAndYellow', '#FCED20', '#0000FE', [252, 237, 32]),
  highContrast('black-on-yellow', 'YellowAndBlack', 'black', '#FCED20', [0, 0, 0]),
  highContrast('yellow-on-black', 'BlackAndYellow', '#FCED20', 'black', [252, 237, 32]),
  highContrast('black-on-blue', 'BlueAndBlack', 'black', '#86A4FF', [0, 0, 0]),
  highContrast('black-on-peach', 'PeachAndBlack', 'black', '#ffdab9', [0, 0, 0]),
  highContrast('darkblue-on-cream', 'CreamAndDarkBlue', '#00008B', '#fffdd0', [0, 0, 139]),
];

/** Themes of the staff pages: the product's own management, the sibling product's, the accounts across both. */
export const adminThemes = ['purple-default', 'cyan', 'blue-grey'] as const;
