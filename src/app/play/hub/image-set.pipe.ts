import { inject, Pipe, type PipeTransform } from '@angular/core';
import { AssetUrlService } from '#app/core/platform/asset-url.service';

const formats = ['avif', 'webp', 'jpeg'];

/** A background picture in three formats; the browser takes the first that it knows. */
@Pipe({ name: 'imageSet' })
export class ImageSetPipe implements PipeTransform {
  private readonly assets = inject(AssetUrlService);

  /** @param path of the JPEG picture */
  transform(path: string | null | undefined): string {
    if (!path) return '';
    const candidates = formats.map((format) => {
      const file = format === 'jpeg' ? path : path.replace(/\.jpg$/, `.${format}`);
      return `url("${this.assets.of(file)}") type("image/${format}")`;
    });
    return `image-set(${candidates.join(', ')})`;
  }
}
