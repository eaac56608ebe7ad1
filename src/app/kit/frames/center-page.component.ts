import { Component, input } from '@angular/core';

/** A centred column of limited width for the content of a page. */
@Component({
  selector: 'qlv-center-page',
  template: `
    <div class="column" [style.max-inline-size.px]="fullWidth() ? null : width()">
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      padding-inline: 64px;
    }
    :host(.items-start) {
      justify-content: flex-start;
    }
    :host(.items-center) {
      justify-content: center;
      min-block-size: inherit;
    }
    :host(.left) {
      align-items: flex-start;
    }

    :host(.padded) {
      padding: 20px 64px;
    }
    :host(.bare) {
      padding-inline: 0;
    }
    :host(.bare.padded) {
      padding: 20px;
    }
    .column {
      display: flex;
      flex-direction: column;
      gap: 20px;
      inline-size: 100%;
    }
    @media (width < 960px) {
      :host(:not(.bare)) {
        padding-inline: 16px;
      }
    }
  `,
  host: { '[class]': 'align()', '[class.padded]': 'pad()', '[class.bare]': 'noPadding()' },
})
export class CenterPageComponent {
  /** Pixels; null: as wide as there is room. */
  readonly width = input<number | null>(1000);
  readonly fullWidth = input<boolean>();
  /** Where the column stands: "items-start", "items-center" or "left". */
  readonly align = input('items-start');
  readonly pad = input(false);
  readonly noPadding = input(false);
}
