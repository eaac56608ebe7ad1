import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { MtcGuideComponent } from './mtc-guide.component';

/** The area of the multiplication check: the hub and the games, with the guide above them. */
@Component({
  selector: 'qlv-mtc-page',
  imports: [MtcGuideComponent, RouterOutlet],
  template: `
    <qlv-mtc-guide />
    <router-outlet />
  `,
  styles: `
    :host {
      display: flow-root;
      min-block-size: calc(100dvh - var(--toolbar-height));
    }
    :host(.full) {
      min-block-size: 100dvh;
    }
  `,
  host: { class: 'bg-9', '[class.full]': 'store.fullHeight' },
})
export class MtcPage {
  protected readonly store = inject(AppStore);
}
