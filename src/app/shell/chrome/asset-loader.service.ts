import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { BehaviorSubject, catchError, forkJoin, of, shareReplay, type Observable } from 'rxjs';
import { AssetUrlService } from '#app/core/platform/asset-url.service';

const criticalAssets = ['images/app-logo.svg', 'images/splash-screen.png', 'icons/favicon.ico'];

/** Fetches pictures, videos and sounds, each once for as long as the client runs. */
@Service()
export class AssetLoaderService {
  private readonly http = inject(HttpClient);
  private readonly addresses = inject(AssetUrlService);
  private readonly assetLoadingMap = new Map<string, Observable<Blob>>();

  /** True once the assets of the first screens are here, or can't be had. */
  readonly assetsLoaded$ = new BehaviorSubject(false);

  constructor() {
    this.preloadCriticalAssets();
  }

  buildAssetUrl(path: string): string {
    return this.addresses.of(path);
  }

  /** Asks for each path only once, whoever wants it and how often. */
  getAssetAsObservable(path: string): Observable<Blob> {
    let asset = this.assetLoadingMap.get(path);
    if (!asset) {
      asset = this.http.get(this.buildAssetUrl(path), { responseType: 'blob' }).pipe(shareReplay(1));
      this.assetLoadingMap.set(path, asset);
    }
    return asset;
  }

  preloadCriticalAssets(): void {
    const assets = criticalAssets.map((name) => {
      // Beside the page they lie below "assets"; the phone app's asset server has them at its root.
      const path = this.addresses.of(name) === name ? `assets/${name}` : name;
      return this.getAssetAsObservable(path).pipe(
        catchError((error) => {
          console.warn(`Failed to preload asset: ${path}`, error);
          return of(null);
        }),
      );
    });
    forkJoin(assets).subscribe(() => this.assetsLoaded$.next(true));
  }

  // No screen asks for what follows yet

  getMobileAssetsUrl(): string {
    return this.addresses.mobileBase();
  }
}
