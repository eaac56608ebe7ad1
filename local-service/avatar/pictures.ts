import { itemsById } from '#local/avatar/catalogue';
import { picture } from '#local/avatar/drawing/pen';
import { paint } from '#local/http/painter';

/**
 * How wide a picture is whose name has no size, in pixels. One named "300-…" is as wide, since the changing room shows it
 * that large.
 */
const fullWidth = 600;

const painted = new Map<string, Promise<Uint8Array>>();

/** The file names of an item's layers, without the size that may stand before them. */
export const layerFile = (id: number): string => `${id}.png`;
export const extraLayerFile = (id: number): string => `${id}-front.png`;

/** A layer as a PNG, by a file name such as "80-29.png" or "29.png"; nothing for an unknown one. */
export async function layerPicture(file: string): Promise<Uint8Array | undefined> {
  const [, size, id, front] = /^(?:(20|30|80|100|120)-|300-)?(\d+)(-front)?\.png$/.exec(file) ?? [];
  const art = itemsById.get(Number(id))?.art;
  const shapes = front ? art?.front : art?.whole;
  if (!shapes) return undefined;
  const width = Number(size ?? fullWidth);
  const key = [width, id, front].join();
  if (!painted.has(key)) painted.set(key, paint(picture([shapes]), width));
  return painted.get(key);
}
