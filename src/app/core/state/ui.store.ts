import { Service } from '@angular/core';
import { signalFields } from './signal-fields';

/** The shell's own flags, needed before and without a session. */
@Service()
export class UiStore extends signalFields(() => ({
  /** A part of the interface is being fetched. */
  loading: false,
  /** Path and query to open after sign-in. */
  redirectUrl: null as string | null,
  isMobileNavbarVisible: false,
  /** Start-up and the session check have finished. */
  ready: false,
  /** The content fills the window, without a toolbar. */
  fullHeight: true,
  sidebar: true,
  /** Another device or tab has taken the session over. */
  disabled: false,
  /** Persistent storage failed its probe at start-up. */
  storageDegraded: false,
  /** The notice about failed storage shows. */
  storageNotice: false,
})) {
  setLoading(loading: boolean): void {
    this.loading = loading;
  }
  setRedirectUrl(url: string | null): void {
    this.redirectUrl = url;
  }
  setMobileNavbarVisible(visible: boolean): void {
    this.isMobileNavbarVisible = visible;
  }
  setReady(ready: boolean): void {
    this.ready = ready;
  }
  setFullHeight(fullHeight: boolean): void {
    this.fullHeight = fullHeight;
  }
  setSidebar(sidebar: boolean): void {
    this.sidebar = sidebar;
  }
  setDisabled(disabled: boolean): void {
    this.disabled = disabled;
  }
  setStorageDegraded(degraded: boolean): void {
    this.storageDegraded = degraded;
  }
  setStorageNotice(shown: boolean): void {
    this.storageNotice = shown;
  }
}
