/*
 * Shows that loading failed and passes a click on the button on as an event. The alert role lets a
 * screen reader announce the message when it appears.
 */
import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';

/** In the place of what could not be loaded, with a way to try again. */
@Component({
  selector: 'qlv-not-loaded',
  imports: [MatButton, TranslatePipe],
  template: `
    <p role="alert">{{ 'PLAY.preview.notLoaded' | translate }}</p>
    <button matButton="filled" (click)="retry.emit()">{{ 'COMMON.tryAgain' | translate }}</button>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-4);
      padding: var(--space-5);
      border-radius: var(--radius-lg);
      background: var(--surface);
      color: var(--on-surface);
      text-align: center;
    }
  `,
})
export class NotLoadedComponent {
  /**
   * Loading again is up to the listener; the component keeps no state and doesn't hide itself.
   */
  readonly retry = output<void>();
}
