import { afterEveryRender, type ApplicationRef } from '@angular/core';
import { isActionUnderWay } from '#app/kit/state/action';

/**
 * Time that the page has to put the focus somewhere by itself: a dialog that closes gives it back, a new page and some
 * forms take it. Far longer than a drawing, and shorter than the way to the next key.
 */
const SETTLE_MS = 150;

const controls = 'a[href], button, input, select, textarea, summary, [tabindex="0"], [contenteditable="true"]';
/** What the page is divided into: here the search for another control ends. */
const regions =
  'main, dialog, [role="main"], [role="dialog"], [role="alertdialog"], [role="region"], [role="tabpanel"], [role="group"]';
/** What lies over the page and goes away as a whole. */
const layers = '.cdk-overlay-pane, dialog, [role="dialog"]';
/** A screen that takes its keys wherever the focus is, as a game does: a control with the focus would only be in the way. */
const takesAllKeys = '[data-takes-all-keys]';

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
 * is done; if it is gone for good, the control at its place gets it, or else its panel, dialog or region.
 *
 * After a press by mouse or finger nothing is done: the browser itself knows where Tab goes on, and a field would open a
 * phone's keyboard.
 */
export function keepFocus(application: ApplicationRef): void {
  /** The last one is in front: a dialog comes after the button that opened it. */
  let holders: Holder[] = [];
  let pointed = false;
  /** The controls that were there when the last key was pressed on one: others are what it has brought. */
  let known: ReadonlySet<Element> = new Set();
  let isWaiting = false;

  const onFocus = ({ target }: FocusEvent) => {
    if (!(target instanceof HTMLElement) || target === document.body) return;
    const place = document.createRange();
    place.selectNode(target);
    const layer = target.closest(layers);
    holders = holders.filter((holder) => holder.layer !== layer && (!holder.layer || holder.layer.isConnected));
    holders.push({ element: target, place, layer, path: location.pathname });
  };

  const onKey = ({ key, target }: KeyboardEvent) => {
    pointed = false;
    if (
      (key === 'Enter' || key === ' ') &&
      target instanceof Element &&
      target !== document.body &&
      !target.closest(takesAllKeys)
    )
      known = new Set(document.querySelectorAll(controls));
  };

  /** Runs after each drawing, also during a game, where the focus is mostly nowhere and nothing is remembered. */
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
    if (pointed || !isNowhere(lost)) return;
    const isElsewhere = lost.path !== location.pathname || !!document.querySelector(takesAllKeys);
    const next = isElsewhere ? null : nextHolder(holders, known);
    holders = [];
    next?.focus({ preventScroll: true });
  };

  document.addEventListener('focusin', onFocus, { capture: true });
  document.addEventListener('pointerdown', () => (pointed = true), { capture: true });
  document.addEventListener('keydown', onKey, { capture: true });
  afterEveryRender({ read: look }, { injector: application.injector });
}

/** Some browsers leave the focus on a disabled control, where no key is heard. */
const isNowhere = ({ element }: Holder) =>
  !document.activeElement || document.activeElement === document.body || document.activeElement === element;

const isShown = (element: HTMLElement) => element.getClientRects().length > 0;

const canHold = (element: HTMLElement) =>
  element.isConnected && isShown(element) && !element.closest(':disabled, [inert], [aria-hidden="true"]');

function nextHolder(holders: readonly Holder[], known: ReadonlySet<Element>): HTMLElement | null {
  const holder = holders.findLast(({ layer }) => !layer || layer.isConnected);
  if (!holder) return null;
  const { element, place } = holder;
  if (canHold(element)) return element;
  // A part of the page that waited out of sight is back, with the control in it.
  if (element.isConnected) place.selectNode(element);
  return controlAt(place, known);
}

/**
 * Looks in ever wider parts of the page: for the first control that has only just come, for the next one after the
 * place, and for the last one before it.
 */
function controlAt(place: Range, known: ReadonlySet<Element>): HTMLElement | null {
  const start = place.startContainer;
  let part = start instanceof Element ? start : start.parentElement;
  for (; part && part !== document.body; part = part.parentElement) {
    const found = [...part.querySelectorAll<HTMLElement>(controls)];
    const isAfter = (element: HTMLElement) => place.comparePoint(element, 0) > 0;
    const next =
      found.find((one) => known.size && !known.has(one) && canHold(one)) ??
      found.find((one) => isAfter(one) && canHold(one)) ??
      found.findLast(canHold);
    if (next) return next;
    if (part instanceof HTMLElement && part.matches(regions) && canHold(part)) {
      part.tabIndex = -1;
      return part;
    }
  }
  return null;
}
