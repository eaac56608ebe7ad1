import { wrapText } from '#app/kit/documents/canvas-text';
import { familyFor, type StyledTextElement, type TextElement } from './slide-deck';

/** The picture has so many pixels for each pixel of the given sizes, to be sharp on a classroom board. */
const density = 2;
/** Height divided by width. */
const slideShape = 9 / 16;
/** The distance from one line to the next, as a share of the font size. */
const lineStep = 0.9;
const smallestFont = 12;
/** Pixels that stay free beside a line, unless a single word needs them. */
const lineMargin = 20;
const iconSize = 256;

/** Draws a text. If it is too large for its box, it is set in a smaller size. */
export async function createTextAsImage(element: TextElement): Promise<Blob> {
  const fontFace = familyFor(element.text, element.fontFace);
  const weight = fontFace === element.fontFace ? '' : 'bold ';
  if (weight) await document.fonts.load(weight + fontOf({ fontFace }, element.fontSize), element.text);

  const { pen, width, height } = surfaceFor(element);
  const widthOf = (text: string) => pen.measureText(text).width;
  let size = element.fontSize + 1;
  let lines: string[];
  do {
    pen.font = weight + fontOf({ fontFace }, --size);
    lines = wrapText(element.text, (line) => widthOf(line) < width - lineMargin);
    // The added quarter leaves room for accents and for the tails of letters.
  } while (
    size > smallestFont &&
    ((lines.length * lineStep + 0.25) * size > height || lines.some((line) => widthOf(line) > width))
  );

  pen.fillStyle = element.color;
  pen.textAlign = element.textAlign ?? 'left';
  const x = element.textAlign === 'center' ? width / 2 : 0;
  lines.forEach((line, index) =>
    pen.fillText(line, x, height / 2 + (index - (lines.length - 1) / 2) * lineStep * size),
  );
  return pngOf(pen.canvas);
}

export function createStyledTextAsImage(element: StyledTextElement): Promise<Blob> {
  const { pen, height } = surfaceFor(element, element.width);
  const size = element.fontSize;
  let x = 0;
  for (const { text, bold, italic, underline, color } of element.parts) {
    pen.font = `${italic ? 'italic' : ''} ${bold ? 'bold' : ''} ${fontOf(element, size)}`;
    pen.fillStyle = color ?? element.color;
    pen.fillText(text, x, height / 2);
    const { width } = pen.measureText(text);
    if (underline) pen.fillRect(x, (height + size) / 2 - size / 40, width, size / 20);
    x += width;
  }
  return pngOf(pen.canvas);
}

/** Draws an icon as a square picture with a transparent background. */
export async function svgAsPng(svg: Blob): Promise<Blob> {
  const image = Object.assign(new Image(), { src: URL.createObjectURL(svg) });
  try {
    await image.decode();
    const pen = penOf(iconSize, iconSize);
    pen.drawImage(image, 0, 0, iconSize, iconSize);
    return await pngOf(pen.canvas);
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

/** Makes a canvas in the shape of the element's box: otherwise the slide would stretch the letters. */
function surfaceFor({ w, h }: TextElement | StyledTextElement, width = 9.6 * parseFloat(w)) {
  const height = (width * parseFloat(h) * slideShape) / parseFloat(w);
  const pen = penOf(width * density, height * density);
  pen.scale(density, density);
  pen.textBaseline = 'middle';
  return { pen, width, height };
}

const penOf = (width: number, height: number) =>
  Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!;

const fontOf = ({ fontFace }: { fontFace: string }, size: number) => `${size}px "${fontFace}", sans-serif`;

function pngOf(canvas: HTMLCanvasElement): Promise<Blob> {
  return new Promise((resolve, reject) =>
    canvas.toBlob((png) => (png ? resolve(png) : reject(new Error('The picture could not be encoded')))),
  );
}
