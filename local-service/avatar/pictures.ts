import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { Resvg, initWasm } from '@resvg/resvg-wasm';
import { itemsById } from '#local/avatar/catalogue';
import { picture } from '#local/avatar/drawing';

const painter = createRequire(import.meta.url).resolve('@resvg/resvg-wasm/index_bg.wasm');
let ready: Promise<void> | undefined;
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
  let bytes = painted.get(file);
  if (!bytes) {
    await (ready ??= readFile(painter).then((code) => initWasm(code)));
    bytes = new Resvg(picture([art], 300), { fitTo: { mode: 'width', value: Number(size) } }).render().asPng();
    painted.set(file, bytes);
  }
  return bytes;
}
