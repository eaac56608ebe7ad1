import { computed, effect, linkedSignal, type Signal, untracked } from '@angular/core';

/** Tiles that are added in one frame. */
const batch = 6;

/**
 * The part of a long list that is drawn by now: its head at once, and after a pause the rest, a little with each frame, so
 * that the page keeps scrolling. Call it where you inject.
 * @param startsAnew when its value changes, the list is another one
 * @param pause milliseconds
 */
export function drawnByAndBy<T>(
  items: Signal<readonly T[]>,
  startsAnew: Signal<unknown>,
  head: number,
  pause: number,
): Signal<readonly T[]> {
  const limit = linkedSignal({ source: startsAnew, computation: () => head });
  effect((onCleanup) => {
    startsAnew();
    let frame = 0;
    const grow = () => {
      const next = untracked(limit) + batch;
      const isWhole = next >= untracked(items).length;
      limit.set(isWhole ? Infinity : next);
      if (!isWhole) frame = requestAnimationFrame(grow);
    };
    const timer = setTimeout(grow, pause);
    onCleanup(() => {
      clearTimeout(timer);
      cancelAnimationFrame(frame);
    });
  });
  return computed(() => items().slice(0, limit()));
}
