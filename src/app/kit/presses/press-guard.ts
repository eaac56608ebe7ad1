import { isField } from '#app/core/platform/is-field';

/**
 * Time from one press to the next in a double press: what systems take for a double click, and how long a button is
 * held.
 */
export const DOUBLE_PRESS_MS = 600;
/**
 * Time between two looks at what lies under the pointer: quicker than a hand presses again, and far rarer than frames.
 */
const LOOK_EVERY_MS = 50;
/** Two taps of one finger in the same place lie no further apart, while two rows of a list do. */
const SAME_PLACE_PX = 20;

/** What a press can set off: controls, and the ground that closes a menu or a dialog. */
const controls = [
  ...['a[href]', 'button', 'input', 'select', 'textarea', 'summary', '[tabindex="0"]', '.cdk-overlay-backdrop'],
  ...['button', 'link', 'menuitem', 'option', 'tab', 'switch', 'checkbox', 'radio'].map((role) => `[role="${role}"]`),
].join();

/** Marks number pads: fingers run over them, and each press counts, wherever the one before it fell. */
const fastPresses = '[data-fast-presses]';

/** The class of a dialog that has only just opened. */
export const SETTLING = 'settling';
/**
 * How long a new dialog takes no press: longer than a double press takes, shorter than people need to read a button.
 */
export const SETTLING_MS = 400;

/** Where the mouse button or a finger came down. */
interface Touchdown {
  readonly control: Element | null;
  readonly x: number;
  readonly y: number;
}

interface Press extends Touchdown {
  /** The control that the press fell on; for the second press of a double press, that of the first one. */
  readonly control: Element | null;
  readonly at: number;
  /** The key that was pressed; none for the mouse and for fingers. */
  readonly key?: string;
}

interface SecondPress {
  /** The press fell on another control than the first one: the page has moved on beneath the hand. */
  readonly elsewhere: boolean;
  /** When the hand pressed, on the clock of `performance.now()`. A busy page hears of it later. */
  readonly at: number;
}

let second: SecondPress | undefined;

/** Set only while the second press of a double press is being dealt with. */
export const secondPress = (): SecondPress | undefined => second;

function controlOf(target: EventTarget | null): Element | null {
  if (!(target instanceof Element)) return null;
  return target.closest('label')?.control ?? target.closest(controls);
}

function isSettling(control: Element | null): boolean {
  if (control?.matches('.cdk-overlay-backdrop')) return !!document.querySelector(`.cdk-overlay-pane.${SETTLING}`);
  return !!control?.closest(`.${SETTLING}`);
}

const isNear = (one: Touchdown, other: Touchdown) => Math.hypot(one.x - other.x, one.y - other.y) < SAME_PLACE_PX;

/**
 * A press counts for what stood there when it began.
 *
 * People press twice, and the second press falls on what the first one has brought: the button of a dialog, the next
 * row of a list, the next step. So the second press of a double press sets off nothing but the first one's control, a
 * key that is held down presses once, and a dialog that has only just opened takes no press at all until something is
 * typed into it.
 *
 * The page also moves while the mouse button or the finger is down: a field that is left shows its error, a picture
 * arrives. The click then falls on what has come there instead, or on nothing. It is handed to the control that it was
 * meant for.
 */
