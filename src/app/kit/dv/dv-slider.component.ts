import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  contentChild,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  type OnInit,
  signal,
  type TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

const DEFAULT_AUTOPLAY_DELAY = 7500;
/** Pixels. */
const MIN_SWIPE_DISTANCE = 50;

/** Shows one item at a time; moves by arrows, dots, swipes and by itself until somebody takes over. */
@Component({
  selector: 'dv-slider',
  imports: [DvIconComponent, NgTemplateOutlet, TranslatePipe],
  templateUrl: './dv-slider.component.html',
  styleUrl: './dv-slider.component.scss',
  host: {
    '(pointerenter)': 'hold($event)',
    '(pointerleave)': 'release($event)',
    '(touchstart)': 'touchStarts($event)',
    '(touchend)': 'touchEnds($event)',
  },
})
export class DvSliderComponent<Item> implements OnInit {
  protected readonly store = inject(AppStore);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly items = input<readonly Item[]>([]);
  readonly navigation = input(true);
  readonly paginationClickable = input(true);
  /** Milliseconds for which a slide stays; with 0 the slides never move by themselves. */
  readonly autoplayDelay = input(DEFAULT_AUTOPLAY_DELAY);
  readonly autoplayDisableOnInteraction = input(true);
  readonly autoplayPauseOnMouseEnter = input(true);
  /** Leads on from the last slide to the first, and back. */
  readonly rewind = input(true);
  readonly outsideDots = input(false);

  protected readonly slideTemplate = contentChild.required<TemplateRef<{ $implicit: Item }>>('slideTemplate');
  /** The slide on show. It stays when the list becomes shorter, unless it is gone. */
  protected readonly currentIndex = linkedSignal<readonly Item[], number>({
    source: this.items,
    computation: ({ length }, previous) => Math.max(0, Math.min(previous?.value ?? 0, length - 1)),
  });
  /** While the slides move by themselves, nobody is told of each. */
  protected readonly moves = signal(false);
  private interacted = false;
  private timer: ReturnType<typeof setInterval> | undefined;
  private touchStart = 0;
  private readonly still = window.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stopAutoplay());
  }

  ngOnInit(): void {
    this.startAutoplay();
  }

  next(): void {
    const last = this.currentIndex() >= this.items().length - 1;
    if (!last) this.goToSlide(this.currentIndex() + 1);
    else if (this.rewind()) this.goToSlide(0);
  }

  prev(): void {
    if (this.currentIndex() > 0) this.goToSlide(this.currentIndex() - 1);
    else if (this.rewind()) this.goToSlide(Math.max(0, this.items().length - 1));
  }

  goToSlide(index: number): void {
    this.currentIndex.set(index);
  }

  startAutoplay(): void {
    const takenOver = this.interacted && this.autoplayDisableOnInteraction();
    if (takenOver || this.still || !this.autoplayDelay() || this.timer) return;
    this.moves.set(true);
    this.timer = setInterval(() => {
      // A slide that holds the keyboard's focus stays: it would take the focus away with it.
      if (!this.host.querySelector('.slide :focus')) this.next();
    }, this.autoplayDelay());
  }

  stopAutoplay(): void {
    clearInterval(this.timer);
    this.timer = undefined;
    this.moves.set(false);
  }

  /** Every move that the user makes goes through here. */
  protected byUser(move: () => void): void {
    this.interacted = true;
    move();
    if (this.autoplayDisableOnInteraction()) this.stopAutoplay();
  }

  protected leftArrowClicked(): void {
    this.byUser(() => this.prev());
  }
  protected rightArrowClicked(): void {
    this.byUser(() => this.next());
  }
  protected paginationDotClicked(index: number): void {
    this.byUser(() => this.goToSlide(index));
  }

  protected hold(event: PointerEvent): void {
    if (event.pointerType !== 'touch' && this.autoplayPauseOnMouseEnter()) this.stopAutoplay();
  }
  protected release(event: PointerEvent): void {
    if (event.pointerType !== 'touch' && this.autoplayPauseOnMouseEnter()) this.startAutoplay();
  }

  protected touchStarts(event: TouchEvent): void {
    this.touchStart = event.touches[0].clientX;
    if (this.autoplayPauseOnMouseEnter()) this.stopAutoplay();
  }

  protected touchEnds(event: TouchEvent): void {
    const distance = event.changedTouches[0].clientX - this.touchStart;
    if (Math.abs(distance) >= MIN_SWIPE_DISTANCE) {
      const rtl = getComputedStyle(this.host).direction === 'rtl';
      this.byUser(() => (distance > 0 === rtl ? this.next() : this.prev()));
    }
    if (this.autoplayPauseOnMouseEnter() && !this.autoplayDisableOnInteraction()) this.startAutoplay();
  }
}
