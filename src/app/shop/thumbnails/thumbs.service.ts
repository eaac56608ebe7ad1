import { Service } from '@angular/core';
import { environment } from '#env';
import { pngOf } from '#app/shop/downloads/png-of';
import { cut, type Cutting, noCutting, type ThumbReply, type ThumbRequest } from './crop';

interface ThumbResult {
  /** The address of the thumbnail. It works until the page is reloaded. */
  url: string;
  /** Width and height in pixels. */
  side: number;
}

/** The worker has so many pictures at a time, so that it can cut one while others are loading. */
const cutAtOnce = 4;
/**
 * About as many tiles as are in and near the window. Pictures that were asked for earlier have been scrolled past, and
 * can wait.
 */
const screenful = 60;

/**
 * Makes thumbnails of items. The picture of an item is as large as the whole avatar, and is cut down to the item once.
 */
@Service()
export class ThumbsService {
  private readonly cache = new Map<string, Promise<ThumbResult | null>>();
  private readonly finished = new Map<string, ThumbResult>();
  private readonly pending = new Map<number, (cutting: Cutting) => void>();
  /** Requests that the worker hasn't been given yet. */
  private readonly waiting: ThumbRequest[] = [];
  private requestId = 0;
  private scanQueue: Promise<unknown> = Promise.resolve();
  /**
   * Undefined until the first thumbnail is made. Null if there can be no worker, and the page has to cut the pictures
   * itself.
   */
  private worker: Worker | null | undefined;

  /**
   * Makes the thumbnail of a picture. Gives null if the picture is empty, nearly full or can't be loaded, and never
   * rejects.
   */
  thumb(image: string): Promise<ThumbResult | null> {
    if (!this.cache.has(image))
      this.cache.set(
        image,
        this.make(image).catch(() => null),
      );
    return this.cache.get(image)!;
  }

  /** Gives a thumbnail that exists already, so that a tile can show it at once. */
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
    // The addresses that the worker has made stop working with it.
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

  /**
   * Cuts a picture on the page. Several pictures can load at once, but they are cut one by one, so that the page can
   * answer in between.
   */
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
