import { Service, signal } from '@angular/core';

@Service()
export class NetworkStatusService {
  private readonly isOnline = signal(navigator.onLine);
  private following = false;

  /** When the connection last came back, in milliseconds; 0 while it has never been away. */
  backSince = 0;

  get online(): boolean {
    return this.isOnline();
  }

  setOnline(online: boolean): void {
    if (online && !this.isOnline()) this.backSince = Date.now();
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
