import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { once } from '#app/core/platform/once';

/** A picture for a document: the path of an asset, or a JPEG or PNG file. */
export type PictureSource = string | Blob;

/** Whether a picture's file is a JPEG, which all begin with these two bytes. */
export const isJpeg = (file: Uint8Array): boolean => file[0] === 0xff && file[1] === 0xd8;

/** The pictures and fonts that documents are made of; each is fetched once, however many documents use it. */
@Service()
export class DocumentAssetsService {
  private readonly appInfo = inject(AppInfoService);
  private readonly http = inject(HttpClient);

  private readonly fetched = once(async (path: string) => {
    const file = await firstValueFrom(this.http.get(this.appInfo.pictureFor(path), { responseType: 'blob' }));
    // Hosts of the client answer an unknown address with its start page.
    if (file.type.startsWith('text/html')) throw new Error(`There is no file ${path}`);
    return file;
  });

  async file(source: string | Blob): Promise<Blob> {
    return typeof source === 'string' ? this.fetched(source) : source;
  }

  async bytes(source: string | Blob): Promise<Uint8Array<ArrayBuffer>> {
    return new Uint8Array(await (await this.file(source)).arrayBuffer());
  }
}
