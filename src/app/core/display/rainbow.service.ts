import { inject, Service } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/**
 * Colours of answers that took up to 1 second, up to 2 seconds and so on; the last is for all slower than 10 seconds.
 */
const speedColours = [
  '#5fa747',
  '#84b741',
  '#9ac343',
  '#b4cd3f',
  '#d0c736',
  '#e7ad3d',
  '#ea9432',
  '#e57d38',
  '#de6530',
  '#d8492b',
  '#cb291d',
] as const;

/** The same steps for colour-blind users. */
const speedGreys = [
  '#7a7a7a',
  '#868686',
  '#929292',
  '#9f9f9f',
  '#ababab',
  '#b7b7b7',
  '#c3c3c3',
  '#d0d0d0',
  '#dcdcdc',
  '#e8e8e8',
  '#f4f4f4',
] as const;

/** Colours of a change in speed: better, unchanged, worse. */
const changeColours = ['#90e126', '#ffffff', '#ff0000'] as const;

const noSpeed = '#DEDEDE';
const noChange = '#ffffff';

type Rgb = readonly number[];

/** Turns answer speeds and changes of speed into the colours of the statistics screens. */
@Service()
export class RainbowService {
  private readonly store = inject(AppStore);
  private colours: readonly string[] = speedColours;
  private speedScale: readonly Rgb[] = [];
  private changeScale: readonly Rgb[] = [];

  constructor() {
    this.init();
  }

  /** Builds both scales; the speed colours are greys while the colour-blind setting is on. */
  init(): void {
    this.setColours(this.store.settings.colourBlind ? speedGreys : speedColours);
    this.setColours2(changeColours);
  }

  setColours(colours: readonly string[]): void {
    this.speedScale = scaleOf(colours);
    this.colours = colours;
  }

  /** Sets the colours for changes of speed; `setColours` sets those for speeds. */
  setColours2(colours: readonly string[]): void {
    this.changeScale = scaleOf(colours);
  }

  getBgColorOfSpeed(seconds: number | null | undefined): string {
    if (!seconds || !Number.isFinite(Number(seconds))) return noSpeed;
    const step = Math.min(Math.max(Math.ceil(seconds), 1), this.colours.length);
    return this.colours[step - 1];
  }

  /** @param change from 0 to 10: 5 where nothing changed, less for better, more for worse */
  getBgColorOfChange(change: number | null | undefined): string {
    if (change == null || Number.isNaN(Number(change))) return noChange;
    const position = change <= 0 ? 0 : change >= 10 ? 100 : Math.ceil(change * 10);
    // The colour is that of one step before: 5 gives a green next to white, and 10 isn't wholly red.
    return `#${this.colourAt2(position - 1)}`;
  }

  /** Does the same as `colourAt`, on the scale for changes of speed. */
  colourAt2(value: number): string {
    return blend(this.changeScale, value);
  }

  // No screen asks for what follows yet

  /**
   * @param value position from 0 to 100 on the speed scale
   * @returns six hexadecimal digits without "#"
   */
  colourAt(value: number): string {
    return blend(this.speedScale, value);
  }
}

function scaleOf(colours: readonly string[]): readonly Rgb[] {
  if (colours.length < 2) throw new Error('Rainbow must have two or more colours.');
  return colours.map((colour) => [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16)));
}

function blend(scale: readonly Rgb[], value: number): string {
  if (Number.isNaN(Number(value))) throw new Error(`${value} is not a number`);
  const segments = scale.length - 1;
  const width = 100 / segments;
  const place = Math.min(Math.max(value, 0), 100);
  const index = Math.min(Math.floor(place / width), segments - 1);
  const share = (place - index * width) / width;
  return scale[index]
    .map((start, part) => Math.round(start + (scale[index + 1][part] - start) * share))
    .map((part) => part.toString(16).padStart(2, '0'))
    .join('');
}
