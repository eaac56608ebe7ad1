import { Component, DOCUMENT, effect, inject, input } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { StartUpService } from './start-up.service';

/** The frame around the routed pages. */
@Component({ selector: 'qlv-app-shell', imports: [RouterOutlet], template: `<router-outlet />` })
export class AppShellComponent {
  readonly appReady = input(false);

  constructor() {
    const startUp = inject(StartUpService);
    const { body } = inject(DOCUMENT);
    effect(() => body.classList.toggle('boot-done', startUp.bootDone()));
    effect(() => {
      if (this.appReady()) void startUp.run();
    });
  }
}
