import { inject, Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import type { GameAssets } from '#app/game/engine/catalogue/game-mode-settings';
import { VideoCache } from './video-cache';

interface AssetPreloadStatus {
  loaded: boolean;
  loading: boolean;
  /** What the last attempt failed with. */
  error?: unknown;
}

/** Loads a game's first and last pictures while the pupil still reads its preview. */
@Service()
export class AssetPreloadService {
  private readonly assets = inject(AssetUrlService);
  private readonly videos = new VideoCache();

  /** Each picture's status by its address. Every change is a new map. */
  readonly preloadStatus = new BehaviorSubject<ReadonlyMap<string, AssetPreloadStatus>>(new Map());

  /** Never fails, and asks for no picture that is there or on its way. */
  async preloadGameAssets(assets?: GameAssets): Promise<void> {
    if (!assets) return;
    const { introStartScreen, introEndScreen, outroStartScreen, outroEndScreen } = assets;
    const urls = [introStartScreen, introEndScreen, outroStartScreen, outroEndScreen]
      .filter((path): path is string => !!path)
      .map((path) => this.assets.of(path))
      .filter((url) => !this.isAssetPreloaded(url) && !this.isAssetLoading(url));
    try {
      await Promise.all(urls.map((url) => this.preloadImage(url)));
    } catch (failure) {
      console.error('Error preloading assets:', failure);
    }
  }

  isAssetPreloaded(url: string): boolean {
    return this.statusOf(url).loaded;
  }

  isAssetLoading(url: string): boolean {
    return this.statusOf(url).loading;
  }

  private statusOf(url: string): AssetPreloadStatus {
    return this.preloadStatus.value.get(url) ?? { loaded: false, loading: false };
  }

  private async preloadImage(url: string): Promise<void> {
    this.updateStatus(url, { loaded: false, loading: true });
    try {
      await new Promise((resolve, reject) => {
        const image = new Image();
        image.onload = resolve;
        image.onerror = reject;
        image.src = url;
      });
      this.updateStatus(url, { loaded: true, loading: false });
    } catch (error) {
      this.updateStatus(url, { loaded: false, loading: false, error });
      throw error;
    }
  }

  private updateStatus(url: string, status: AssetPreloadStatus): void {
    this.preloadStatus.next(new Map(this.preloadStatus.value).set(url, status));
  }

  // No screen asks for what follows yet

  /** The status now; it does not follow later changes. */
  getPreloadStatus(url: string): BehaviorSubject<AssetPreloadStatus> {
    return new BehaviorSubject(this.statusOf(url));
  }

  clearIndexedDBCache(): Promise<void> {
    return this.videos.clear();
  }
}
