/*
 * Lays out what a parent projects into it: actions at both ends of the head, a message for an
 * empty list, and the list itself. Without a head the actions have no place and aren't shown,
 * although the parent still creates them. The message takes up padding only if there is one.
 */
import { Component, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The frame around a list of items, with a head above it. */
@Component({
  selector: 'qlv-shop2-items-template',
  imports: [DvIconComponent],
  template: `
    @if (isShop()) {
      <div class="head">
        <h2 [class.sr-only]="store.settings.declutter"><dv-icon [svgIcon]="icon()" />{{ name() }}</h2>
        <ng-content select="[actions-left]" />
        <span class="gap"></span>
        <ng-content select="[actions]" />
      </div>
    }
    <div class="empty text-dim"><ng-content select="[empty]" /></div>
    <ng-content />
  `,
  styles: `
    @use '../shop-look';

    :host {
      @include shop-look.card;
      padding: var(--shop-gutter);
    }
    .head {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      margin-block-end: var(--space-2);
    }
    h2 {
      @include shop-look.heading;
    }
    .gap {
      flex: 1;
    }
    .empty:not(:empty) {
      padding: var(--space-3);
      text-align: center;
    }
  `,
  host: { class: 'bg-w', role: 'region', '[attr.aria-label]': 'name()' },
})
export class Shop2ItemsTemplateComponent {
  /**
   * With the setting declutter, the heading gets the class sr-only while the actions beside it
   * stay.
   */
  protected readonly store = inject(AppStore);

  /**
   * Also labels the region, so the list keeps its name where the head is left out.
   */
  readonly name = input.required<string>();
  readonly icon = input<string>();
  /** If this is false, there is no head. */
  readonly isShop = input(true);
}
