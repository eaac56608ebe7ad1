/*
 * Lays out two slots in a row: content marked `start` takes the free room, content marked `end`
 * keeps its own width. There is no slot for content with neither attribute, so that isn't drawn.
 */
import { Component, input } from '@angular/core';

/** Bar at the foot of cards and dialogs. */
@Component({
  selector: 'dv-bottom-container',
  template: `
    <div class="start"><ng-content select="[start]" /></div>
    @if (showEndSection()) {
      <div class="end"><ng-content select="[end]" /></div>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 16px;
      inline-size: 100%;
      min-block-size: 72px;
      padding: 16px;
      border-end-start-radius: 6px;
      border-end-end-radius: 6px;
      background: var(--surface);
      color: var(--on-surface);
    }
    .start {
      flex: 1;
      padding-block: 2px;
    }
    .end {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 16px;
    }
  `,
})
export class DvBottomContainerComponent {
  /**
   * False leaves the `end` content out of the page, though the parent still creates it.
   */
  readonly showEndSection = input(true);
}
