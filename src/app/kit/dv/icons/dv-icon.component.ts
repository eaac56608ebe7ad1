import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { IconService } from './icon.service';

/** A symbol of the icon font, a picture icon or a picture, all in one box. Kinds can be combined. */
@Component({
  selector: 'dv-icon',
  imports: [MatIcon, LoadExternallyPipe],
  template: `
    @if (fontIcon(); as name) {
      <mat-icon
        class="symbol"
        [class.icon-solid]="isSolid()"
        [class.disable-xl]="disableXl()"
        [style.inline-size.px]="size()"
        [style.block-size.px]="size()"
        [style.font-size.px]="size()"
        >{{ name }}</mat-icon
      >
    }
    @if (svgIcon(); as name) {
      <mat-icon
        [svgIcon]="name"
        [class.disable-xl]="disableXl()"
        [style.inline-size.px]="boxWidth()"
        [style.block-size.px]="boxHeight()"
        [style.--clip-top]="cut()"
        [style.--clip-bottom]="cut()"
      />
    }
    @if (imageIcon(); as path) {
      <img
        [src]="path | loadExternally"
        [alt]="imageAlt() ?? 'Icon'"
        [width]="boxWidth()"
        [height]="boxHeight()"
        [class.clipped]="clip() !== 0"
        [style.--clip-top]="cut()"
        [style.--clip-bottom]="cut()"
      />
    }
    @if (oldIcon(); as name) {
      <mat-icon
        [class.icon-solid]="isSolid()"
        [style.inline-size.px]="size()"
        [style.block-size.px]="size()"
        [style.font-size.px]="size()"
        >{{ name }}</mat-icon
      >
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      line-height: 0;
    }
    .symbol {
      flex: none;
      margin-inline-start: auto;
    }
    img {
      object-fit: cover;
      border-radius: inherit;
    }
    .clipped {
      clip-path: inset(var(--clip-top) 0 var(--clip-bottom) 0);
    }
  `,
})
export class DvIconComponent {
  readonly fontIcon = input<string>();
  readonly isSolid = input(false);
  readonly svgIcon = input<string>();
  readonly imageIcon = input<string>();
  readonly imageAlt = input<string>();
  /** A symbol, as screens named it for an older icon font. */
  readonly oldIcon = input<string>();
  /** Pixels, as are all lengths here. */
  readonly size = input(24);
  readonly width = input<number>();
  readonly height = input<number>();
  /**
   * Pixels cut off the picture, both at the top and at the bottom. Picture icons can read them as `--clip-top` and
   * `--clip-bottom`.
   */
  readonly clip = input(0);
  /** Keeps the icon's size when the reader has chosen larger text. */
  readonly disableXl = input(false);

  protected readonly boxWidth = computed(() => this.width() ?? this.size());
  protected readonly boxHeight = computed(() => this.height() ?? this.size());
  protected readonly cut = computed(() => (this.clip() ? `${this.clip()}px` : null));

  constructor() {
    inject(IconService);
  }
}
