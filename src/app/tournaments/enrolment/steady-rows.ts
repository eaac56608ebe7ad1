import { computed, type Signal, untracked } from '@angular/core';

/**
 * Gives the rows of a table in an order that changes when they are sorted or loaded, but not with a switch in one of
 * them: no row moves from under the pointer.
 * @param sorted gives the rows as the user has sorted them, and leaves the list itself as it is
 */
export function steadyRows<Row extends { readonly id: number }>(
  rows: Signal<readonly Row[]>,
  isLoading: Signal<boolean>,
  sorted: (rows: readonly Row[]) => readonly Row[],
): Signal<Row[]> {
  const order = computed(() => {
    isLoading();
    return sorted(untracked(rows)).map(({ id }) => id);
  });
  return computed(() => {
    const places = new Map(order().map((id, place) => [id, place]));
    return rows().toSorted((one, other) => (places.get(one.id) ?? 0) - (places.get(other.id) ?? 0));
  });
}
