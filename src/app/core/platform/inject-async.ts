import { inject, type InjectAsyncOptions, Injector, type ProviderToken } from '@angular/core';

/**
 * A service whose code comes with the first call. Angular's function of that name stays with a failed fetch for good;
 * this one asks again at the next call, so that a moment without a connection does no lasting harm.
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
