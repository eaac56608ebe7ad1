/** A pixel with less opacity than this, out of 255, can't be seen. */
const alphaThreshold = 16;
/** An item that covers this share of its picture in both directions is shown with the whole picture. */
const fullCoverRatio = 0.95;
/** A thumbnail's side, as a multiple of the longer side of what can be seen. */
const thumbPadFactor = 1.16;
/** The smallest side of a thumbnail in pixels. */
const minThumbSide = 32;

export interface ThumbRequest {
  id: number;
  url: string;
}

/** The address of the thumbnail and its side in pixels. If there is none, these are null and 0. */
export interface Cutting {
  thumb: string | null;
  side: number;
}

export type ThumbReply = Cutting & Pick<ThumbRequest, 'id'>;

export const noCutting: Cutting = { thumb: null, side: 0 };

interface Square {
  left: number;
  top: number;
  side: number;
}

type Pixels = Pick<ImageData, 'data' | 'width' | 'height'>;

/**
 * Finds the square around everything that can be seen, with some space at its edges. Null if the picture is empty or
 * nearly full.
 */
export function visibleSquare({ data, width, height }: Pixels): Square | null {
  let [left, right, top, bottom] = [width, -1, height, -1];
  for (let y = 0, alpha = 3; y < height; y++) {
    for (let x = 0; x < width; x++, alpha += 4) {
      if (data[alpha] < alphaThreshold) continue;
      if (x < left) left = x;
      if (x > right) right = x;
      if (y < top) top = y;
      bottom = y;
    }
  }
  const [w, h] = [right - left + 1, bottom - top + 1];
  if (right < 0 || (w >= fullCoverRatio * width && h >= fullCoverRatio * height)) return null;

  const side = Math.min(Math.max(Math.ceil(Math.max(w, h) * thumbPadFactor), minThumbSide), width, height);
  const corner = (middle: number, length: number) =>
    Math.min(Math.max(Math.round(middle - side / 2), 0), length - side);
  return { left: corner(left + w / 2, width), top: corner(top + h / 2, height), side };
}

/**
 * Cuts the part that can be seen out of a picture. It works on the page and in a worker, which have different canvases.
 */
export function cut<Canvas extends { getContext(kind: '2d', settings: object): unknown }>(
  picture: CanvasImageSource & { width: number; height: number },
  newCanvas: (width: number, height: number) => Canvas,
): Canvas | null {
  const penOf = (canvas: Canvas) =>
    canvas.getContext('2d', { willReadFrequently: true }) as OffscreenCanvasRenderingContext2D;
  const { width, height } = picture;
  const whole = penOf(newCanvas(width, height));
  whole.drawImage(picture, 0, 0);
  const square = visibleSquare(whole.getImageData(0, 0, width, height));
  if (!square) return null;
  const thumbnail = newCanvas(square.side, square.side);
  penOf(thumbnail).drawImage(picture, -square.left, -square.top);
  return thumbnail;
}
