import { afterEveryRender, type ApplicationRef } from '@angular/core';
import { isActionUnderWay } from '#app/kit/state/action';

/**
 * Time that the page has to put the focus somewhere by itself: a dialog that closes gives it back, a new page and some
 * forms take it. Far longer than a drawing, and shorter than the way to the next key.
 */
const SETTLE_MS = 150;

/** The whole page is no place to go on at: the browser itself knows better where Tab leads to. */
const page = 'main, [role="main"]';
/** What a page is put together from. None of these does anything when a key is pressed. */
const parts = [
  ...['tr', 'table', 'li', 'ul', 'fieldset', 'form', 'article', 'section', 'dialog'],
  ...['row', 'listitem', 'list', 'group', 'region', 'tabpanel', 'dialog'].map((role) => `[role="${role}"]`),
].join();
/** What lies over the page and goes away as a whole. */
const layers = '.cdk-overlay-pane, dialog, [role="dialog"]';

/** What had the focus last in the page or in a dialog over it. */
interface Holder {
  readonly element: HTMLElement;
  /** Lies around the element, and once that is gone, where it was: the browser moves it along with every change. */
  readonly place: Range;
  readonly layer: Element | null;
  /** The page's address. A new page says itself where the keyboard begins. */
  readonly path: string;
}

/**
 * Whoever uses a keyboard or a switch goes on where they pressed. When what had the focus goes away or is disabled, the
 * focus would fall to the page's body and start at the top. Instead the same control has it again as soon as its work
 * is done. If it is gone for good, the row, panel, dialog or list at its place gets the focus, and never another
 * control, which the next Enter would press. A screen that wants a certain control says so itself.
 *
 * After a press by mouse or finger nothing is done: the browser itself knows where Tab goes on.
 */
export function keepFocus(application: ApplicationRef): void {
  /** The last one is in front: a dialog comes after the button that opened it. */
  let holders: Holder[] = [];
  let pointed = false;
  let isWaiting = false;

  const onFocus = ({ target }: FocusEvent) => {
    if (!(target instanceof HTMLElement) || target === document.body) return;
    const place = document.createRange();
    place.selectNode(target);
    const layer = target.closest(layers);
    holders = holders.filter((holder) => holder.layer !== layer && (!holder.layer || holder.layer.isConnected));
    holders.push({ element: target, place, layer, path: location.pathname });
  };

  /** Runs after each drawing, also during a game. */
  const look = () => {
    const holder = holders.at(-1);
    if (!holder || isWaiting || !isNowhere(holder)) return;
    const { element, place } = holder;
    const isInUse = !place.collapsed && !element.matches(':disabled');
    if (isInUse && element === document.activeElement) return;
    // Whoever has left a control that is still there has done so on purpose.
    if (pointed || (isInUse && isShown(element))) holders.pop();
    else void goOn(holder);
  };

  const goOn = async (lost: Holder) => {
    isWaiting = true;
    do {
      await new Promise((resolve) => setTimeout(resolve, SETTLE_MS));
      await application.whenStable();
    } while (lost === holders.at(-1) && !pointed && lost.element.matches(':disabled') && isActionUnderWay());
    await application.whenStable();
    isWaiting = false;
    // Something else may have had the focus meanwhile, and have lost it too.
    if (lost !== holders.at(-1)) return look();
    if (pointed || !isNowhere(lost) || lost.path !== location.pathname) return;
    const next = holders.findLast(({ layer }) => !layer || layer.isConnected);
    // The focus comes back to what lies below a dialog once that has closed.
    holders = next ? holders.slice(0, holders.indexOf(next)) : [];
    if (!next) return;
    if (canHold(next.element)) next.element.focus({ preventScroll: true });
    else focusPart(partAt(next.place));
  };

  document.addEventListener('focusin', onFocus, { capture: true });
  document.addEventListener('pointerdown', () => (pointed = true), { capture: true });
  document.addEventListener('keydown', () => (pointed = false), { capture: true });
  afterEveryRender({ read: look }, { injector: application.injector });
}

/** Some browsers leave the focus on a disabled control, where no key is heard. */
const isNowhere = ({ element }: Holder) =>
  !document.activeElement || document.activeElement === document.body || document.activeElement === element;

const isShown = (element: HTMLElement) => element.getClientRects().length > 0;

const canHold = (element: HTMLElement) =>
  element.isConnected && isShown(element) && !element.closest(':disabled, [inert], [aria-hidden="true"]');

const isPart = (element: HTMLElement) => element.matches(parts) && !element.matches(page) && canHold(element);

/**
 * Looks in ever wider parts of the page: for the next part after the place, the one right before it, and the one around.
 */
function partAt(place: Range): HTMLElement | null {
  const isAfter = (element: HTMLElement) => place.comparePoint(element, 0) > 0;
  let around = place.startContainer as HTMLElement | null;
  for (; around; around = around.matches(page) ? null : around.parentElement) {
    const inside = Array.from(around.children as HTMLCollectionOf<HTMLElement>).filter(isShown);
    const next = inside.find((one) => isAfter(one) && isPart(one)) ?? inside.findLast((one) => !isAfter(one));
    const part = [next, around].find((one) => one && isPart(one));
    if (part) return part;
  }
  return null;
}

/**
 * Has the keyboard go on at a part of the page. Only while it has the focus can it be focused: no press on it takes the
 * focus from elsewhere.
 */
export function focusPart(part: HTMLElement | null | undefined): void {
  if (!part) return;
  if (!part.hasAttribute('tabindex')) {
    part.tabIndex = -1;
    part.addEventListener('blur', () => part.removeAttribute('tabindex'), { once: true });
  }
  part.focus({ preventScroll: true });
}
