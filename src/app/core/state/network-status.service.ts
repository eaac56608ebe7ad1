import { Service, signal } from '@angular/core';

@Service()
export class NetworkStatusService {
  private readonly isOnline = signal(navigator.onLine);
  private following = false;

  get online(): boolean {
    return this.isOnline();
  }

  setOnline(online: boolean): void {
    this.isOnline.set(online);
  }

  /** Follows the browser's network events; in the phone app the phone's own events set the value instead. */
  init(): void {
    if (this.following) return;
    this.following = true;
    this.setOnline(navigator.onLine);
    addEventListener('online', () => this.setOnline(true));
    addEventListener('offline', () => this.setOnline(false));
  }
}
