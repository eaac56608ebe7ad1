import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { Percentage } from '#app/kit/documents/deck-writer.service';

export interface SlideDeck {
  /** Of the file, without its ending. */
  name: string;
  slides: DeckSlide[];
}

interface DeckSlide {
  /** Path of a picture that covers the slide. */
  background: string;
  /** Each lies above the ones before it. */
  elements: SlideElement[];
}

export type SlideElement = TextElement | StyledTextElement | PictureElement;

interface Placed {
  x: Percentage;
  y: Percentage;
  w: Percentage;
  h: Percentage;
  hyperlink?: { url: string };
}

interface Lettered extends Placed {
  /** Its file is "assets/fonts/FAMILY-Regular.ttf". */
  fontFace: string;
  /** In pixels of a slide that is 960 wide. */
  fontSize: number;
  /** "#rrggbb". */
  color: string;
}

/** Wrapped at spaces, and centred from top to bottom. */
export interface TextElement extends Lettered {
  type: 'text';
  text: string;
  textAlign?: 'left' | 'center';
}

/** One line of runs. */
export interface StyledTextElement extends Lettered {
  type: 'styledText';
  parts: TextRun[];
  /** The pixels that `w` is divided into, in the place of 9.6 for each per cent. */
  width?: number;
}

export interface TextRun {
  text: string;
  bold: boolean;
  italic?: boolean;
  underline?: boolean;
  color?: string;
}

interface PictureElement extends Placed {
  type: 'img' | 'svgImg';
  path: string;
}

const westernLetters = /^[ -~\u00a0-\u00ffŒœŠšŸŽž€‘’“”–—…•]*$/;

/** The slides' own font has no others. A name is then set in one that has them all, not with borrowed letters. */
export const familyFor = (text: string, own = 'Boogaloo'): string => (westernLetters.test(text) ? own : 'Montserrat');

/** How a battle's name is written on slides. */
export const battleNameStyle = { type: 'text', fontFace: 'Boogaloo', fontSize: 60, color: '#FF4900' } as const;

export const battleIconPath = ({ settings }: Competition): string => `assets/icons/${settings.iconName}.svg`;
