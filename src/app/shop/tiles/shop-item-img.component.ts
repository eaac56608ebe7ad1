import { Component, computed, effect, ElementRef, inject, input, linkedSignal } from '@angular/core';
import { environment } from '#env';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { ThumbsService } from '#app/shop/thumbnails/thumbs.service';
import { framingOf } from './framing';
import { InSightService } from './in-sight.service';

/** The picture of an item. It shows a thumbnail or, as long as there is none, a part of the large picture. */
@Component({
  selector: 'qlv-shop-item-img',
  template: `
    @if (thumb(); as thumb) {
      <img
        class="thumb"
        decoding="async"
        draggable="false"
        [src]="thumb.url"
        [alt]="item().name"
        [style.max-inline-size.px]="maxPx()"
        [style.max-block-size.px]="maxPx()"
      />
    } @else if (isSeen()) {
      <img decoding="async" draggable="false" [src]="address()" [alt]="item().name" [style]="framing()" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: none;
      block-size: var(--picture-height, 100%);
      border-radius: 10px 10px 0 0;
      // The positions in the picture are the same in languages that run from right to left.
      direction: ltr;
    }
    :host(.layer) {
      overflow: hidden;
    }

    img {
      flex: none;
      inline-size: 100%;
      max-inline-size: none;
      block-size: 100%;
      object-fit: cover;
    }
    .thumb {
      margin: auto;
      object-fit: contain;
    }
  `,
  host: { '[class.layer]': 'isSeen() && !thumb()' },
})
export class ShopItemImgComponent {
  private readonly thumbs = inject(ThumbsService);

  readonly item = input.required<Prop>();

  protected readonly image = computed(() => this.item().image);
  protected readonly address = computed(() => environment.avatarPrefix + this.image());
  protected readonly framing = computed(() => framingOf(this.item()));
  protected readonly thumb = linkedSignal(() => this.thumbs.ready(this.image()));
  /** A small thumbnail is shown at no more than twice its size, since it would look blurred. */
  protected readonly maxPx = computed(() => 2 * (this.thumb()?.side ?? 0));

  /** Set once the tile has been in sight for a while. If it still has no thumbnail, it loads the large picture. */
  protected readonly isSeen = linkedSignal({ source: this.image, computation: () => false });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const sight = inject(InSightService);
    effect((onCleanup) => {
      const image = this.image();
      if (!image || this.thumb()) return;
      onCleanup(sight.near(host, () => void this.showThumb(image)));
      // No large picture is loaded while the pupil scrolls. The thumbnail may be ready before the page rests.
      onCleanup(sight.atRest(host, () => this.isSeen.set(true)));
    });
  }

  private async showThumb(image: string): Promise<void> {
    const thumb = await this.thumbs.thumb(image);
    if (image === this.image()) this.thumb.set(thumb);
  }
}
