import { Component, input, ViewEncapsulation } from '@angular/core';

/**
 * The only page of a device that the service no longer supports. The mark "tl" gives it the start's own colours, since
 * there is no theme yet.
 */
@Component({
  selector: 'qlv-unsupported-platform',
  encapsulation: ViewEncapsulation.None,
  template: `
    <main class="unsupported-platform" tl>
      <img src="assets/logo/qlvo-header-logo.svg" alt="Quilvo" width="220" />
      <h1 [innerHTML]="title()"></h1>
      <h2 [innerHTML]="message()"></h2>
    </main>
  `,
  styleUrl: './unsupported-platform.component.scss',
})
export class UnsupportedPlatformComponent {
  /** A text with markup. */
  readonly title = input<string>();
  readonly message = input<string>();
}
