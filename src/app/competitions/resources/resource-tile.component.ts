/*
 * Shows a required picture as a button and reports clicks to its host. Picture and spinner share
 * one grid cell, so the spinner lies over the dimmed picture while the host says that it is busy.
 */
import { Component, input, output } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';

/** A picture with a label that works as a button. */
@Component({
  selector: 'qlv-battle-resource-tile',
  imports: [MatProgressSpinner],
  template: `
    <button type="button" [attr.aria-busy]="busy() || null" (click)="pressed.emit()">
      <img width="214" height="325" [src]="picture()" [alt]="label()" />
      @if (busy()) {
        <mat-progress-spinner mode="indeterminate" aria-hidden="true" [diameter]="56" [attr.tabindex]="null" />
      }
    </button>
  `,
  styles: `
    button {
      display: grid;
      place-items: center;
      padding: 0;
      overflow: hidden;
      border: 0;
      border-radius: var(--radius-lg);
      background: var(--surface);
      box-shadow: var(--shadow-1);
      cursor: pointer;
      transition: translate var(--motion-fast) var(--ease);
    }
    button:hover {
      box-shadow: var(--shadow-2);
      translate: 0 -3px;
    }
    button > * {
      grid-area: 1 / 1;
    }
    img {
      inline-size: 100%;
      block-size: auto;
    }
    [aria-busy] img {
      opacity: 0.3;
    }
  `,
})
export class ResourceTileComponent {
  /** The picture's address. */
  readonly picture = input.required<string>();
  /**
   * Becomes the `alt` of the picture, which is the button's only text and so its name for screen
   * readers.
   */
  readonly label = input.required<string>();
  /**
   * The template turns `false` into `null`, which removes `aria-busy`. The style rule matches the
   * mere presence of that attribute, so `aria-busy="false"` would dim the picture too.
   */
  readonly busy = input(false);
  readonly pressed = output();
}
