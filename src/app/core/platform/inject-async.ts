import { inject, type InjectAsyncOptions, Injector, type ProviderToken } from '@angular/core';

/**
 * Injects a service whose code loads with the first call. Angular's own function of this name keeps a failed load for
 * good; this one loads again at the next call, so that a moment without a connection does no lasting harm.
 */
export function injectAsync<T>(
  loader: () => Promise<ProviderToken<T>>,
  { prefetch }: InjectAsyncOptions = {},
): () => Promise<T> {
  const injector = inject(Injector);
  let loading: Promise<ProviderToken<T>> | undefined;
  const load = () =>
    (loading ??= loader().catch((failure) => {
      loading = undefined;
      throw failure;
    }));
  prefetch?.()
    .then(load)
    .catch(() => undefined);
  return async () => injector.get(await load());
}
