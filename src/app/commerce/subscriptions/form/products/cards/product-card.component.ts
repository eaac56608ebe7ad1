/*
 * Works out the names, the logo and the state that the card of one product displays, and declares
 * the outputs that carry the user's ticks to the parent. It keeps no selection itself: what is
 * chosen and whether the plans are listed come in as inputs, so the parent has to answer an output
 * with new values. The edition, read once from the store, decides under which name and logo the
 * product 'qlvo' appears.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import type { ProductSubscriptionInfo } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import { nameInEdition } from '#app/commerce/subscriptions/model/name-in-edition';
import { holdsSomething, type PricedProduct } from '#app/commerce/subscriptions/model/pricing/pricing';
import type { ProductSelectionEntry } from '#app/commerce/subscriptions/model/subscription-form';
import { OfferRowComponent, type PriceDisplay } from './offer-row.component';

export interface Ticked {
  id: number | string;
  checked: boolean;
}

/** The card of one product. It shows the trial, plans and bolt-ons, or the buttons that open them. */
@Component({
  selector: 'qlv-product-card',
  imports: [DatePipe, MatButton, MatCheckbox, MatSlideToggle, OfferRowComponent, TranslatePipe],
  templateUrl: './product-card.component.html',
  styleUrls: ['./offer-row.scss', './product-card.component.scss'],
  host: { role: 'group', '[attr.aria-label]': 'name()' },
})
export class ProductCardComponent {
  /**
   * Must be set before ownName, whose initialiser reads it.
   */
  private readonly isMerrowin = inject(AppStore).appInfo.id === 'mrw';

  readonly product = input.required<PricedProduct>();
  readonly entry = input<ProductSelectionEntry>();
  /** What the organisation has of the product, or had. */
  readonly held = input<ProductSubscriptionInfo>();
  /** True if the plans and bolt-ons are listed. */
  readonly open = input(false);
  readonly boltOnsOnly = input(false);
  readonly display = input.required<PriceDisplay>();

  readonly opened = output<{ preselect: boolean }>();
  readonly planTicked = output<Ticked>();
  readonly boltOnTicked = output<Ticked>();
  readonly trialTicked = output<boolean>();
  readonly matchChanged = output<boolean>();

  private readonly ownName = nameInEdition(this.isMerrowin);
  private readonly isOwn = computed(() => this.product().slug === 'qlvo');
  /**
   * Only 'qlvo' in the Merrowin edition is renamed; otherwise the name from the product's own
   * record is used.
   */
  protected readonly name = computed(() => (this.isOwn() && this.isMerrowin ? this.ownName : this.product().name));
  protected readonly otherName = computed(() => (this.isOwn() ? 'Cogwick' : this.ownName));
  protected readonly logo = computed(() =>
    this.isOwn() && this.isMerrowin ? 'mrw_logo_2_lines_small.png' : this.product().theme?.logo,
  );
  /**
   * A missing entry is replaced by a bare one, so that holdsSomething has an object to check. An
   * opened card doesn't count as untouched, even with nothing chosen.
   */
  protected readonly isUntouched = computed(() => !this.open() && !holdsSomething(this.entry() ?? { name: '' }));
}
