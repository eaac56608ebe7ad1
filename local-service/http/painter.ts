import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { Resvg, initWasm } from '@resvg/resvg-wasm';

const code = createRequire(import.meta.url).resolve('@resvg/resvg-wasm/index_bg.wasm');
let ready: Promise<void> | undefined;

/** A drawing as a PNG of that width; its texts need the files of their fonts. */
export async function paint(svg: string, width: number, fontBuffers: Uint8Array[] = []): Promise<Uint8Array> {
  await (ready ??= readFile(code).then((bytes) => initWasm(bytes)));
  return new Resvg(svg, { fitTo: { mode: 'width', value: width }, font: { fontBuffers } }).render().asPng();
}
