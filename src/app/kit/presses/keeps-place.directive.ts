import { Directive, ElementRef, inject } from '@angular/core';
import {
  animationFrames,
  delay,
  filter,
  fromEvent,
  map,
  merge,
  type Observable,
  Subscription,
  switchMap,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs';

/** Time in which a panel closes above, and what the pressed one shows is loaded and makes room below. */
const SETTLE_MS = 1500;
/** Time that a new list has to be drawn, and a new page to begin at its top. */
const DRAWN_MS = 300;
/** Whoever has waited longer for what they made no longer looks for it. */
const PATIENCE_MS = 10_000;
/** The part of the way that a page scrolls in each frame. */
const SMOOTH = 0.2;

const heard = (...types: string[]): Observable<Event> =>
  merge(...types.map((type) => fromEvent(window, type, { capture: true, passive: true })));

const scrolls = (area: Element) => ['auto', 'scroll'].includes(getComputedStyle(area).overflowY);

/** The page can't follow two elements: the latest counts. */
let following = Subscription.EMPTY;

function follow(movements: Observable<unknown>): void {
  following.unsubscribe();
  following = movements.subscribe();
}

/**
 * Scrolls the page so that an element stands at a certain height in the window, whatever grows or goes away around it.
 * From the next wheel, press or key on, the page moves as the user wants it to.
 * @param pace the part of the way that is done in each frame
 */
function hold(element: Element, height: () => number, pace: number): Observable<unknown> {
  const away = () => element.getBoundingClientRect().top - height();
  return animationFrames().pipe(
    tap(() => {
      const rest = away() * (1 - pace);
      let area = element.isConnected ? element.parentElement : null;
      for (; area && Math.abs(away() - rest) >= 1; area = area.parentElement)
        if (scrolls(area) || area === document.scrollingElement)
          area.scrollBy({ top: away() - rest, behavior: 'instant' });
    }),
    takeUntil(merge(timer(SETTLE_MS), heard('wheel', 'pointerdown', 'keydown'))),
  );
}

/**
 * Keeps what was pressed at its height in the window, though the page gets shorter above it. Browsers have a way of
 * their own to do so, but it keeps what stands at the top of the window, which may be just what goes away.
 */
export function keepPlace(pressed: Element): void {
  const { top } = pressed.getBoundingClientRect();
  follow(hold(pressed, () => top, 1));
}

/** Whether all of an element can be seen, with no bar over it. */
function isInSight(element: Element): boolean {
  const { left, width, top, bottom } = element.getBoundingClientRect();
  return [top + 1, bottom - 1].every((y) => element.contains(document.elementFromPoint(left + width / 2, y)));
}

/**
 * Brings what somebody has just made, or what a link has led to, to the middle of the window, unless it can be seen
 * anyway. Whoever scrolls by themselves meanwhile is left where they are.
 * @param find gives nothing as long as the page doesn't show it yet
 */
export function bringIntoView(find: () => Element | undefined): void {
  const pace = matchMedia('(prefers-reduced-motion: reduce)').matches ? 1 : SMOOTH;
  // A high panel begins in the upper half, with its heading in sight.
  const middle = (element: Element) => (innerHeight - Math.min(element.clientHeight, innerHeight / 2)) / 2;
  let isMoving = false;
  const place = (element: Element) => {
    isMoving ||= !isInSight(element);
    return isMoving ? middle(element) : element.getBoundingClientRect().top;
  };
  // A second press of the same button, or one Enter too many, is no wish to be elsewhere.
  const keys = heard('keydown').pipe(filter((event) => !['Enter', ' '].includes((event as KeyboardEvent).key)));
  follow(
    animationFrames().pipe(
      map(find),
      filter((element) => !!element),
      take(1),
      delay(DRAWN_MS),
      takeUntil(merge(timer(PATIENCE_MS), heard('wheel', 'touchmove'), keys)),
      switchMap((element) => hold(element, () => place(element), pace)),
    ),
  );
}

/** A bar, or drawn keys, that lie over a place beside the element and stay there when the page is scrolled. */
function barAt(x: number, y: number, beside: Element): DOMRect | undefined {
  let part = document.elementFromPoint(x, y);
  while (part && !part.contains(beside)) {
    if (['fixed', 'sticky'].includes(getComputedStyle(part).position)) return part.getBoundingClientRect();
    part = part.parentElement;
  }
  return undefined;
}

/** The heights between which an element would be seen: in the boxes that scroll it, between the bars, above a keyboard. */
function roomFor(element: Element): { from: number; to: number } {
  const { offsetTop = 0, height = innerHeight } = visualViewport ?? {};
  let [from, to] = [offsetTop, offsetTop + height];
  for (let area = element.parentElement; area && area !== document.scrollingElement; area = area.parentElement) {
    if (!scrolls(area) || area === document.body) continue;
    const box = area.getBoundingClientRect();
    if (box.bottom > from && box.top < to) [from, to] = [Math.max(from, box.top), Math.min(to, box.bottom)];
  }
  const { left, width } = element.getBoundingClientRect();
  const x = left + width / 2;
  // What covers everything is the ground of the page.
  for (let bar = barAt(x, from + 1, element); bar && bar.bottom > from && bar.bottom < to;) {
    from = bar.bottom;
    bar = barAt(x, from + 1, element);
  }
  for (let bar = barAt(x, to - 1, element); bar && bar.top < to && bar.top > from;) {
    to = bar.top;
    bar = barAt(x, to - 1, element);
  }
  return { from, to };
}

/**
 * Scrolls just so far that an element can be seen, and keeps it in sight while the page around it settles. Of a high one
 * the beginning is shown.
 */
export function bringIntoSight(element: Element): void {
  const nearest = () => {
    const { top, height } = element.getBoundingClientRect();
    if (!height || isInSight(element)) return top;
    const { from, to } = roomFor(element);
    return Math.max(from, Math.min(top, to - height));
  };
  follow(hold(element, nearest, 1));
}

/** The heading of a panel that closes others when it opens. Once pressed, it stays at its height in the window. */
@Directive({
  selector: '[qlvKeepsPlace]',
  host: { '(click)': 'keep()', '(keydown.enter)': 'keepByKey($event)', '(keydown.space)': 'keepByKey($event)' },
})
export class KeepsPlaceDirective {
  private readonly heading = inject<ElementRef<Element>>(ElementRef).nativeElement;

  protected keep(): void {
    keepPlace(this.heading);
  }

  /** A button inside the heading tells of its press by a click, unless it does something else. */
  protected keepByKey({ target }: Event): void {
    if (target === this.heading) this.keep();
  }
}
