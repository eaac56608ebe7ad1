import { Component, computed, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { CollectionTheming } from '#app/shop/data/shop-records';

/** A card with a title and a row of tiles that scrolls sideways. */
@Component({
  selector: 'qlv-shop2-store-horizontal-scroll-template',
  imports: [DvIconComponent],
  template: `
    <div class="head" [style.background]="colours()?.headerColor" [style.color]="colours()?.textColor">
      <h2>
        @if (icon(); as icon) {
          <dv-icon [svgIcon]="icon" />
        }
        <span>{{ name() }}</span>
      </h2>
      <div class="actions"><ng-content select="[actions]" /></div>
      @if (limitedEdition()) {
        <div class="banner"><ng-content select="[limitedBanner]" /></div>
      }
      <div class="desc"><ng-content select="[desc]" /></div>
    </div>
    <div
      class="row scroll-x"
      [class.themed]="colours()"
      [style.background]="colours()?.backgroundColor"
      [style.--thumb]="colours()?.scrollbarColor"
      [style.--tile-width.px]="tileWidth()"
    >
      <ng-content />
    </div>
  `,
  styleUrl: './shop2-store-horizontal-scroll-template.component.scss',
  host: { class: 'bg-w', role: 'group', '[attr.aria-label]': 'name()', '[class.limited]': 'limitedEdition()' },
})
export class Shop2StoreHorizontalScrollTemplateComponent {
  private readonly store = inject(AppStore);

  readonly name = input.required<string>();
  readonly icon = input<string>();
  readonly limitedEdition = input(false);
  readonly theming = input<CollectionTheming>();

  /** With an accessibility theme, the user's own colours replace those of the collection. */
  protected readonly colours = computed(() => (this.store.a11yTheme ? undefined : this.theming()));
  protected readonly tileWidth = computed(
    () => 96 + (this.store.settings.hugeFont ? 32 : 0) + (this.store.isMobileView ? 0 : 32),
  );
}
