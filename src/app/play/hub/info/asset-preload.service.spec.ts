/*
 * Tests the preloading of game pictures and the expiry of cached videos. The picture tests replace
 * the browser's Image with a fake that notes each address and answers from the set of missing
 * ones, so two visits can be told apart by what was asked for. The video test works on a database
 * that it opens beside the cache, and plants entries on both sides of the age limit.
 */
import { TestBed } from '@angular/core/testing';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import type { GameAssets } from '#app/game/engine/catalogue/game-mode-settings';
import { AssetPreloadService } from './asset-preload.service';
import { VideoCache } from './video-cache';

describe('AssetPreloadService', () => {
  const asked: string[] = [];
  const missing = new Set<string>();

  beforeEach(() => {
    asked.length = 0;
    missing.clear();
    class FakeImage {
      onload?: () => void;
      onerror?: (event: string) => void;
      set src(url: string) {
        asked.push(url);
        // The answer comes in a microtask, after the assignment has returned, as a real picture
        // never answers within it.
        queueMicrotask(() => (missing.has(url) ? this.onerror?.('gone') : this.onload?.()));
      }
    }
    vi.stubGlobal('Image', FakeImage);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      providers: [{ provide: AssetUrlService, useValue: { of: (path: string) => `base/${path}` } }],
    });
  });

  afterEach(() => vi.unstubAllGlobals());

  it('loads each picture once, and tries a missing one again at the next visit', async () => {
    const service = TestBed.inject(AssetPreloadService);
    // The false path and the absent fourth one are both filtered out, which leaves two addresses.
    const assets = { introStartScreen: 'a', introEndScreen: 'b', outroStartScreen: false } as unknown as GameAssets;
    missing.add('base/a');
    await service.preloadGameAssets(assets);
    expect(asked).toEqual(['base/a', 'base/b']);
    // Loading ends for the caller at the first failure, so the other picture's status may still be
    // on its way.
    await vi.waitFor(() => expect(service.isAssetPreloaded('base/b')).toBe(true));
    expect(service.getPreloadStatus('base/a').value).toEqual({ loaded: false, loading: false, error: 'gone' });

    missing.clear();
    await service.preloadGameAssets(assets);
    // Only the failed picture is asked for again; 'base/b' is already loaded.
    expect(asked).toEqual(['base/a', 'base/b', 'base/a']);
    expect(service.isAssetPreloaded('base/a')).toBe(true);
  });
});

describe('VideoCache', () => {
  const open = () =>
    new Promise<IDBDatabase>((resolve) => {
      // There is no upgrade handler here, so a VideoCache must have set up the 'videos' store
      // beforehand.
      const request = indexedDB.open('qlvo-video-cache', 1);
      request.onsuccess = () => resolve(request.result);
    });
  const urls = (database: IDBDatabase) =>
    new Promise<IDBValidKey[]>((resolve) => {
      const request = database.transaction('videos').objectStore('videos').getAllKeys();
      request.onsuccess = () => resolve(request.result);
    });

  it('drops videos of a week ago when it opens, and all of them on demand', async () => {
    const now = Date.now();
    // A frozen clock makes the one-millisecond boundary below exact.
    vi.spyOn(Date, 'now').mockReturnValue(now);
    new VideoCache();
    const database = await open();
    const videos = database.transaction('videos', 'readwrite').objectStore('videos');
    // 604_800_000 ms is 7 × 24 hours: an entry of exactly that age goes, one a millisecond younger
    // stays.
    videos.add({ url: 'old', timestamp: now - 604_800_000 });
    videos.add({ url: 'young', timestamp: now - 604_799_999 });

    const cache = new VideoCache();
    // The constructor can't be awaited, so the test polls until the old entry is gone.
    await vi.waitFor(async () => expect(await urls(database)).toEqual(['young']));
    await cache.clear();
    expect(await urls(database)).toEqual([]);
  });
});
