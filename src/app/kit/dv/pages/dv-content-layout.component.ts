/*
 * Arranges two projected slots in a flex box: a column below 768px of window width, a row from
 * there on. The inputs only switch classes, and the media queries decide which of these count, so
 * `mobilePosition` matters only below 768px and `sidePosition` only from there on. The side column
 * comes first in the markup, and `order: 1` moves it behind the main one.
 */
import { Component, input } from '@angular/core';
import { ErrorComponent } from '#app/kit/dialogs/messages/error.component';

/** A main column and, where there is one, a side column beside, above or below it. */
@Component({
  selector: 'dv-content-layout',
  imports: [ErrorComponent],
  template: `
    @if (showSide()) {
      <aside
        [class.narrow]="sidebarSize() === 'narrow'"
        [class.below]="mobilePosition() === 'below'"
        [class.right]="sidePosition() === 'right'"
      >
        <ng-content select="[side]" />
      </aside>
    }
    <div class="main" [class.alone]="!showSide()" [class.constrained]="showSide() && constrainMain()">
      <qlv-error [error]="error()" />
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      /* The keyboard passes the columns as they stand. */
      reading-flow: flex-visual;
      gap: 24px;
      padding: 16px 16px 96px;
    }
    aside {
      flex: none;
    }
    .main {
      flex: 1;
      min-inline-size: 0;
    }
    .alone {
      max-inline-size: 768px;
    }
    @media (width < 768px) {
      .below {
        order: 1;
      }
    }

    @media (width >= 640px) {
      :host {
        padding: 24px;
      }
    }
    @media (width >= 768px) {
      :host {
        flex-direction: row;
        gap: 32px;
      }
      aside {
        position: sticky;
        inset-block-start: calc(var(--bars-height, var(--toolbar-height)) + 64px);
        align-self: flex-start;
        inline-size: 288px;
      }
      .narrow {
        inline-size: 272px;
      }
      .right {
        order: 1;
      }
      .constrained {
        max-inline-size: 512px;
      }
    }
    @media (width >= 1024px) {
      aside:not(.narrow) {
        inline-size: 320px;
      }
    }
  `,
})
export class DvContentLayoutComponent {
  /**
   * While this is false, content marked `side` isn't drawn, the main column ends at 768px and
   * `constrainMain` has no effect.
   */
  readonly showSide = input(false);
  /**
   * From 768px of window width 'auto' gives 288px, and from 1024px 320px; 'narrow' stays at 272px.
   * On smaller windows neither sets a width.
   */
  readonly sidebarSize = input<'auto' | 'narrow'>('auto');
  readonly error = input<unknown>();
  /** Where the side column stands on narrow screens, and on wide ones. */
  readonly mobilePosition = input<'below' | 'above'>('below');
  readonly sidePosition = input<'left' | 'right'>('left');
  /** Keeps the main column narrower than usual beside the side column. */
  readonly constrainMain = input(false);
}
