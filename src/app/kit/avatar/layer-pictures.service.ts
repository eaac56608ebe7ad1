import { inject, Service } from '@angular/core';
import { environment } from '#env';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { AppStore } from '#app/core/state/app.store';

const folder = 'DATA';

/** Fetches the pictures that avatars are made of. The phone app keeps those of its user for times without a connection. */
@Service()
export class LayerPicturesService {
  private readonly store = inject(AppStore);
  private readonly files = inject(PhoneService).plugin('Filesystem');

  /** Pictures are asked for so that the drawing can still be saved as a file. Fails when there is none. */
  async load(size: number, file: string, own: boolean): Promise<HTMLImageElement> {
    const name = `${size}-${file}`;
    const address = environment.avatarPrefix + name;
    const kept = this.store.offline ? await this.read(name) : null;
    const picture = await this.decode(kept ?? address);
    if (own && !kept) void this.keep(name, picture);
    return picture;
  }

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
    const [, data] = copy.toDataURL('image/png', 1).split(',');
    await this.files.writeFile({ path, data, directory: folder }).catch((error) => console.warn('write file', error));
  }
}
