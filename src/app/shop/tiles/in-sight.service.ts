import { Service } from '@angular/core';

/** Tells when an element comes near the window. One observer serves all tiles. */
@Service()
export class InSightService {
  private readonly waiting = new Map<Element, () => void>();
  private readonly observer =
    typeof IntersectionObserver === 'undefined'
      ? null
      : new IntersectionObserver(
          (entries) => {
            for (const { target, isIntersecting } of entries) {
              if (!isIntersecting) continue;
              this.waiting.get(target)?.();
              this.forget(target);
            }
          },
          { rootMargin: '400px' },
        );

  once(element: Element, seen: () => void): void {
    if (!this.observer) return seen();
    this.waiting.set(element, seen);
    this.observer.observe(element);
  }

  forget(element: Element): void {
    this.waiting.delete(element);
    this.observer?.unobserve(element);
  }
}
