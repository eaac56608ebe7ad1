import { Component, input } from '@angular/core';

/** The frame of every tile: one button, of a picture and a banner. */
@Component({
  selector: 'qlv-shop2-store-item',
  template: `
    <button type="button" [class]="classes()" [attr.aria-label]="label()" [attr.aria-pressed]="pressed()">
      <span class="picture" aria-hidden="true"><ng-content /></span>
      <ng-content select="[banner]" />
    </button>
  `,
  styleUrl: './shop2-store-item.component.scss',
})
export class Shop2StoreItemComponent {
  /** "equipped", or "white-overlay" for what is out of reach. */
  readonly classes = input('');
  readonly label = input.required<string>();
  readonly pressed = input<boolean>();
}
