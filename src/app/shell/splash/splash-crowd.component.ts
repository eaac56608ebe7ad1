import { Component } from '@angular/core';

/** The audience along the bottom edge, in a picture for each width. */
@Component({
  selector: 'qlv-splash-crowd',
  template: `
    <picture>
      <source
        media="(device-width: 1024px) and (device-height: 1366px) and (max-width: 1024px)"
        srcset="assets/images/qlvo-tablet-crowd.svg"
        width="1200"
        height="440"
      />
      <source media="(min-width: 960px)" srcset="assets/images/qlvo-desktop-crowd.svg" width="1920" height="440" />
      <source media="(min-width: 600px)" srcset="assets/images/qlvo-tablet-crowd.svg" width="1200" height="440" />
      <img src="assets/images/qlvo-mobile-crowd.svg" alt="" width="900" height="430" />
    </picture>
  `,
  styles: `
    :host {
      position: absolute;
      inset-block-end: -5px;
      inset-inline: 0;
      line-height: 0;
      pointer-events: none;
    }
    img {
      inline-size: 100%;
      block-size: auto;
    }
    @media (prefers-reduced-motion: no-preference) {
      :host {
        animation: bob 3s ease-in-out infinite;
      }
    }
    @keyframes bob {
      50% {
        transform: translateY(5px);
      }
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class SplashCrowdComponent {}
