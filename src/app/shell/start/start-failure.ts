import { configForHost } from '#app/core/config/product-config';

declare global {
  interface Window {
    /** Puts a way to start again in the place of the boot splash. The start page has it, for scripts that don't come. */
    showStartFailure?(productName?: string): void;
  }
}

export function showStartFailure(): void {
  window.showStartFailure?.(configForHost(location.hostname).name);
}
