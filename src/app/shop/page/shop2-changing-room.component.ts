import { Component, computed, inject, input, output, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { combineLatest, distinctUntilChanged, fromEvent, map, startWith, throttleTime } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { avatarSize, roomLayout, type Zoom } from './zoom';

/**
 * Shows the avatar on a stage. A press on it changes its size; for the keyboard, the toolbar has buttons that do the
 * same.
 */
@Component({
  selector: 'qlv-shop2-changing-room',
  imports: [AvatarComponent, LoadExternallyPipe],
  template: `
    @if (!store.settings.declutter) {
      <img alt="" [src]="'/assets/images/store-background-v2.jpg' | loadExternally" />
    }
    <qlv-avatar
      [class.shown]="isDrawn()"
      [style.transform]="avatarTransform()"
      [style.filter]="smoothing()"
      [url]="avatarImg()"
      [width]="avatarSize"
      [height]="avatarSize"
      [bgOffset]="store.settings.declutter ? 0 : 70"
      [border]="false"
      [quickChange]="true"
      (onload)="isDrawn.set(true)"
    />
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      contain: strict;
      background: var(--ground);
      cursor: pointer;
      transition: block-size var(--motion-slow) var(--ease);
    }
    img {
      inline-size: 100%;
      block-size: 100%;
      object-fit: cover;
      object-position: bottom;
    }
    qlv-avatar {
      position: absolute;
      inset: auto auto min(20px, 4%) 50%;
      display: flex;
      align-items: end;
      transform-origin: bottom;
      opacity: 0;
      transition:
        transform var(--motion-slow) var(--ease),
        opacity calc(2 * var(--motion-slow));
    }
    .shown {
      opacity: 1;
    }
  `,
  host: { '[style.block-size.px]': 'layout().heroHeight', '(click)': 'zoomed.emit(zoom() === 1 ? 2 : 1)' },
})
export class Shop2ChangingRoomComponent {
  protected readonly store = inject(AppStore);

  readonly avatarImg = input.required<string>();
  readonly zoom = input<Zoom>(1);

  readonly zoomed = output<Zoom>();

  protected readonly avatarSize = avatarSize;
  protected readonly isDrawn = signal(false);
  private readonly width = fromEvent(window, 'resize').pipe(
    startWith(null),
    map(() => innerWidth),
    distinctUntilChanged(),
  );
  /**
   * The sizes follow the height of the window only when the phone is turned: on phones, it also changes while the page is
   * scrolled.
   */
  readonly layout = toSignal(
    combineLatest([toObservable(computed(() => ({ zoom: this.zoom(), avatar: this.avatarImg() }))), this.width]).pipe(
      throttleTime(500, undefined, { leading: true, trailing: true }),
      map(([{ zoom }]) => roomLayout(zoom, innerHeight)),
    ),
    { initialValue: roomLayout(1, innerHeight) },
  );
  /**
   * If the browser shows the avatar at about a third of its size or less, the outlines look broken. A very slight blur
   * prevents that.
   */
  protected readonly smoothing = computed(() => {
    const shown = this.layout().scale * devicePixelRatio;
    return shown < 0.35 ? `blur(${0.35 / shown}px)` : null;
  });
  protected readonly avatarTransform = computed(() => {
    const { lift, scale } = this.layout();
    return `translate(-50%, ${-lift}px) scale(${Math.min(scale, innerWidth / avatarSize)})`;
  });
}
