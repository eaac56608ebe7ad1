/*
 * Reads an organisation's plans, checks discount codes and works out the sums of the older basket.
 * Requests go through `DataService.post`, and `answerOf` turns them into promises. The prices are
 * worked out in `legacy-basket.ts`, which writes them onto the very items that the caller passes
 * in. Order matters for these: `addSubProps` blanks the prices, `updateCosts` fills them in, and
 * only then can `setDiscounts` or `setNormalCosts` derive the final cost and the totals be summed.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { answerOf } from '#app/core/net/clients/answer-of';
import { DataService } from '#app/core/net/clients/data.service';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import {
  type CurrencyTableCountry,
  type CurrencyTableRate,
  CurrencyTable,
} from '#app/commerce/subscriptions/model/currency-table';
import { addIfVat, calculateAmount, twoDp } from '#app/commerce/subscriptions/model/plan-prices';
import {
  applyDiscount,
  type BasketDiscount,
  calculateTotalFee,
  discountBasket,
  expiryFormat,
  formatCost,
  type LegacyPurchaseItem,
  priceBasket,
} from './legacy-basket';

interface LegacySubscription {
  /** The plan's id: see `PlanId`. */
  id: number | string;
  /** "DD-MM-YYYY" */
  expiry_date?: string | null;
}

interface LegacyDiscountCode {
  /** The plans and the bolt-ons that the code covers; -1 stands for none. */
  plan_id: number;
  feature_id: number;
  /** Per cent taken off; 0 when the code takes off a fixed amount. */
  percent: number;
  /** The fixed amount in pounds. */
  amount: number;
}

interface BillingUser {
  roles: Record<string, unknown>;
}

/**
 * These names are also the keys of `discountErrors`, so a new reason needs a text there before it
 * is recognised.
 */
type DiscountRefusal = 'none' | 'maxuses' | 'expired' | 'default' | 'family' | 'org';

/**
 * Must be a key of the currency table, because `getCountryVat` falls back on it without a further
 * check.
 */
const homeCountry = 'United Kingdom';
const PlanId = { School: 1, SchoolTrial: 100, Family: 101, Tutor: 102 } as const;
/**
 * A missing amount counts as 0, so a bolt-on that got no price doesn't turn the total into NaN.
 */
const sum = (amounts: (number | null | undefined)[]) => amounts.reduce<number>((all, one) => all + (one ?? 0), 0);

