import { itemsById } from '#local/avatar/catalogue';
import { picture } from '#local/avatar/drawing';
import { paint } from '#local/http/painter';

const painted = new Map<string, Uint8Array>();

/** The file names of an item's layers, without the size that stands before them. */
export const layerFile = (id: number): string => `${id}.png`;
export const extraLayerFile = (id: number): string => `${id}-front.png`;

/** A layer as a PNG, by a file name such as "80-29.png"; nothing for an unknown one. */
export async function layerPicture(file: string): Promise<Uint8Array | undefined> {
  const [, size, id, front] = /^(20|30|80|100|120|300)-(\d+)(-front)?\.png$/.exec(file) ?? [];
  const item = itemsById.get(Number(id));
  const art = front ? item?.extraArt : item?.art;
  if (art === undefined) return undefined;
  const bytes = painted.get(file) ?? (await paint(picture([art], 300), Number(size)));
  painted.set(file, bytes);
  return bytes;
}
