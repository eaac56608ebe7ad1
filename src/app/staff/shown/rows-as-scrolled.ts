import { computed, linkedSignal, type Signal } from '@angular/core';

/** So many are drawn at first, and again whenever somebody comes near the last. */
const rowsAtOnce = 50;

/**
 * The rows of a long list that scrolls in an area of its own: thousands at a time would hold the page for seconds.
 * @param inSight the place of a row that has to be there from the start
 */
export function rowsAsScrolled<Row>(all: Signal<readonly Row[]>, inSight: () => number = () => 0) {
  const drawn = linkedSignal({ source: all, computation: () => inSight() + rowsAtOnce });
  return {
    rows: computed(() => all().slice(0, drawn())),
    drawMore({ scrollTop, clientHeight, scrollHeight }: HTMLElement): void {
      const isNearEnd = scrollHeight - scrollTop < 3 * clientHeight;
      if (isNearEnd && drawn() < all().length) drawn.update((count) => count + rowsAtOnce);
    },
  };
}
