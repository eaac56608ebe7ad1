import { inject, Service, signal } from '@angular/core';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import { AppStore } from '#app/core/state/app.store';

export interface VideoSource {
  src: string;
  type: 'video/mp4' | 'video/webm';
}

const edgeBrowser = () => navigator.userAgent.includes('Edg');

/** Finds out whether and in which form the browser can show the clips before and after a game. */
@Service()
export class CountdownVideosService {
  private readonly assetUrl = inject(AssetUrlService);
  private readonly store = inject(AppStore);

  /**
   * True once a clip has failed. From then on the client counts down without clips, until somebody signs in; the user's
   * setting stays as it is.
   */
  readonly failed = signal(false);

  constructor() {
    this.store.isLoggedIn$.subscribe(() => this.failed.set(false));
  }

  /** The encodings of one clip that the browser can play, the best one first. */
  sourcesOf(paths: readonly string[]): VideoSource[] {
    return paths
      .filter((path) => !path.includes('.h265.') || playsH265())
      .map((path) => ({ path, priority: priorityOf(path) }))
      .sort((a, b) => b.priority - a.priority)
      .map(({ path }) => ({ src: this.assetUrl.of(path), type: isWebm(path) ? 'video/webm' : 'video/mp4' }));
  }
}

const isWebm = (path: string) => path.toLowerCase().endsWith('.webm');

/** The encoding with the highest number is tried first; Edge gets H.264 before H.265. There are no WebM clips yet. */
function priorityOf(path: string): number {
  if (isWebm(path)) return 3;
  if (path.includes('.h264.')) return edgeBrowser() ? 2 : 1;
  if (path.includes('.h265.')) return edgeBrowser() ? 1 : 2;
  return 0;
}

/** The browser must be asked, for one without the codec may show a blank picture and report no error. */
const playsH265 = () => !!document.createElement('video').canPlayType?.('video/mp4; codecs="hvc1.1.6.L93.B0"');
