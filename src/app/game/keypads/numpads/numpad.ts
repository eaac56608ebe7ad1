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

/** Keyboard keys as the browser reports them. Those that change an answer are read by `padKeyOf`. */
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
/** Milliseconds after a finger has left a key within which the browser tells of its click. */
const CLICK_AFTER_MS = 500;

/**
 * The answer so far, which the pad shares with the answer unit. Both write the same signal, so that a quick key needn't
 * wait for the next drawing.
 */
export interface AnswerEntry {
  readonly answer: WritableSignal<string | null>;
  /** "-" between two questions, when the drawn digits do nothing. */
  readonly time: Signal<ClockValue | undefined>;
  /** True while a wrong answer holds the game, when no key does anything. */
  readonly held: Signal<boolean | undefined>;
  /** True until the pupil asks for the next question. The keyboard then belongs to the button that does so. */
  readonly idle: Signal<boolean>;
  /** Sends the answer. */
  submit(): void;
}

/**
 * What both number pads share: twelve drawn keys that answer as soon as they are pressed, and the physical keyboard,
 * which works wherever the focus is and also while no pad is drawn.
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

  /** How far the digits stand below the middle of their keys, in units of the drawing. */
  protected readonly labelShift: () => number = () => 0;

  /** When a finger or the mouse last touched a key, whose click is still to come. */
  private pointedAt = -Infinity;

  constructor() {
    const mobile = inject(MobileService);
    const renderer = inject(Renderer2);
    // Listeners in the template would check the whole page after each key. The signals that a key changes are enough.
    const ends = [
      renderer.listen('window', 'keydown', (event) => this.typed(event)),
      renderer.listen('window', 'keyup', (event) => this.released(event)),
      renderer.listen('window', 'blur', () => this.releaseAll()),
      renderer.listen(this.element, 'keydown', (event) => this.focusedKey(event)),
      renderer.listen(this.element, 'pointerdown', (event) => this.pressed(event)),
      renderer.listen(this.element, 'lostpointercapture', (event) => this.lifted(event)),
      renderer.listen(this.element, 'click', (event) => this.clicked(event)),
      renderer.listen(this.element, 'touchstart', (event) => mobile.preventZoom(event)),
    ];
    inject(DestroyRef).onDestroy(() => ends.forEach((end) => end()));
  }

  private pressed(event: PointerEvent): void {
    const key = keyAt(event.target);
    if (!key || event.button) return;
    // However long the key is held, its click is still to come. Some browsers tell of it before the pointer is free.
    this.pointedAt = Infinity;
    this.press(padKey(key));
    // The key stays down until this finger is lifted, even when it slides off the key.
    key.setPointerCapture(event.pointerId);
    key.classList.add('active');
  }

  private lifted(event: PointerEvent): void {
    this.pointedAt = event.timeStamp;
    keyAt(event.target)?.classList.remove('active');
  }

  /** Screen readers and speech control click without a pointer. */
  private clicked(event: MouseEvent): void {
    const key = keyAt(event.target);
    const ownClick = event.timeStamp - this.pointedAt < CLICK_AFTER_MS;
    this.pointedAt = -Infinity;
    if (!key || ownClick) return;
    key.classList.remove('active');
    this.press(padKey(key));
  }

  /** Handles the keyboard while a key of the pad has the focus. */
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
    // Keys that are typed into a dialog or a field over the game are not meant for the game.
    if (event.target instanceof Element && event.target.closest('[role=dialog], input, textarea')) return;
    if (this.entry().idle() && !this.entry().held()) return;
    const key = padKeyOf(event);
    if (key !== null) this.keyElement(key)?.classList.add('active');
    if (this.entry().held()) {
      if (!event.ctrlKey && !event.metaKey && !event.altKey) event.preventDefault();
    } else if (typeof key === 'number') {
      // A key that is held down repeats; it counts only once.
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

  /** When the window loses the focus it doesn't hear which keys are let go, so all of them are. */
  private releaseAll(): void {
    for (const key of this.element.querySelectorAll('.active')) key.classList.remove('active');
  }

  /** @returns whether the pad takes digits at this moment, even if the answer has no room for this one */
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

  /** Moves the focus to the key at this place. Beyond the first and the last key the browser moves it on. */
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
