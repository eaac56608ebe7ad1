/*
 * Shows a heading with an icon, a line below it and a button, and reports a click on the button to
 * the parent. What the click leads to is up to the parent. The store only affects the looks:
 * students get their own button variant, and a huge font or the mobile view puts the button below
 * the text.
 */
import { Component, inject, input, output } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The banner of a promotion. Its texts are translated. */
@Component({
  selector: 'qlv-shop2-group-banner',
  imports: [DvButtonComponent, DvIconComponent],
  template: `
    <div>
      <h2><dv-icon [svgIcon]="icon()" />{{ title() }}</h2>
      <p class="text-dim">{{ subtitle() }}</p>
    </div>
    <dv-button
      [variant]="store.isStudent ? 'primary-student' : 'primary'"
      [text]="ctaText()"
      (onClick)="ctaClick.emit()"
    >
      <dv-icon rightIcon svgIcon="right-arrow" [size]="18" />
    </dv-button>
  `,
  styles: `
    @use '../shop-look';

    :host {
      @include shop-look.card;
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2) var(--space-4);
      min-block-size: 64px;
      padding: var(--space-3) max(var(--shop-gutter), var(--space-3));
    }
    :host(.stacked) {
      flex-direction: column;
      align-items: start;
    }
    h2 {
      @include shop-look.heading;
      font-size: clamp(var(--text-sm), 3.6vw, var(--text-lg));
    }
    p {
      margin: var(--space-1) 0 0;
      font-size: var(--text-xs);
    }
    dv-button {
      flex: none;
    }
  `,
  host: { class: 'bg-w', '[class.stacked]': 'store.settings.hugeFont || store.isMobileView' },
})
export class Shop2GroupBannerComponent {
  protected readonly store = inject(AppStore);

  /**
   * Shown as it is, without a translate pipe, so a translation key would appear literally.
   */
  readonly title = input.required<string>();
  readonly subtitle = input.required<string>();
  /**
   * The name of an SVG icon, not a font icon.
   */
  readonly icon = input.required<string>();
  readonly ctaText = input.required<string>();

  /**
   * Carries no data, so a parent with several banners must know from its own template which one
   * was clicked.
   */
  readonly ctaClick = output<void>();
}
