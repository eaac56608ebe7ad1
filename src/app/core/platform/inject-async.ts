import { inject, type InjectAsyncOptions, Injector, type ProviderToken } from '@angular/core';
import { once } from './once';

/**
 * Injects a service whose code loads with the first call. Angular's own function of this name keeps a failed load for
 * good; this one loads again at the next call, so that a moment without a connection does no lasting harm.
 */
export function injectAsync<T>(
  loader: () => Promise<ProviderToken<T>>,
  { prefetch }: InjectAsyncOptions = {},
): () => Promise<T> {
  const injector = inject(Injector);
  const load = once(loader);
  prefetch?.()
    .then(load)
    .catch(() => undefined);
  return async () => injector.get(await load());
}
