import { inject, Service } from '@angular/core';
import { environment } from '#env';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { AppStore } from '#app/core/state/app.store';

/** The app's own folder on the phone, as the plugin names it. */
const folder = 'DATA';
/** Pictures kept in memory, enough for some thirty avatars: in a live game classmates come and go all the time. */
const mostRecent = 300;

/**
 * Fetches the pictures that avatars are made of. The phone app keeps those of its user for times without a connection.
 */
@Service()
export class LayerPicturesService {
  private readonly store = inject(AppStore);
  private readonly files = inject(PhoneService).plugin('Filesystem');

  /** The pictures used most recently by their names; the latest is last. */
  private readonly recent = new Map<string, Promise<HTMLImageElement>>();

  /**
   * Rejects when the picture can't be had.
   * @param own has the phone app keep it, for times without a connection
   */
  async load(size: number, file: string, own: boolean): Promise<HTMLImageElement> {
    const name = `${size}-${file}`;
    const loading = this.recent.get(name) ?? this.fetch(name);
    this.recent.delete(name);
    this.recent.set(name, loading);
    if (this.recent.size > mostRecent) this.recent.delete(this.recent.keys().next().value!);
    try {
      const picture = await loading;
      if (own) void this.keep(name, picture);
      return picture;
    } catch (failure) {
      this.recent.delete(name);
      throw failure;
    }
  }

  private async fetch(name: string): Promise<HTMLImageElement> {
    const kept = this.store.offline ? await this.read(name) : null;
    return this.decode(kept ?? environment.avatarPrefix + name);
  }

  /** Asks for the picture with `crossOrigin`: without it, the browser would refuse to save the drawing as a file. */
  private decode(source: string): Promise<HTMLImageElement> {
    return new Promise((resolve, reject) => {
      const picture = new Image();
      picture.crossOrigin = 'anonymous';
      picture.onload = () => resolve(picture);
      picture.onerror = () => reject(new Error(`No picture at ${source.slice(0, 80)}`));
      picture.src = source;
    });
  }

  private async read(path: string): Promise<string | null> {
    const file = await this.files?.readFile({ path, directory: folder }).catch(() => null);
    return file ? `data:image/png;base64,${file.data}` : null;
  }

  private async keep(path: string, picture: HTMLImageElement): Promise<void> {
    if (!this.files || (await this.read(path))) return;
    const copy = document.createElement('canvas');
    copy.width = picture.naturalWidth;
    copy.height = picture.naturalHeight;
    copy.getContext('2d')?.drawImage(picture, 0, 0);
    const [, data] = copy.toDataURL().split(',');
    await this.files.writeFile({ path, data, directory: folder }).catch((error) => console.warn('write file', error));
  }
}
