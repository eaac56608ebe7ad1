import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';

/** A picture for a document: the path of an asset, or a JPEG or PNG file. */
export type PictureSource = string | Blob;

/** Whether a picture's file is a JPEG, which all begin with these two bytes. */
export const isJpeg = (file: Uint8Array): boolean => file[0] === 0xff && file[1] === 0xd8;

/** Works each key's value out once. A failure is forgotten, so that the next download tries again. */
export function once<Key, Value>(make: (key: Key) => Promise<Value>): (key: Key) => Promise<Value> {
  const made = new Map<Key, Promise<Value>>();
  return (key) => {
    let value = made.get(key);
    if (!value) {
      value = make(key);
      made.set(key, value);
      value.catch(() => made.delete(key));
    }
    return value;
  };
}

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
