import { computed, linkedSignal, type Signal } from '@angular/core';

/** How many rows are drawn at first, and how many more when somebody scrolls near the last one. */
const rowsAtOnce = 50;

/**
 * Draws the rows of a long list only as far as it is scrolled: thousands at once would block the page for seconds.
 * @param inSight index of a row that must be drawn from the beginning; -1 if there is none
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
