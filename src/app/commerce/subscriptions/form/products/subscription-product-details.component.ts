/*
 * Lets a school choose plans, bolt-ons and trials, prices the choice and hands it to the parent
 * form. The school, the location and the wanted codes make up a request for offers; when these
 * arrive, an effect applies the current or stored choice to them. `choosing` is the state that the
 * handlers replace by way of the rules, and `pricing` and the selected products are derived from
 * it. Changes by the buyer pass through `change`, which withdraws the confirmation, and end in
 * `updateProduct`, which emits the section. Stored answers have to be read before the first offers
 * are set, because the absence of offers marks the first run.
 */
import { Component, computed, effect, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { DatePipe } from '#app/core/display/date.pipe';
import { AdminService } from '#app/core/platform/admin.service';
import type { ProductSlug } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import type { CatalogueService } from '#app/commerce/subscriptions/api/catalogue';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import type { DiscountCodeInfo } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { paymentRequired, productsChosen } from '#app/commerce/subscriptions/model/form-rules';
import {
  type Choices,
  choicesOf,
  holdsSomething,
  lengthOfSubscription,
  priceSelection,
} from '#app/commerce/subscriptions/model/pricing/pricing';
import {
  orgIdOf,
  type ProductSelection,
  type ProductsSection,
  type SubscriptionSchool,
} from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { ProductCardComponent, type Ticked } from './cards/product-card.component';
import { SubscriptionDiscountComponent } from './cards/subscription-discount.component';
import { SubscriptionExistingInfoComponent } from './cards/subscription-existing-info.component';
import { SubscriptionProrataToggleComponent } from './cards/subscription-prorata-toggle.component';
import { ProductDebugComponent } from './product-debug.component';
import { type Offers, productOffers } from './product-offers';
import * as rules from './rules/choosing';
import { heldProducts, productDates } from './rules/product-dates';

/**
 * Counts the chosen items, with a trial as one: a plan with two bolt-ons gives 3. `initSchool`
 * compares two such counts to see whether new offers dropped something.
 */
const offersIn = (choices: Choices) =>
  Object.values(choices).reduce((sum, { plans, boltOns, trial }) => sum + plans.length + boltOns.length + +!!trial, 0);

/**
 * The step in which a school chooses what to buy or to try. It stores only the ids of what is chosen and works out all
 * prices from them.
 */
@Component({
  selector: 'qlv-subscription-product-details',
  imports: [
    DatePipe,
    DvIconComponent,
    MatButton,
    MatIcon,
    MatIconButton,
    MatSlideToggle,
    NotLoadedComponent,
    ProductCardComponent,
    ProductDebugComponent,
    SubscriptionExistingInfoComponent,
    SubscriptionPartComponent,
    SubscriptionProrataToggleComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './subscription-product-details.component.html',
  styleUrl: './subscription-product-details.component.scss',
})
export class SubscriptionProductDetailsComponent {
  private readonly store = inject(AppStore);
  private readonly dialog = inject(DialogService);
  /**
   * Read once on creation, so a later change in the service has no effect on this step.
   */
  private readonly requested = inject(SubscriptionService).requestedProducts;

  readonly school = input<SubscriptionSchool | null>();
  readonly location = input<PurchaseCountry | null>();
  /** Marketing code, from the address or for the offer until a given day. It decides the plans and prices. */
  readonly mcode = input<string | null>();
  /** What the form was opened for: "trial", "purchase", "renew" or "upgrade". */
  readonly initType = input<string | null>();
  /** Stored answers, with which the step begins. */
  readonly productsForm = input<ProductsSection | null>();

  /**
   * If the parent binds this back to `productsForm`, the products in it are not read again after
   * the first offers. Its discount code still is.
   */
  readonly productSelected = output<ProductsSection>();
  readonly mcodeSelected = output<string | null>();

  /**
   * A separate computed, so that a newly emitted section with the same discount object doesn't
   * notify `wantedDiscount`. Without it, each emission would reset a code that the buyer has just
   * entered or cleared and whose offers are still loading.
   */
  private readonly formDiscount = computed(() => this.productsForm()?.discountCode);
  private readonly wantedDiscount = linkedSignal(() => this.formDiscount());
  /**
   * Follows the input until the buyer switches between a year and the offered day, and follows it
   * again when the input changes.
   */
  protected readonly wantedMcode = linkedSignal(() => this.mcode());
  protected readonly source = productOffers(
    () => {
      // Gives no request until both the school and the location are known.
      const [school, location, { org }] = [this.school(), this.location(), this.store];
      if (!school || !location) return undefined;
      // The organisation in the store fills in what the school lacks. An empty `urn` counts as
      // lacking, hence `||` and not `??`.
      const who = { orgId: orgIdOf(school) ?? org?.id, urn: school.urn || org?.urn };
      return { ...who, country: location.name, countryCode: location.code, initType: this.initType() ?? undefined };
    },
    computed(() => ({ discountCode: this.wantedDiscount(), mcode: this.wantedMcode() })),
  );

  /** The offers on the screen. They stay until the next ones are loaded. */
  protected readonly offers = signal<Offers | undefined>(undefined);
  /**
   * The source of truth for the choice. It holds no prices, so the same choice can be priced again
   * on other offers.
   */
  protected readonly choosing = signal(rules.nothingChosen);
  protected readonly continueClicked = signal(false);
  protected readonly hasMadeProRataSelection = signal(false);
  protected readonly incVat = signal(false);
  protected readonly adminModeEnabled = linkedSignal(inject(AdminService).enabled);
  /**
   * The moment at which prices are worked out. It is a signal because a computed value doesn't
   * notice that time passes; `change` moves it on.
   */
  private readonly now = signal(DateFactory.atService());

  private readonly existingOrg = computed(() => this.school()?.existingOrg);
  protected readonly held = computed(() => heldProducts(this.existingOrg()));
  protected readonly dates = computed(() => productDates(this.held(), DateFactory.atService()));
  protected readonly vatPercent = computed(() => Number(this.location()?.vat_percent ?? 0));
  protected readonly currency = computed(() => this.location()?.currency ?? this.location()?.best_currency);
  /**
   * The country is tested before the currency, so Australia and New Zealand get "gst" whatever
   * they pay in. Otherwise pounds give "vat" and all else "tax".
   */
  protected readonly taxName = computed(() => {
    if (['AU', 'NZ'].includes(this.location()?.country_code ?? '')) return 'gst';
    return this.currency() === 'GBP' ? 'vat' : 'tax';
  });

  /**
   * Runs again when the choice, the offers, the holdings, the location or the moment changes.
   * Before the first offers the catalogue is empty.
   */
  protected readonly pricing = computed(() => {
    const { catalogue = [], mcode } = this.offers() ?? {};
    return priceSelection(this.choosing().choices, {
      catalogue,
      held: this.held(),
      vatPercent: this.vatPercent(),
      precision: this.location()?.currency_precision ?? 2,
      lengthOfSubscription: lengthOfSubscription(catalogue, mcode),
      now: this.now(),
    });
  });
  /**
   * Leaves out products of which nothing is chosen, so that a key in the result means that
   * something of the product is selected.
   */
  private readonly selectedProducts = computed((): ProductSelection =>
    Object.fromEntries(Object.entries(this.pricing().selection).filter(([, entry]) => holdsSomething(entry))),
  );
  protected readonly productIsSelected = computed(() => productsChosen(this.selectedProducts()));
  protected readonly paymentIsRequired = computed(() => paymentRequired(this.selectedProducts()));
  protected readonly expiry = computed(() => {
    const { qlvo, cogwick } = this.selectedProducts();
    return (qlvo ?? cogwick)?.subscriptionExpiry;
  });
  /** The product to which the buyer came to add bolt-ons; undefined if they came for something else. */
  protected readonly focus = this.requested?.subType === 'bolton' ? this.requested.slug : undefined;

  constructor() {
    effect(() => {
      const { offers } = this.source;
      // While offers are loading or after a failure there is no value, and the former offers stay
      // as they are.
      if (!offers.hasValue()) return;
      const fresh = offers.value();
      // Reading these two makes the effect run again when they change, because the prices depend on them.
      this.held();
      this.vatPercent();
      // `initSchool` reads and writes `choosing` and reads the stored form. If these reads were
      // tracked, each click would start the effect again.
      untracked(() => this.initSchool(fresh));
    });
  }

  /**
   * As in the other handlers, the rules work out the next state from the present one, and `change`
   * stores it, prices it and emits it unconfirmed.
   */
  protected previewProductSubs(product: CatalogueService, preselect: boolean): void {
    this.change(rules.previewProductSubs(this.choosing(), product, preselect, this.buyer()));
  }

  protected toggleSub(product: CatalogueService, { id, checked }: Ticked): void {
    this.change(rules.toggleSub(this.choosing(), product, id, checked, this.buyer()));
  }

  protected toggleBoltOn(slug: ProductSlug, { id, checked }: Ticked): void {
    this.change(rules.toggleBoltOn(this.choosing(), slug, id, checked));
  }

  /**
   * Switching a trial off clears the choice of that product by its slug.
   */
  protected toggleTrial(product: CatalogueService, on: boolean): void {
    this.change(on ? rules.selectTrial(this.choosing(), product) : rules.deselect(this.choosing(), product.slug));
  }

  protected toggleMatch(slug: ProductSlug, matchExpiry: boolean): void {
    this.change(rules.changed(this.choosing(), slug, { matchExpiry }));
  }

  /**
   * The buyer's way to confirm. Any later change of the choice withdraws it.
   */
  protected continue(): void {
    this.updateProduct(true);
  }

  /**
   * Closing the dialog without a code changes nothing. A code alters the request for offers, so
   * the prices follow when the new offers arrive.
   */
  protected applyDiscountCode(): void {
    this.dialog
      .open<SubscriptionDiscountComponent, void, DiscountCodeInfo>(SubscriptionDiscountComponent, {
        autoFocus: 'input',
      })
      .afterClosed()
      .subscribe((discount) => discount && this.wantedDiscount.set(discount));
  }

  protected clearDiscountCode(): void {
    this.wantedDiscount.set(null);
  }

  /** Changes between a year and the offered day. These are different offers, so the choice starts anew. */
  protected onProRataSelectionChange(proRata: boolean): void {
    const { proRataDays, proRataMcode } = this.source.extras() ?? {};
    // Null stands for the usual yearly offers. It is also the result if the number of days is 0 or
    // either extra is missing.
    const mcode = (proRata && proRataDays && proRataMcode) || null;
    this.wantedMcode.set(mcode);
    this.mcodeSelected.emit(mcode);
    // Has to come before `initSchool` below, which preselects something only if no earlier choice
    // can be kept.
    this.change(rules.nothingChosen);
    const offers = this.offers();
    // If the offers on the screen already belong to this code, as when the buyer continues without
    // switching, setting the same code loads nothing. The effect then doesn't run, so the
    // preselection is made here.
    if (offers?.mcode === mcode) this.initSchool(offers);
  }

  protected onProRataContinueClicked(proRata: boolean): void {
    this.hasMadeProRataSelection.set(true);
    this.onProRataSelectionChange(proRata);
  }

  /** Applies the choice to newly loaded offers. Only if nothing is chosen yet, the step preselects something. */
  private initSchool(offers: Offers): void {
    // Has to come before `offers` is set, because missing offers are the sign of the first run.
    // Later runs keep the choice made on the screen.
    if (!this.offers()) this.initFromSavedFormData();
    const wanted = offersIn(this.choosing().choices);
    this.offers.set(offers);
    // Read after the new offers are set, so it counts what can still be bought from them.
    const kept = offersIn(choicesOf(this.selectedProducts()));
    if (!kept) this.choosing.set(rules.preselection(offers.catalogue, this.initType() ?? undefined, this.buyer()));
    // A confirmation lasts only if nothing was lost. With two plans wanted and one kept, the buyer
    // has to confirm again. The test for more than 0 is needed because 0 of 0 would count as
    // complete.
    this.updateProduct(this.continueClicked() && kept > 0 && kept === wanted);
  }

  private initFromSavedFormData(): void {
    const { productSelection = {}, productsConfirmed } = this.productsForm() ?? {};
    if (!productsChosen(productSelection)) return;
    const choices = choicesOf(productSelection);
    const slugs = Object.keys(choices) as ProductSlug[];
    // Products with a stored trial stay closed, since their plans were not what was chosen.
    this.choosing.set({ choices, open: slugs.filter((slug) => !choices[slug]?.trial) });
    // A stored trial counts as confirmed even without the flag. `initSchool` still withdraws that
    // if the trial is no longer offered.
    this.continueClicked.set(Boolean(productsConfirmed) || slugs.some((slug) => choices[slug]?.trial));
    this.hasMadeProRataSelection.set(true);
  }

  private change(next: rules.Choosing): void {
    this.choosing.set(next);
    // Comes before `updateProduct`, so that the emitted prices and days belong to the moment of
    // this change.
    this.now.set(DateFactory.atService());
    this.updateProduct(false);
  }

  private updateProduct(confirmed: boolean): void {
    // Forgets what can't be bought, or it would come back with the next change.
    const choices = choicesOf(this.pricing().selection);
    // Replaces the choices but keeps which products are open.
    this.choosing.update((state) => ({ ...state, choices }));
    this.continueClicked.set(confirmed);
    // Emits the discount of the loaded offers, which may be none. Until offers are there, the
    // stored code is passed on so that it isn't lost.
    this.productSelected.emit({
      ...(this.productIsSelected() && { productSelection: this.selectedProducts() }),
      discountCode: (this.offers() ?? this.productsForm())?.discountCode,
      productsConfirmed: confirmed,
    });
  }

  /**
   * Built anew for each call, so that the rules see the current holdings and moment.
   */
  private buyer(): rules.Buyer {
    return { held: this.held(), rows: this.existingOrg()?.subscriptions, requested: this.requested, now: this.now() };
  }
}
