import { DOCUMENT, inject, Service } from '@angular/core';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import type { ProductSlug } from '#app/core/session/account/org-products';
import { StorageService } from '#app/core/storage/storage.service';
import { FamilySubscriptionApi, type PlanType } from '#app/commerce/subscriptions/api/family-subscription.api';
import { addIfVat, calculateAmount } from './plan-prices';
import { storageKeys } from './storage-keys';
import type { SubscriptionStage } from './subscription-form';

/** What to choose when the form opens, as asked for on the overview. */
export interface RequestedProduct {
  slug: ProductSlug;
  /** Always the same; nothing reads it. */
  type: 'sub';
  subType: 'subscription' | 'bolton';
}

export interface ExistingUserRecord {
  /** Id of the user; undefined if nobody has the address. */
  id?: number;
  email: string;
  orgs: { id: number; name: string }[];
}

const stageScrollDelayMs = 300;
/** In pixels: the height of the tallest toolbar, and the shortest distance for which the page scrolls. */
const [toolbarRoom, leastScroll] = [100, 50];

/** What the pages for buying subscriptions share. The form's rules are in `form-rules.ts`. */
@Service()
export class SubscriptionService {
  private readonly storage = inject(StorageService);
  private readonly userApi = inject(UserApi);
  private readonly plans = inject(FamilySubscriptionApi);
  private readonly document = inject(DOCUMENT);

  requestedProducts: RequestedProduct | null = null;

  /** Scrolls to a step of the form the first time it is reached. */
  processStage(reached: SubscriptionStage[], stage: SubscriptionStage, column?: HTMLElement): SubscriptionStage[] {
    if (reached.includes(stage)) return reached;
    reached.push(stage);
    this.scrollToTopOfLastChild(column);
    return reached;
  }

  scrollToBottom(target: Pick<Window, 'scrollTo'>, delayMs: number): void {
    setTimeout(() => scroll(target, this.document.body.scrollHeight), delayMs);
  }

  /** Gives a yearly price such as "£7.80 (~€9, ~$10)". */
  async loadPlanPrice(type: PlanType, options: { seatCount?: number; vatPercent?: number } = {}): Promise<string> {
    const [currencies, plan] = await Promise.all([this.plans.currencies(), this.plans.plan(type)]);
    const price = (code: string) => {
      const rate = currencies.find(({ best_currency }) => best_currency === code)?.exchange_rate || 1;
      const seat = addIfVat(calculateAmount(code, Number(plan.fee_student), rate), options.vatPercent ?? 0);
      return seat * (options.seatCount || 3);
    };
    return `£${price('GBP').toFixed(2)} (~€${price('EUR').toFixed(0)}, ~$${price('USD').toFixed(0)})`;
  }

  /** Gives the first address that belongs to a user of other organisations only. */
  async checkEmailExists(emails: readonly string[], orgId?: number | null): Promise<string | undefined> {
    const orgsOfEach = await Promise.all(emails.map((email) => this.userApi.exists<(number | string)[]>(email)));
    const isTaken = (orgs: (number | string)[]) => orgs.length > 0 && !orgs.some((id) => Number(id) === orgId);
    return emails.find((_, index) => isTaken(orgsOfEach[index]));
  }

  /** Finds the users who have these addresses. For an organisation that the service knows, it finds nobody. */
  async checkEmailExistsFull(emails: readonly string[], orgId?: number | null): Promise<ExistingUserRecord[]> {
    if (orgId) return [];
    const users = await Promise.all(emails.map((email) => this.userApi.existsFull<ExistingUserRecord | null>(email)));
    return users.filter((user): user is ExistingUserRecord => Boolean(user?.id));
  }

  /** Clears the form but not the orders already sent, which may still be on their way. */
  async clearFormInStorage(): Promise<void> {
    await this.storage.removeItem(storageKeys.form);
  }

  private scrollToTopOfLastChild(column?: HTMLElement): void {
    setTimeout(() => {
      const view = this.document.defaultView!;
      const last = column?.lastElementChild;
      if (last) scroll(view, last.getBoundingClientRect().top + view.scrollY - toolbarRoom);
    }, stageScrollDelayMs);
  }
}

function scroll(target: Pick<Window, 'scrollTo'>, top: number): void {
  if (top >= leastScroll) target.scrollTo({ top, behavior: 'smooth' });
}
