import { Component } from '@angular/core';
import { SplashCrowdComponent } from './splash-crowd.component';

/** The stage behind all public pages, painted once. */
@Component({
  selector: 'qlv-splash-backdrop',
  imports: [SplashCrowdComponent],
  template: `<qlv-splash-crowd class="clutter" />`,
  styleUrl: './splash-backdrop.component.scss',
  host: { class: 'declutter-bg' },
})
export class SplashBackdropComponent {}
