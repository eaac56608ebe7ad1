import { Service } from '@angular/core';
import { environment } from '#env';
import { pngOf } from '#app/shop/downloads/png-of';
import { cut, type Cutting, noCutting, type ThumbReply, type ThumbRequest } from './crop';

interface ThumbResult {
  /** Valid for as long as the client runs. */
  url: string;
  /** Pixels. */
  side: number;
}

/** The worker's pictures at one time: while some load, another is cut. */
const cutAtOnce = 4;
/** About the tiles in and near the window. What was asked for before them has been scrolled past, and can wait. */
const screenful = 60;

/** An item's picture is a layer as large as the whole avatar. This cuts it down to the item, once for each picture. */
@Service()
export class ThumbsService {
  private readonly cache = new Map<string, Promise<ThumbResult | null>>();
  private readonly finished = new Map<string, ThumbResult>();
  private readonly pending = new Map<number, (cutting: Cutting) => void>();
  /** Not yet with the worker. */
  private readonly waiting: ThumbRequest[] = [];
  private requestId = 0;
  private scanQueue: Promise<unknown> = Promise.resolve();
  /** Undecided until the first picture; null where the page must cut by itself. */
  private worker: Worker | null | undefined;

  /** Never rejects: null for a picture that is empty, nearly full, or can't be had. */
  thumb(image: string): Promise<ThumbResult | null> {
    if (!this.cache.has(image))
      this.cache.set(
        image,
        this.make(image).catch(() => null),
      );
    return this.cache.get(image)!;
  }

  /** A thumbnail that is there already, so that a tile need not show the whole picture first. */
  ready(image: string): ThumbResult | null {
    return this.finished.get(image) ?? null;
  }

  private async make(image: string): Promise<ThumbResult | null> {
    if (this.worker === undefined) this.worker = this.startWorker();
    const url = environment.avatarPrefix + image;
    const { thumb, side } = await (this.worker ? this.cropInWorker(this.worker, url) : this.cropHere(url));
    if (thumb) this.finished.set(image, { url: thumb, side });
    return this.ready(image);
  }

  private startWorker(): Worker | null {
    if (!['Worker', 'OffscreenCanvas', 'createImageBitmap'].every((name) => Reflect.get(globalThis, name))) return null;
    try {
      const worker = new Worker(new URL('./thumbnail.worker', import.meta.url), { type: 'module' });
      worker.onmessage = ({ data }: MessageEvent<ThumbReply>) => {
        this.pending.get(data.id)?.(data);
        this.pending.delete(data.id);
        this.feed(worker);
      };
      worker.onerror = () => this.dropWorker();
      return worker;
    } catch {
      return null;
    }
  }

  private dropWorker(): void {
    this.worker?.terminate();
    this.worker = null;
    // Its pictures have gone with it.
    this.cache.clear();
    this.finished.clear();
    for (const complete of this.pending.values()) complete(noCutting);
    this.pending.clear();
    this.waiting.length = 0;
  }

  private cropInWorker(worker: Worker, url: string): Promise<Cutting> {
    return new Promise((complete) => {
      const id = ++this.requestId;
      this.pending.set(id, complete);
      this.waiting.push({ id, url });
      this.feed(worker);
    });
  }

  private feed(worker: Worker): void {
    while (this.waiting.length && this.pending.size - this.waiting.length < cutAtOnce) {
      const next = this.waiting.findIndex(({ id }) => id > this.requestId - screenful);
      worker.postMessage(this.waiting.splice(Math.max(next, 0), 1)[0]);
    }
  }

  /** Pictures load side by side, but are read one at a time, with the page's own work in between. */
  private async cropHere(url: string): Promise<Cutting> {
    const picture = Object.assign(new Image(), { crossOrigin: 'anonymous' });
    await new Promise((onload, onerror) => Object.assign(picture, { onload, onerror, src: url }));
    const scan = this.scanQueue.then(async () => {
      await new Promise((resolve) => setTimeout(resolve));
      const square = cut(picture, (width, height) =>
        Object.assign(document.createElement('canvas'), { width, height }),
      );
      return square ? { thumb: URL.createObjectURL(await pngOf(square)), side: square.width } : noCutting;
    });
    this.scanQueue = scan.catch(() => undefined);
    return scan;
  }
}
