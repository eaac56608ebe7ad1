import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { Resvg, initWasm } from '@resvg/resvg-wasm';

const code = createRequire(import.meta.url).resolve('@resvg/resvg-wasm/index_bg.wasm');
/**
 * Shared by the whole process, since tests load this file more than once and the drawing code can be started only once.
 */
const shared = globalThis as { drawingCode?: Promise<void> };

/** Turns a drawing into a PNG of that width. Texts in it need the files of their fonts. */
export async function paint(svg: string, width: number, fontBuffers: Uint8Array[] = []): Promise<Uint8Array> {
  await (shared.drawingCode ??= readFile(code).then((bytes) => initWasm(bytes)));
  return new Resvg(svg, { fitTo: { mode: 'width', value: width }, font: { fontBuffers } }).render().asPng();
}
