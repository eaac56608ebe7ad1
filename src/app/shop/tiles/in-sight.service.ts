import { Service } from '@angular/core';

/** The page rests when it hasn't been scrolled for so many milliseconds. */
const rest = 300;

/**
 * Tells when an element comes near the window, and when it is in the window while the page rests. All tiles share two
 * observers.
 */
@Service()
export class InSightService {
  /** Calls back once when an element comes near the window. Gives a function that ends the waiting. */
  readonly near = watcher(500);
  private readonly whenInside = watcher(0);
  private readonly waiting = new Map<() => void, number>();
  private lastScroll = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    addEventListener('scroll', () => (this.lastScroll = performance.now()), { passive: true });
  }

  /** Calls back once when an element is in the window and the page rests. Gives a function that ends the waiting. */
  atRest(element: Element, seen: () => void): () => void {
    let stop = this.nextRest(() => {
      // The element is observed only from now on, since most tiles are scrolled past before.
      stop = this.whenInside(element, () => {
        if (performance.now() - this.lastScroll > rest) seen();
        else stop = this.atRest(element, seen);
      });
    });
    return () => stop();
  }

  private nextRest(then: () => void): () => void {
    this.waiting.set(then, performance.now());
    this.timer ??= setTimeout(() => this.look(), rest);
    return () => this.waiting.delete(then);
  }

  private look(): void {
    const rested = performance.now() - rest;
    for (const [then, since] of this.waiting) {
      if (Math.max(since, this.lastScroll) > rested) continue;
      this.waiting.delete(then);
      then();
    }
    this.timer = this.waiting.size ? setTimeout(() => this.look(), rest / 2) : undefined;
  }
}

/**
 * Calls back when elements come into the window.
 * @param margin pixels around the window that count as part of it
 */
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
