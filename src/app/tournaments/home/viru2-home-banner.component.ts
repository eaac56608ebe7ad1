/*
 * Shows the event's banner across the full width, and nothing unless both `bannerImg` and
 * `safeBannerImgUrl` are set. The empty `alt` marks it as decoration.
 */
import { Component, input } from '@angular/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';

@Component({
  selector: 'qlv-viru2-home-banner',
  template: `
    @if (viru().bannerImg && viru().safeBannerImgUrl; as address) {
      <img alt="" [src]="address" />
    }
  `,
  styles: `
    img {
      display: block;
      inline-size: 100%;
    }
  `,
})
export class Viru2HomeBannerComponent {
  readonly viru = input.required<ViruEvent>();
}
