import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { Percentage } from '#app/kit/documents/deck-writer.service';

export interface SlideDeck {
  /** Name of the downloaded file, without its ending. */
  name: string;
  slides: DeckSlide[];
}

interface DeckSlide {
  /** Path of a picture that covers the slide. */
  background: string;
  /** The parts of the slide; later ones lie on top of earlier ones. */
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
  /** The name of the font: its file is "assets/fonts/NAME-Regular.ttf". */
  fontFace: string;
  /** Pixels, on a slide that is 960 pixels wide. */
  fontSize: number;
  /** Written as "#rrggbb". */
  color: string;
}

/** A text that is wrapped at spaces and centred vertically. */
export interface TextElement extends Lettered {
  type: 'text';
  text: string;
  textAlign?: 'left' | 'center';
}

/** One line whose parts may differ in style. */
export interface StyledTextElement extends Lettered {
  type: 'styledText';
  parts: TextRun[];
  /**
   * The width of the element in pixels; font sizes refer to it. By default, one per cent of the slide is 9.6 pixels.
   */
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

/** The slides' font has western letters only. A name with any other letter is set in a font that has them all. */
export const familyFor = (text: string, own = 'Boogaloo'): string => (westernLetters.test(text) ? own : 'Montserrat');

/** How a battle's name is written on slides. */
export const battleNameStyle = { type: 'text', fontFace: 'Boogaloo', fontSize: 60, color: '#FF4900' } as const;

export const battleIconPath = ({ settings }: Competition): string => `assets/icons/${settings.iconName}.svg`;
