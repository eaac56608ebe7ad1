import type { WritableResource } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';

type Reloadable<T> = WritableResource<T> & { reload(): boolean };

/** Milliseconds. Nobody looks at a form that is saved for longer. */
const patienceMs = 3000;

/**
 * Loads anew what somebody has just changed. `reload()` alone does nothing while a load is under way, and that one's
 * answer is older than the change.
 */
export function reloadAfterChange<T>(resource: Reloadable<T>): void {
  // Setting a value ends the load; what was shown stays until the next answer.
  if (resource.isLoading()) resource.set(resource.hasValue() ? resource.value() : (undefined as T));
  resource.reload();
}

/**
 * Shows what a form has just saved. The form waits for this before it goes, so that the old state is never seen again.
 * It never rejects: if the load fails or takes too long, the form goes all the same, and the load begins anew.
 * @param load what the resource's loader does
 */
export async function showChange<T>(resource: Reloadable<T>, load: () => Promise<T>): Promise<void> {
  // Nothing old can be seen before the first answer.
  if (!resource.hasValue()) return reloadAfterChange(resource);
  // A load that is under way is older than the change.
  if (resource.isLoading()) resource.set(resource.value());
  const before = resource.snapshot();
  try {
    const latest = await withTimeout(load(), 'list after a change', patienceMs);
    // Another change may have been shown meanwhile, of which this answer doesn't know yet.
    if (resource.snapshot() === before) return resource.set(latest);
  } catch (failure) {
    console.warn('The change is not shown yet:', errorToText(failure));
  }
  reloadAfterChange(resource);
}
