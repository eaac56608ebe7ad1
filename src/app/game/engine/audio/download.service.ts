import { inject, Service } from '@angular/core';
import localforage from 'localforage';
import { answerOf } from '#app/core/net/clients/answer-of';
import { StorageService } from '#app/core/storage/storage.service';
import { AudioApi } from './audio.api';
import type { MusicTrack } from './sound-assets';

export const musicListKey = 'fileList';

/** Keeps the music list and the tracks on the device. */
@Service()
export class DownloadService {
  private readonly api = inject(AudioApi);
  private readonly storage = inject(StorageService);

  async downloadFileList(): Promise<MusicTrack[]> {
    const list = await answerOf(this.api.fileList());
    this.keep(musicListKey, list);
    return list;
  }

  /** The track from the device, or else from the network; null without a track. */
  async downloadAudioFile(track: MusicTrack | null | undefined): Promise<Blob | null> {
    if (!track) return null;
    const stored = await this.storage.getItem<Blob>(track.filename).catch(() => null);
    if (stored) return stored;
    const file = await answerOf(this.api.downloadFile(track.filename));
    if (this.checkIfCanSave()) this.keep(track.filename, file);
    return file;
  }

  /** False where the browser has only local storage, which is small and needed for games that wait to be sent. */
  checkIfCanSave(): boolean {
    return this.storage.getDriver() !== localforage.LOCALSTORAGE;
  }

  private keep(key: string, value: unknown): void {
    this.storage.setItem(key, value).catch((failure) => console.warn(`${key} not kept on the device`, failure));
  }
}
