import { type MonoTypeOperatorFunction, Observable, of, switchMap } from 'rxjs';

/** Resolves when the device has nothing more urgent to do, after two seconds at the latest. */
export const whenIdle = (): Promise<unknown> =>
  new Promise((resolve) =>
    'requestIdleCallback' in window ? requestIdleCallback(resolve, { timeout: 2000 }) : setTimeout(resolve, 500),
  );

/**
 * Passes the first value on at once, and each later one when the next frame has been drawn: so the screen shows first
 * what the user waits for. A newer value takes the place of one that still waits.
 */
export const afterFrame = <T>(): MonoTypeOperatorFunction<T> =>
  switchMap((value, index) => (index ? drawn(value) : of(value)));

/** Delivers the value when the next frame has been drawn. */
export const drawn = <T>(value: T) =>
  new Observable<T>((subscriber) => {
    let timer: ReturnType<typeof setTimeout>;
    const frame = requestAnimationFrame(() => (timer = setTimeout(() => subscriber.next(value))));
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  });