export function guardPresses(document: Document): void {
  let last: Press | undefined;
  let down: Touchdown | undefined;

  /** Notes a press, and tells whether it is the second one of a double press. */
  const note = (press: Press, canBeSecond: boolean): SecondPress | undefined => {
    const isSecond =
      canBeSecond && !!last && press.key === last.key && press.at - last.at < DOUBLE_PRESS_MS && isNear(press, last);
    second = isSecond ? { elsewhere: !!press.control && press.control !== last!.control, at: press.at } : undefined;
    last = second?.elsewhere ? { ...press, control: last!.control } : press;
    if (second) setTimeout(() => (second = undefined));
    return second;
  };

  const drop = (event: Event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
  };

  const onDown = (event: PointerEvent) => {
    if (event.isPrimary) down = { control: controlOf(event.target), x: event.clientX, y: event.clientY };
  };

  /** Tells for a click where its press began, if the page has moved since. */
  const movedAway = (click: Touchdown): Touchdown | undefined => {
    const began = down;
    down = undefined;
    if (!began || began.control === click.control || !isNear(began, click)) return undefined;
    // If the control is still there, the hand has left it before letting go.
    return controlOf(document.elementFromPoint(began.x, began.y)) === began.control ? undefined : began;
  };

  const onClick = (event: MouseEvent) => {
    // Clicks without a count come from the keyboard, and clicks made by scripts are no presses.
    if (!event.isTrusted || event.detail === 0) return;
    const click = { control: controlOf(event.target), x: event.clientX, y: event.clientY };
    const began = movedAway(click);
    const press = { ...click, ...began, at: event.timeStamp };
    // Systems count the clicks of a mouse, but not always the taps of a finger.
    const canBeSecond = event.detail > 1 || (event as PointerEvent).pointerType !== 'mouse';
    if (press.control?.closest(fastPresses)) note(press, false);
    else if (note(press, canBeSecond)?.elsewhere || isSettling(press.control ?? (event.target as Element)))
      return drop(event);
    else coverWhatComes(press);
    if (!began) return;
    drop(event);
    if (press.control?.isConnected && !press.control.matches(':disabled'))
      press.control.dispatchEvent(new MouseEvent('click', event));
  };

  /** The button on which the space bar is being held down: it is pressed once the bar comes up. */
  let held: EventTarget | null = null;

  const onKey = (event: KeyboardEvent) => {
    const { key, target, repeat } = event;
    if (key === ' ' && repeat && held && held === target) {
      event.stopImmediatePropagation();
      return;
    }
    held = null;
    const control = controlOf(target);
    const isPress = key === 'Enter' || key === 'Escape' || (key === ' ' && !!control && !isField(target));
    if (!event.isTrusted || !isPress || (key === 'Enter' && target instanceof HTMLTextAreaElement)) {
      last = undefined;
      return;
    }
    const isSecond = !!note({ control, at: event.timeStamp, x: 0, y: 0, key }, true);
    const isTooSoon = isSettling(control ?? (target as Element)) && (isSecond || key !== 'Escape');
    if (!repeat && !isTooSoon) {
      if (key === ' ' && (target as Element).matches('button, summary')) held = target;
      return;
    }
    drop(event);
    // Some browsers press a button as the space bar comes up.
    if (key === ' ') target?.addEventListener('keyup', (up) => up.preventDefault(), { once: true });
  };

  const onInput = (event: Event) => {
    // A checkbox tells of input too when it is pressed; only typing counts here.
    if (!(event instanceof InputEvent)) return;
    last = undefined;
    if (event.target instanceof Element) event.target.closest(`.${SETTLING}`)?.classList.remove(SETTLING);
  };

  const cover = document.createElement('div');
  cover.className = 'press-cover';
  cover.popover = 'manual';
  let timer: ReturnType<typeof setTimeout>;

  /**
   * Lays an unseen sheet over a control that comes to stand where somebody has only just pressed another one. A hand
   * that slips a little presses twice, but to the system these are two single clicks, which `onClick` lets through.
   */
  function coverWhatComes(press: Press): void {
    clearTimeout(timer);
    cover.remove();
    const look = () => {
      const left = press.at + DOUBLE_PRESS_MS - performance.now();
      if (left <= 0 || last !== press) return;
      const top = document.elementFromPoint(press.x, press.y);
      // A dialog that has only just opened doesn't let its controls be found yet.
      const there = top?.closest(`.${SETTLING}`) ?? controlOf(top);
      if (!there || there === press.control || there.closest(fastPresses)) {
        timer = setTimeout(look, LOOK_EVERY_MS);
        return;
      }
      cover.style.transform = `translate(${press.x}px, ${press.y}px)`;
      document.body.append(cover);
      cover.showPopover?.();
      timer = setTimeout(() => cover.remove(), left);
    };
    timer = setTimeout(look, LOOK_EVERY_MS);
  }

  const view = document.defaultView!;
  view.addEventListener('pointerdown', onDown, { capture: true });
  view.addEventListener('pointercancel', () => (down = undefined), { capture: true });
  view.addEventListener('click', onClick, { capture: true });
  view.addEventListener('keydown', onKey, { capture: true });
  view.addEventListener('input', onInput, { capture: true });
}
