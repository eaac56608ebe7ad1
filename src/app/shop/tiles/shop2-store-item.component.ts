import { Component, input } from '@angular/core';

/** The button that every item is shown in, with its picture and the line below. */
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
  /** Classes for the look of the tile: "equipped", or "white-overlay" if the item is too expensive. */
  readonly classes = input('');
  readonly label = input.required<string>();
  readonly pressed = input<boolean>();
}
