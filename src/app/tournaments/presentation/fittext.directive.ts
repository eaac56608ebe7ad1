import { afterEveryRender, Directive, effect, ElementRef, inject, input, output } from '@angular/core';

const stepFactor = 1.05;
const startSize = 1000;

/**
 * Shrinks the text of its element until it fits its box. Sizes are pixels. The slides use only `fittext` and
 * `modelToWatch`; no screen asks for the other inputs and the output yet.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: '[fittext]',
  host: { style: 'will-change: contents', '(window:resize)': 'resized()', '(input)': 'edited()' },
})
export class FittextDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly fittext = input<boolean>();
  readonly activateOnResize = input(true);
  /** The box that the text must fit; by default the parent element. */
  readonly container = input<HTMLElement | null>();
  readonly activateOnInputEvents = input(false);
  readonly minFontSize = input(7);
  readonly maxFontSize = input(startSize);
  /** Any value that changes with the text: with each change the text is fitted anew. */
  readonly modelToWatch = input<unknown>();

  readonly fontSizeChanged = output<number>();

  private size = startSize;
  private fitted = false;

  constructor() {
    afterEveryRender(() => {
      // This changes nothing once the text fits.
      if (this.size > this.minFontSize()) this.setSize(this.box.clientHeight);
      this.fit();
    });
    effect((onCleanup) => {
      this.modelToWatch();
      const turn = setTimeout(() => this.refit(this.maxFontSize()));
      onCleanup(() => clearTimeout(turn));
    });
  }

  protected resized(): void {
    this.fitted = false;
    if (!this.activateOnResize() || !this.fittext()) return;
    this.refit(this.activateOnInputEvents() ? this.box.clientHeight : this.box.clientWidth);
  }

  protected edited(): void {
    this.fitted = false;
    if (this.activateOnInputEvents() && this.fittext()) this.refit(this.box.clientHeight);
  }

  private get box(): HTMLElement {
    return this.container() ?? this.element.parentElement!;
  }

  /** Fits the text anew. It can begin with any size that is too large. */
  private refit(size: number): void {
    this.fitted = false;
    this.setSize(size);
    this.fit();
  }

  private setSize(size: number): void {
    if (this.fitted || !this.box.clientHeight) return;
    this.size = Math.min(Math.max(size, this.minFontSize()), this.maxFontSize());
    this.fontSizeChanged.emit(this.size);
    this.element.style.fontSize = `${this.size}px`;
  }

  private fit(): void {
    if (!this.fittext()) return;
    while (!this.fitted && this.box.clientHeight) {
      if (this.element.scrollWidth <= this.box.clientWidth && this.element.clientHeight <= this.box.clientHeight) {
        this.fitted = true;
      } else if (this.size > this.minFontSize()) {
        this.setSize(Math.floor(this.size / stepFactor));
      } else {
        return;
      }
    }
  }
}
