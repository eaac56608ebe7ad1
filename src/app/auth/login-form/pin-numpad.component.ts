import { NgTemplateOutlet } from '@angular/common';
import { Component, effect, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { deleteKey, enterKey, keypadKeys, type KeypadControlKey, type KeypadKey } from '#app/core/state/picture-keys';

const PRESSED_MS = 100;

/** Keys for a PIN of pictures. It reports each key and holds no PIN: its host keeps the digits, and limits them. */
@Component({
  selector: 'qlv-pin-numpad',
  imports: [NgTemplateOutlet, TranslatePipe],
  templateUrl: './pin-numpad.component.html',
  styleUrl: './pin-numpad.component.scss',
  // Two quick presses are both meant, and no error report may tell what was pressed.
  host: {
    'data-fast-presses': '',
    'data-secret': '',
    '[class.a11y-theme]': 'store.a11yTheme',
    '[class.max-width]': 'maxWidth()',
    '(window:keydown)': 'keyboardInput($event)',
  },
})
export class PinNumpadComponent {
  protected readonly store = inject(AppStore);

  /** Disables Enter, since the PIN is not complete. */
  readonly disabled = input(false);
  readonly hideEnter = input(false);
  /** Takes digits that are typed anywhere in the window but in its text fields. */
  readonly focused = input<boolean>();
  readonly maxWidth = input<boolean>();
  /** Shows the key of this digit as pressed, without reporting it. No screen asks for it yet. */
  readonly numPressed = input<number>();

  readonly pressed = output<KeypadKey>();
  readonly delete = output<void>();
  readonly enter = output<void>();

  protected readonly rows = [keypadKeys.slice(1, 4), keypadKeys.slice(4, 7), keypadKeys.slice(7)];
  protected readonly zero = keypadKeys[0];
  protected readonly deleteKey = deleteKey;
  protected readonly enterKey = enterKey;
  protected readonly lastPressed = signal<KeypadControlKey | null>(null);
  private release?: ReturnType<typeof setTimeout>;

  constructor() {
    effect(() => {
      const key = keypadKeys[this.numPressed() ?? -1];
      if (key) this.show(key);
    });
  }

  processInput(key: KeypadKey): void {
    this.show(key);
    this.pressed.emit(key);
  }

  keyboardDel(): void {
    this.show(deleteKey);
    this.delete.emit();
  }

  keyboardEnter(): void {
    if (this.disabled()) return;
    this.show(enterKey);
    this.enter.emit();
  }

  protected keyboardInput(event: KeyboardEvent): void {
    if (!this.focused() || event.target instanceof HTMLInputElement || event.ctrlKey || event.metaKey || event.altKey)
      return;
    if (event.key === 'Backspace' || event.key === 'Delete') {
      event.preventDefault();
      this.keyboardDel();
      return;
    }
    // Once the PIN is complete, a drawn digit that has kept the focus has nothing left to do.
    const control = event.target instanceof Element && event.target.closest('button, a');
    if (event.key === 'Enter' && !this.disabled() && (!control || control.matches('[data-digit]'))) {
      event.preventDefault();
      this.keyboardEnter();
      return;
    }
    const digit = this.digitOf(event);
    if (digit !== undefined) this.processInput(keypadKeys[digit]);
  }

  /**
   * The digit that a key stands for. Where digits need Shift, as on French keyboards, the place of the key tells. The
   * space bar is a 0.
   */
  private digitOf({ key, code, target }: KeyboardEvent): number | undefined {
    // The space bar presses a button that has the focus.
    if (key === ' ') return target instanceof HTMLElement && target.closest('button, a') ? undefined : 0;
    const digit = /^\d$/.test(key) ? key : /^Digit(\d)$/.exec(code)?.[1];
    return digit === undefined ? undefined : Number(digit);
  }

  private show(key: KeypadControlKey): void {
    this.lastPressed.set(key);
    clearTimeout(this.release);
    this.release = setTimeout(() => this.lastPressed.set(null), PRESSED_MS);
  }
}
