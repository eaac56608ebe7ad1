import type { WritableResource } from '@angular/core';

/**
 * Loads anew what somebody has just changed. `reload()` alone does nothing while a load is under way, and that one's
 * answer is older than the change.
 */
export function reloadAfterChange<T>(resource: WritableResource<T> & { reload(): boolean }): void {
  // Setting a value ends the load; what was shown stays until the next answer.
  if (resource.isLoading()) resource.set(resource.hasValue() ? resource.value() : (undefined as T));
  resource.reload();
}
