import { Component, input } from '@angular/core';

/** Slim strip that table screens put above their tables. */
@Component({
  selector: 'qlv-min-toolbar',
  template: `<ng-content />`,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap-reverse;
      align-items: center;
      gap: 5px;
      inline-size: 100%;
      padding: 5px;
    }
  `,
  host: { class: 'table-toolbar', '[style.block-size.px]': 'height()' },
})
export class MinToolbarComponent {
  /** Pixels. */
  readonly height = input<number>();
}
