import { DestroyRef, DOCUMENT, inject } from '@angular/core';
import { NoticesService } from '#app/core/display/notices.service';
import { isMissingCode } from '#app/core/platform/missing-code';

/** Milliseconds after a press in which missing code is taken to be what the press asked for. */
const WAITING_MS = 10_000;

/**
 * Tells the user when a press needs code that can't be had, and nothing else has said so. Call it once, where you
 * inject.
 */
export function tellMissingCode(): void {
  const notices = inject(NoticesService);
  const window = inject(DOCUMENT).defaultView!;
  const stop = new AbortController();
  let pressedAt = -WAITING_MS;
  const notePress = () => (pressedAt = performance.now());
  const tell = ({ reason }: PromiseRejectionEvent) => {
    if (isMissingCode(reason) && performance.now() - pressedAt <= WAITING_MS) void notices.missingCode(reason);
  };
  window.addEventListener('click', notePress, { capture: true, signal: stop.signal });
  window.addEventListener('unhandledrejection', tell, { signal: stop.signal });
  inject(DestroyRef).onDestroy(() => stop.abort());
}
