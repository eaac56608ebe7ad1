import { BreakpointObserver } from '@angular/cdk/layout';
import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { asyncScheduler, map, throttleTime } from 'rxjs';

/**
 * Whether the window matches the query. While the window is being resized, the value changes at most every 150 ms; the
 * last change always counts.
 */
export function mediaQuery(query: string): Signal<boolean> {
  const breakpoints = inject(BreakpointObserver);
  const matches$ = breakpoints.observe(query).pipe(
    throttleTime(150, asyncScheduler, { leading: true, trailing: true }),
    map(({ matches }) => matches),
  );
  return toSignal(matches$, { initialValue: breakpoints.isMatched(query) });
}
