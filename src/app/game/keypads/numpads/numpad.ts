import {
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  Renderer2,
  type Signal,
  type WritableSignal,
} from '@angular/core';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import type { ClockValue } from '#app/game/engine/running/running-game';
import { VibrationService } from '#app/game/engine/vibration.service';
import type { PadDrawing } from './pad-drawing';
import { invertedKeys, type PadKey, padKeyOf, standardKeys } from './number-keys';
import { NumpadService } from './numpad.service';

/** Keyboard keys as the browser reports them. */
const KeyName = {
  Enter: 'Enter',
  Space: ' ',
  Tab: 'Tab',
  Delete: 'Delete',
  Backspace: 'Backspace',
  ArrowUp: 'ArrowUp',
  ArrowDown: 'ArrowDown',
  ArrowLeft: 'ArrowLeft',
  ArrowRight: 'ArrowRight',
} as const;
type KeyName = (typeof KeyName)[keyof typeof KeyName];

const longestAnswer = 4;
/** Milliseconds. */
const keyVibration = 30;

/** The answer as it stands, shared with the answer unit: a quick key must not wait until the next drawing brings it. */
export interface AnswerEntry {
  readonly answer: WritableSignal<string | null>;
  /** Between two questions there is no time, and the drawn digits rest. */
  readonly time: Signal<ClockValue | undefined>;
  /** A wrong answer holds the game, and with it all keys. */
  readonly held: Signal<boolean | undefined>;
  /** Sends the answer. */
  submit(): void;
}

/**
 * What both number pads share: twelve drawn keys that answer at the press, and the physical keyboard, which works
 * wherever the focus is and also while no pad is drawn.
 */
@Directive({ host: { 'data-fast-presses': '' } })
export abstract class Numpad {
  protected readonly pad = inject(NumpadService);
  private readonly vibration = inject(VibrationService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly entry = input.required<AnswerEntry>();
  /** 7, 8, 9 on top. */
  readonly inverted = input(false);

  protected abstract readonly drawing: PadDrawing;

  protected readonly keys = computed(() => (this.inverted() ? invertedKeys : standardKeys));

  /** Units by which the digits stand below the middle of their keys. */
  protected readonly labelShift: () => number = () => 0;

  constructor() {
    const mobile = inject(MobileService);
    const renderer = inject(Renderer2);
    // Signals tell the screen what a key has changed. Listeners of the template would have it look at the whole page.
    const ends = [
      renderer.listen('window', 'keydown', (event) => this.typed(event)),
      renderer.listen('window', 'keyup', (event) => this.released(event)),
      renderer.listen('window', 'blur', () => this.releaseAll()),
      renderer.listen(this.element, 'keydown', (event) => this.focusedKey(event)),
      renderer.listen(this.element, 'pointerdown', (event) => this.pressed(event)),
      renderer.listen(this.element, 'lostpointercapture', (event) => this.lifted(event)),
      renderer.listen(this.element, 'touchstart', (event) => mobile.preventZoom(event)),
    ];
    inject(DestroyRef).onDestroy(() => ends.forEach((end) => end()));
  }

  private pressed(event: PointerEvent): void {
    const key = keyAt(event.target);
    if (!key || event.button) return;
    this.press(padKey(key));
    // The key stays down until this finger leaves, wherever it goes.
    key.setPointerCapture(event.pointerId);
    key.classList.add('active');
  }

  private lifted(event: PointerEvent): void {
    keyAt(event.target)?.classList.remove('active');
  }

  /** A key of the pad that has the focus. */
  private focusedKey(event: KeyboardEvent): void {
    const key = keyAt(event.target);
    if (!key) return;
    const place = this.keys().indexOf(padKey(key));
    switch (event.key) {
      case KeyName.Enter:
      case KeyName.Space:
        event.stopPropagation();
        event.preventDefault();
        if (!event.repeat) this.press(padKey(key));
        break;
      case KeyName.Tab:
        this.focus(place + (event.shiftKey ? -1 : 1), event);
        break;
      case KeyName.ArrowUp:
      case KeyName.ArrowDown:
        event.preventDefault();
        this.focus(place + (event.key === KeyName.ArrowUp ? -3 : 3), event);
        break;
      case KeyName.ArrowLeft:
      case KeyName.ArrowRight: {
        event.preventDefault();
        const column = (place % 3) + (event.key === KeyName.ArrowLeft ? -1 : 1);
        if (column >= 0 && column < 3) this.focus(place - (place % 3) + column, event);
      }
    }
  }

  protected typed(event: KeyboardEvent): void {
    // What is typed into a dialog over the game is none of the game's.
    if (event.target instanceof Element && event.target.closest('[role=dialog], input, textarea')) return;
    const key = padKeyOf(event);
    if (key !== null) this.keyElement(key)?.classList.add('active');
    if (this.entry().held()) {
      if (!event.ctrlKey && !event.metaKey && !event.altKey) event.preventDefault();
    } else if (typeof key === 'number') {
      // A held key is one press.
      if (!event.repeat) this.add(key);
    } else if (key === 'enter' && event.repeat) {
      event.preventDefault();
    } else if (key && this.entry().answer()) {
      event.preventDefault();
      this.press(key);
    }
  }

  private released(event: KeyboardEvent): void {
    const key = padKeyOf(event);
    if (key !== null) this.keyElement(key)?.classList.remove('active');
  }

  /** Another window gets to know which keys were let go. */
  private releaseAll(): void {
    for (const key of this.element.querySelectorAll('.active')) key.classList.remove('active');
  }

  /** @returns whether the pad takes a digit now, even if the answer is full */
  protected tap(digit: number): boolean {
    const { held, time } = this.entry();
    if (held() || time() === '-') return false;
    this.add(digit);
    this.vibration.vibrate(keyVibration);
    return true;
  }

  /** @returns whether there was an answer to send */
  protected submit(): boolean {
    const { answer, held } = this.entry();
    if (!answer() || held()) return false;
    this.entry().submit();
    return true;
  }

  private press(key: PadKey): void {
    if (key === 'delete') this.delete();
    else if (key === 'enter') this.submit();
    else this.tap(key);
  }

  private add(digit: number): void {
    this.entry().answer.update((answer) => {
      const typed = answer ?? '';
      return typed.length < longestAnswer ? typed + digit : typed;
    });
  }

  private delete(): void {
    const { answer, held } = this.entry();
    if (!held()) answer.update((typed) => typed && typed.slice(0, -1));
    this.vibration.vibrate(keyVibration);
  }

  /** Beyond the first and the last key the browser moves the focus. */
  private focus(place: number, event: KeyboardEvent): void {
    const key = this.keys().at(place);
    if (place < 0 || key === undefined) return;
    event.preventDefault();
    this.keyElement(key)?.focus();
  }

  private keyElement(key: PadKey): SVGGElement | null {
    return this.element.querySelector(`[data-key="${key}"]`);
  }
}

const keyAt = (target: EventTarget | null): SVGGElement | null =>
  target instanceof Element ? target.closest<SVGGElement>('[data-key]') : null;

function padKey(element: SVGGElement): PadKey {
  const name = element.dataset['key'];
  return name === 'delete' || name === 'enter' ? name : (Number(name) as PadKey);
}