/** The older basket of schools, families and tutors. Screens take from it only the plan that a family has. */
@Service()
export class PurchaseService {
  private readonly data = inject(DataService);
  private readonly message = inject(MessageService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  /**
   * The default is read at each call and only stands in for undefined; null would be sent as it
   * is.
   */
  getOrgSubscriptions(orgId = this.store.org?.id): Promise<{ subscriptions: LegacySubscription[] }> {
    return answerOf(this.data.post('read', { orgid: orgId }, 'org_subscriptions2'));
  }

  /**
   * The plan that the organisation has, of the kind sold to the signed-in user: a school's, or a family's or tutor's.
   */
  async getFamilySubscription(orgId?: number): Promise<LegacySubscription | undefined> {
    const { subscriptions } = await this.getOrgSubscriptions(orgId);
    const wanted: number[] =
      this.store.isFamily || this.store.isTutor ? [PlanId.Family, PlanId.Tutor] : [PlanId.School];
    // Ids may be strings, hence `Number`. The first match wins, and without one the result is
    // undefined: a school that has only plan 100 gets nothing.
    return subscriptions.find(({ id }) => wanted.includes(Number(id)));
  }

  // No screen asks for what follows yet

  readonly currencies = new CurrencyTable();
  /**
   * Fields are set in the order they are written, so `currencies` must stay above this one.
   */
  readonly countryVats = this.currencies.countries;
  readonly discountErrors: Readonly<Record<DiscountRefusal, string>> = {
    none: 'serviceMessage.discountErrorsNone',
    maxuses: 'serviceMessage.discountErrorsMaxuses',
    expired: 'serviceMessage.discountErrorsExpired',
    default: 'serviceMessage.discountErrorsDefault',
    family: 'serviceMessage.discountErrorsFamily',
    org: 'serviceMessage.discountErrorsOrg',
  };
  basket: LegacyPurchaseItem[] = [];
  basketItems: LegacyPurchaseItem[] = [];
  billingContact?: BillingUser;
  readonly listChanged = new Subject<void>();

  readonly calculateAmount = calculateAmount;
  readonly addIfVat = addIfVat;
  readonly twoDp = twoDp;
  readonly calculateTotalFee = calculateTotalFee;
  readonly formatCost = formatCost;
  readonly applyDiscount = applyDiscount;

  /**
   * Keeps the caller's array itself, not a copy, so later changes to it show up in `basket`.
   */
  checkout(items: LegacyPurchaseItem[]): void {
    this.basket = items;
  }

  /** Looks up a discount code and describes it. Gives false after telling the user why a code isn't accepted. */
  async discountCode(code: string): Promise<(LegacyDiscountCode & { message: string }) | false> {
    const failure = { title: this.text('discountCodeError'), message: this.text('discountCodeErrorMessage') };
    const reply = await answerOf(
      this.data.post<{ invalid?: string; code?: LegacyDiscountCode }>('read', { code }, 'discount_code', failure),
    );
    // A reply without a code counts as refused, even if it gives no reason.
    if (reply.invalid || !reply.code) {
      const kinds = Object.keys(this.discountErrors) as DiscountRefusal[];
      // Searches the listed keys instead of indexing with the server's word, so an unknown or
      // inherited name such as "toString" ends up as "default".
      const kind = kinds.find((known) => known === reply.invalid);
      return this.refuse('discountCodeAlert', kind ?? 'default');
    }
    const refusal = this.checkPlanCodeType(reply.code);
    if (refusal) return this.refuse('discountCodeError', refusal);
    return { ...reply.code, message: this.createDiscountMessage(reply.code) };
  }

  /**
   * Families are refused codes for plans 1 and 100, everyone else codes for plan 101. Codes for
   * all plans (0) or for none (-1) pass here.
   */
  private checkPlanCodeType({ plan_id }: LegacyDiscountCode): DiscountRefusal | null {
    const id = Number(plan_id);
    if (this.store.isFamily) return id === PlanId.School || id === PlanId.SchoolTrial ? 'family' : null;
    return id === PlanId.Family ? 'org' : null;
  }

  private createDiscountMessage({ plan_id, feature_id, percent, amount }: LegacyDiscountCode): string {
    // Anything but -1 counts as covered, 0 included. With `plan_id` 0, `feature_id` -1 and
    // `percent` 10, the text is `discountPercentOn` with the scope "plan".
    const [plan, feature] = [plan_id, feature_id].map((id) => Number(id) !== -1);
    const scope = plan && feature ? 'both' : plan ? 'plan' : 'feature';
    return this.text(Number(percent) ? 'discountPercentOn' : 'discountAmountOn', { percent, amount, scope });
  }

  /**
   * Always gives false, so that `discountCode` can show the alert and end in one statement.
   */
  private refuse(titleKey: string, kind: DiscountRefusal): false {
    this.message.alert({ title: this.text(titleKey), message: { key: this.discountErrors[kind] } });
    return false;
  }

  /**
   * `instant` gives back the key itself while translations aren't loaded, so texts are looked up
   * when needed and not kept in fields.
   */
  private text(key: string, params?: object): string {
    return this.translate.instant(`serviceMessage.${key}`, params);
  }

  getNetTotal(items: readonly LegacyPurchaseItem[]): string {
    return sum(items.map(({ cost }) => cost)).toFixed(2);
  }

  /**
   * Adds the costs with tax, which are null between `addSubProps` and `updateCosts`; until then
   * the total is "0.00".
   */
  calculateTotal(items: readonly LegacyPurchaseItem[]): string {
    return sum(items.map(({ vat_cost }) => vat_cost)).toFixed(2);
  }

  /**
   * A net amount of 50 at 20 per cent gives the string "10.00", but a country without tax gives
   * the number 0.
   */
  getTotalVat(net: number, country: string): string | 0 {
    const { vat } = this.getCountryVat(country);
    return vat ? ((net * vat) / 100).toFixed(2) : 0;
  }

  /**
   * Looks at the table's own keys only, so an inherited name doesn't pass for a country.
   */
  checkCountry(country: string): boolean {
    return Object.hasOwn(this.countryVats, country);
  }

  /** Currency and tax of a country; those of the home country if the table lacks it. */
  getCountryVat(country: string): CurrencyTableCountry {
    return this.countryVats[this.checkCountry(country) ? country : homeCountry]!;
  }

  /**
   * Undefined if no rate is listed for the country's currency, so check it before passing it to
   * `updateCosts`.
   */
  getDefaultCurrency(country: string): CurrencyTableRate | undefined {
    return this.currencies.rates.find(({ value }) => value === this.getCountryVat(country).currency);
  }

  confirmItems(items: LegacyPurchaseItem[]): void {
    this.basketItems = items;
  }

  /** Notes which of the users is the billing contact. */
  getBillingContact(users: readonly BillingUser[]): void {
    // Takes the first user with that role. If nobody has it, an earlier contact is cleared.
    this.billingContact = users.find(({ roles }) => roles['Billing contact']);
  }

  modifyList(): void {
    this.listChanged.next();
  }

  /**
   * Wipes prices that were already worked out, but leaves `cost` and `finalCost` alone.
   */
  addSubProps(items: readonly LegacyPurchaseItem[]): void {
    for (const item of items) {
      Object.assign(item, { added: false, shown_vat_cost: null, vat_cost: null, shown_cost: null });
      if (!item.plan_id) item.charged_at = '10p/day';
    }
  }

  processDate(item: LegacyPurchaseItem): void {
    item.expires_at = DateFactory.new(item.expiry_date, expiryFormat);
  }

  /**
   * Needs `cost` to be set, as `Number(undefined)` is NaN. It also overwrites a discounted
   * `finalCost`.
   */
  setNormalCosts(items: readonly LegacyPurchaseItem[]): void {
    for (const item of items) item.finalCost = Number(item.cost);
  }

  /**
   * Changes `record` in place and stores the salutation as `title`. Being the last source, it wins
   * over a `title` among the other fields. Without a salutation the last source is `false`, which
   * `Object.assign` ignores.
   */
  saveBillingDetails({ salutation, ...others }: Record<string, unknown>, record: Record<string, unknown>): void {
    Object.assign(record, others, salutation !== undefined && { title: salutation });
  }

  updateCosts(
    rate: CurrencyTableRate,
    plans: readonly LegacyPurchaseItem[],
    boltOns: readonly LegacyPurchaseItem[],
    country: string,
  ): void {
    priceBasket(rate, plans, boltOns, this.getCountryVat(country).vat);
  }

  /**
   * Adds to `granted` without emptying it, so a repeated calculation needs a fresh array.
   */
  setDiscounts(items: readonly LegacyPurchaseItem[], discount: BasketDiscount, granted: number[]): void {
    discountBasket(items, discount, granted);
  }

  getSubscriptions(family = false): Promise<unknown> {
    return answerOf(this.data.post('read', { family }, 'plans_and_upgrades'));
  }

  submitForm(form: object): Promise<unknown> {
    const failure = { title: this.text('purchaseSignUp'), message: this.text('purchaseSignUpError') };
    return answerOf(this.data.post('once', { form }, 'signup', failure));
  }
}
