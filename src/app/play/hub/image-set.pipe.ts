import { inject, Pipe, type PipeTransform } from '@angular/core';
import { AssetUrlService } from '#app/core/platform/asset-url.service';

/** The browser takes the first format that it knows. Older ones can't choose, and some know JPEG alone. */
const formats = globalThis.CSS?.supports('background-image', 'image-set(url("a") type("image/png"))')
  ? ['avif', 'webp', 'jpeg']
  : ['jpeg'];

/** A background picture in all formats that it is kept in. */
@Pipe({ name: 'imageSet' })
export class ImageSetPipe implements PipeTransform {
  private readonly assets = inject(AssetUrlService);

  /** @param path of the JPEG picture */
  transform(path: string | null | undefined): string {
    if (!path) return '';
    const picture = (format: string) =>
      `url("${this.assets.of(format === 'jpeg' ? path : path.replace(/\.jpg$/, `.${format}`))}")`;
    if (formats.length === 1) return picture(formats[0]);
    return `image-set(${formats.map((format) => `${picture(format)} type("image/${format}")`).join(', ')})`;
  }
}
