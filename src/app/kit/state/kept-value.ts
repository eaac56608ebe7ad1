import { linkedSignal, type Resource, type ResourceSnapshot, type Signal } from '@angular/core';

/**
 * What a resource loaded last: it stays while the next value is on its way, and when that fails.
 * @param owner whose value it is: the value of another owner is never kept, and a failure takes it away
 */
export function keptValue<T>(resource: Resource<T | undefined>, owner?: Signal<unknown>): Signal<T | undefined> {
  return linkedSignal<{ now: ResourceSnapshot<T | undefined>; owner: unknown }, T | undefined>({
    source: () => ({ now: resource.snapshot(), owner: owner?.() }),
    computation: ({ now, owner: whose }, before) => {
      if (now.status === 'error') return owner ? undefined : before?.value;
      return now.value ?? (before?.source.owner === whose ? before?.value : undefined);
    },
  }).asReadonly();
}
