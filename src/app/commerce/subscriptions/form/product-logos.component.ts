/*
 * Shows the logos of the chosen products side by side. The edition and the host name are read once
 * on creation, while the list of shown logos follows the products input. The banner's background
 * comes from that same list: a single logo brings its product's colour, and with two the dark
 * background of the stylesheet stays.
 */
import { Component, computed, DOCUMENT, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import type { ProductSlug } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';

const ownLogo = { src: 'assets/logo/qlvo_logo_2_lines.svg', alt: 'subscriptionRenew.logos.qlvo' };
const merrowinLogo = { src: 'assets/logo/mrw_logo_2_lines_small.png', alt: 'subscriptionRenew.logos.merrowin' };
const logosOf = (isMerrowin: boolean) => [
  { slug: 'qlvo' as const, ...(isMerrowin ? merrowinLogo : ownLogo), colour: 'var(--product-qlvo)' },
  {
    slug: 'cogwick' as const,
    src: environment.cogwickLogoUrl,
    alt: 'subscriptionRenew.logos.cogwick',
    colour: 'var(--product-cogwick)',
  },
];

/** A banner with the products' logos. On the sibling product's site, that product comes first. */
@Component({
  selector: 'qlv-product-logos',
  imports: [TranslatePipe],
  template: `
    @for (logo of shown(); track logo.slug) {
      <img [src]="logo.src" [alt]="logo.alt | translate" />
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
      gap: var(--space-5);
      padding: var(--space-4) var(--space-5);
      border-radius: var(--radius-lg);
      background: #263238;
    }
    img {
      flex: 0 1 60%;
      min-inline-size: 0;
      block-size: clamp(3.5rem, 14vw, 5.5rem);
      object-fit: contain;
    }
  `,
  host: { '[style.background]': 'shown().length === 1 ? shown()[0].colour : null' },
})
export class ProductLogosComponent {
  private readonly logos = logosOf(inject(AppStore).isMerrowin);
  private readonly isCogwickUrl = inject(DOCUMENT).location.hostname.includes(environment.cogwickDomain);

  /** The products whose logos are shown; empty for both. */
  readonly products = input<readonly ProductSlug[]>([]);

  protected readonly shown = computed(() => {
    const products = this.products();
    const chosen = this.logos.filter(({ slug }) => !products.length || products.includes(slug));
    // Reversing in place works because filter has made a new array. Reversing the logos field
    // itself would turn the order round again at each recalculation.
    return this.isCogwickUrl ? chosen.reverse() : chosen;
  });
}
