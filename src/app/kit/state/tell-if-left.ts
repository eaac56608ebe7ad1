import { DestroyRef, inject } from '@angular/core';
import { NoticesService } from '#app/core/display/notices.service';
import type { Phrase } from '#app/core/display/wording';
import { AppStore } from '#app/core/state/app.store';

/** What has stood on the screen for less was hardly read. */
const READ_AFTER_MS = 1000;

/**
 * Gives a function for failures that the screen shows itself: it tells of them in an alert if the user has left the
 * screen, or leaves it before they can have read them there. `action()` does so for its own. Call it where you inject.
 */
export function injectTellIfLeft(): (error: unknown, text: Phrase | string, isCurrent?: () => boolean) => void {
  const notices = inject(NoticesService);
  const screen = inject(DestroyRef);
  const store = inject(AppStore);
  const userId = store.user?.id;

  return (error, text, isCurrent = () => true) => {
    const message = typeof text === 'string' ? { key: 'failure.refused', params: { message: text } } : text;
    const tell = () => {
      // Whoever uses the device next isn't told of it.
      const isOthers = !!userId && userId !== store.user?.id;
      if (!isOthers && isCurrent()) void notices.failure(error, { title: { key: 'failure.title' }, message });
    };
    if (screen.destroyed) return tell();
    const drop = screen.onDestroy(tell);
    // While the next page is being fetched, this one is hidden.
    const check = () => void setTimeout(() => (store.loading ? check() : drop()), READ_AFTER_MS);
    check();
  };
}
