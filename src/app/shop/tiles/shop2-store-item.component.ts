import { Component, input } from '@angular/core';

/** The frame of every tile: a button, with a picture and a banner. */
@Component({
  selector: 'button[qlv-shop2-store-item]',
  template: `<ng-content /><ng-content select="[banner]" />`,
  styleUrl: './shop2-store-item.component.scss',
  host: {
    type: 'button',
    '[class]': 'classes()',
    '[attr.aria-label]': 'label()',
    '[attr.aria-pressed]': 'pressed()',
  },
})
export class Shop2StoreItemComponent {
  /** "equipped", or "white-overlay" for what is out of reach. */
  readonly classes = input('');
  readonly label = input.required<string>();
  readonly pressed = input<boolean>();
}
