import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { inTab } from '#app/core/storage/in-tab';
import { StorageService } from '#app/core/storage/storage.service';
import type { OrgHoldings } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { orgIdOf, storageKeys, type SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';

/** An order that has left this device. It is kept apart from the form, which may be typed in again meanwhile. */
export interface SentOrder {
  /** As it was ordered. */
  readonly form: SubscriptionForm;
  /** What the service had of the school before; whatever it has besides came with this order. */
  readonly before: readonly string[];
  /** Unix milliseconds. */
  readonly at: number;
  /** The organisation that was signed in. */
  readonly signedInto?: number;
  /** Where the card is asked for. */
  readonly checkout?: { readonly url: string };
  /** It is known to have arrived. */
  readonly placed?: boolean;
}

/** As long as a card checkout stays open. */
const keptMs = 86_400_000;
const answerLimitMs = 8000;
/** From one look to the next: an order may still be on its way at the first. */
const looksAfterMs = [0, 2000, 4000];

const plain = (name: string | undefined) => name?.trim().toLowerCase();

const isOfSameSchool = ({ school: one }: SubscriptionForm, { school: other }: SubscriptionForm): boolean =>
  orgIdOf(one) === orgIdOf(other) && plain(one?.name) === plain(other?.name);

const rowsOf = ({ subscriptions = [], upgrades = [] }: Partial<OrgHoldings>): string[] => [
  ...subscriptions.map(({ plan_id, start_date, expiry_date }) => `plan ${plan_id} ${start_date} ${expiry_date}`),
  ...upgrades.map(({ feature_id, start_date, expiry_date }) => `extra ${feature_id} ${start_date} ${expiry_date}`),
];

/** What a school had when the form took it up; nothing where it is new. */
export const hadAtFirst = ({ school }: SubscriptionForm): string[] =>
  rowsOf((school?.existingOrg?.subscriptions ? school.existingOrg : school) ?? {});

export const hasMore = (now: readonly string[], before: readonly string[]): boolean =>
  now.some((entry) => !before.includes(entry));

/**
 * What such a school has got since may have been ordered by a colleague, while this buyer gave up at the card. Of an
 * invoice somebody is told at once; and a school that is new has no colleagues yet.
 */
export const mayBeOfOthers = ({ form, placed }: SentOrder): boolean =>
  !placed && form.payment?.type === 'card' && !!orgIdOf(form.school);

/** Who hears of an order by e-mail. */
export const mailOf = ({ billing, newUser, teachers }: SubscriptionForm): string =>
  billing.email || newUser.email || teachers.at(0)?.email || '';

/** Remembers what has been ordered from here, and asks the service whether it has arrived. */
@Service()
export class SentOrdersService {
  private readonly storage = inject(StorageService);
  private readonly store = inject(AppStore);
  private readonly api = inject(SubscriptionApi);
  private readonly subscriptions = inject(SubscriptionService);
  /** For a browser that keeps nothing at all. */
  private orders: readonly SentOrder[] = [];

  /** Of whoever is signed in, or of a visitor; the latest first. */
  async list(): Promise<SentOrder[]> {
    const signedInto = this.store.org?.id;
    return (await this.all()).filter((order) => order.signedInto === signedInto);
  }

  /** The latest for the same school. */
  async like(form: SubscriptionForm): Promise<SentOrder | undefined> {
    return (await this.list()).find((order) => isOfSameSchool(order.form, form));
  }

  async keep(order: SentOrder): Promise<void> {
    await this.write([order, ...(await this.all()).filter(({ form }) => !isOfSameSchool(form, order.form))]);
  }

  async forget(isForgotten: (order: SentOrder) => boolean): Promise<void> {
    await this.write((await this.all()).filter((order) => !isForgotten(order)));
  }

  /** Rejects when the service can't be asked. */
  async whatIsThere({ school, teachers }: SubscriptionForm): Promise<string[]> {
    const orgId = orgIdOf(school);
    const isOwn = orgId === this.store.org?.id;
    const rows = async (id: number) =>
      rowsOf(await (isOwn ? this.api.subsAndUpgrades(id) : this.api.existingOrgDetails(id)));
    return withTimeout(orgId ? rows(orgId) : this.foundedBy(school?.name, teachers), 'The look', answerLimitMs);
  }

  /** False as well when the service can't be asked. */
  async hasArrived({ form, before }: SentOrder): Promise<boolean> {
    try {
      return hasMore(await this.whatIsThere(form), before);
    } catch (error) {
      console.warn('The order could not be looked for:', errorToText(error));
      return false;
    }
  }

  /** As `hasArrived`, with some patience. */
  async arrives(order: SentOrder): Promise<boolean> {
    for (const delay of looksAfterMs) {
      await new Promise((resolve) => setTimeout(resolve, delay));
      if (await this.hasArrived(order)) return true;
    }
    return false;
  }

  /** A new school is known by its name and its main teachers. */
  private async foundedBy(name: string | undefined, teachers: SubscriptionForm['teachers']): Promise<string[]> {
    const users = await this.subscriptions.checkEmailExistsFull(teachers.map(({ email }) => email));
    const orgs = users.flatMap((user) => user.orgs).filter((org) => plain(org.name) === plain(name));
    return orgs.map(({ id }) => `school ${id}`);
  }

  private async all(): Promise<readonly SentOrder[]> {
    const stored = await this.storage.getItem<SentOrder[]>(storageKeys.orders).catch(() => null);
    const orders = Array.isArray(stored) ? stored : (this.ownTabs() ?? this.orders);
    return orders.filter(({ at }) => Date.now() - at < keptMs);
  }

  /** A database that is stuck must not keep a buyer in the dark who comes back from the checkout. */
  private ownTabs(): SentOrder[] | null {
    return JSON.parse(inTab((tab) => tab.getItem(storageKeys.orders)) ?? 'null') as SentOrder[] | null;
  }

  private async write(orders: readonly SentOrder[]): Promise<void> {
    const text = JSON.stringify(orders);
    this.orders = orders;
    inTab((tab) => tab.setItem(storageKeys.orders, text));
    await this.storage
      .setItem(storageKeys.orders, JSON.parse(text))
      .catch((error: unknown) => console.warn('The order is not kept on this device:', errorToText(error)));
  }
}
