import { effect, type Signal, signal, type WritableResource } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { serverClock } from '#app/core/state/server-clock';

/**
 * Renews the rows that a resource shows, again and again for as long as its screen is there. The old rows stay until
 * the new ones are there, and when a renewal fails; either way the next one follows a period later.
 * @param periodMs none where nothing is to be renewed
 * @param read asks the service, and takes no answer that was kept
 * @returns when the rows are renewed next, by the service's clock
 */
export function keepFresh<T>(
  shown: WritableResource<T | undefined> & { reload(): boolean },
  periodMs: () => number | undefined,
  read: () => Promise<T | undefined>,
): Signal<number | undefined> {
  const due = signal<number | undefined>(undefined);
  effect((onCleanup) => {
    const period = periodMs();
    const before = shown.snapshot();
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isCurrent = true;
    const wait = () => {
      due.set(serverClock.now() + period!);
      timer = setTimeout(() => void renew(), period);
    };
    const renew = async () => {
      if (before.status === 'error') return void shown.reload();
      const fresh = await read().catch((failure) => console.warn('The list was not renewed:', errorToText(failure)));
      // The viewer may have chosen other rows a moment ago, which this effect has yet to learn.
      if (!isCurrent || shown.snapshot() !== before) return;
      if (fresh) shown.set(fresh);
      else wait();
    };
    onCleanup(() => {
      isCurrent = false;
      clearTimeout(timer);
    });
    if (period && ['resolved', 'local', 'error'].includes(before.status)) wait();
    else due.set(undefined);
  });
  return due.asReadonly();
}
