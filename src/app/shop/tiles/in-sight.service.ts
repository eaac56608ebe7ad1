import { Service } from '@angular/core';

/** Tells when an element comes near the window, or into it. One observer for each serves all tiles. */
@Service()
export class InSightService {
  private readonly watchers = { near: watcher(500), inside: watcher(0) };
  private lastScroll = 0;

  constructor() {
    addEventListener('scroll', () => (this.lastScroll = performance.now()), { passive: true });
  }

  /** Returns what ends the waiting. */
  once(element: Element, sight: 'near' | 'inside', seen: () => void): () => void {
    return this.watchers[sight](element, seen);
  }

  /** Whether the page has moved within so many milliseconds. */
  hasScrolled(within: number): boolean {
    return performance.now() - this.lastScroll < within;
  }
}

/** @param margin pixels around the window */
function watcher(margin: number): (element: Element, seen: () => void) => () => void {
  const waiting = new Map<Element, () => void>();
  const forget = (element: Element) => {
    if (waiting.delete(element)) observer.unobserve(element);
  };
  const observer = new IntersectionObserver(
    (entries) => {
      for (const { target } of entries.filter(({ isIntersecting }) => isIntersecting)) {
        waiting.get(target)?.();
        forget(target);
      }
    },
    { rootMargin: `${margin}px` },
  );
  return (element, seen) => {
    waiting.set(element, seen);
    observer.observe(element);
    return () => forget(element);
  };
}
