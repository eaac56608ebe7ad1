import { inject, Service } from '@angular/core';
import { catchError, type Observable } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { MusicTrack } from './sound-assets';

const trackType = 'audio/mpeg';

@Service()
export class AudioApi {
  private readonly qlvoApi = inject(QlvoApi);

  fileList(): Observable<MusicTrack[]> {
    return this.qlvoApi.post('read', {}, 'Audio', 'files');
  }

  /** Fetches a track from the client's own files, or from the service where the client has none of that name. */
  downloadFile(filename: string): Observable<Blob> {
    return this.qlvoApi
      .getFileDirectUrl(`/assets/music/${encodeURIComponent(filename)}`, trackType)
      .pipe(catchError(() => this.qlvoApi.getFile({ filename }, 'Audio', 'downloadFile', trackType)));
  }
}
