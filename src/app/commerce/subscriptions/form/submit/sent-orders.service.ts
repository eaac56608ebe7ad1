import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { withTimeout } from '#app/core/platform/with-timeout';
import { visitorNumber } from '#app/core/session/begun-purchases';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';
import type { OrgHoldings } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { storageKeys } from '#app/commerce/subscriptions/model/storage-keys';
import { orgIdOf, type SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';

/** An order that was sent from this device. It is stored apart from the form, which the buyer may change meanwhile. */
export interface SentOrder {
  /** The form as it was when the order was sent. */
  readonly form: SubscriptionForm;
  /** What the school had before the order, as `rowsOf` lists it. Anything more has come with the order. */
  readonly before: readonly string[];
  /** When the order was sent, in Unix milliseconds. */
  readonly at: number;
  /** Id of the organisation that was signed in. */
  readonly signedInto?: number;
  /**
   * Id of the user who has ordered, or the number of the visitor. Nobody else is told of the order. One that the version
   * before has kept names none.
   */
  readonly buyer?: number;
  /** Address of the checkout that charges the card. */
  readonly checkout?: { readonly url: string };
  /** True once the order is known to have arrived. */
  readonly placed?: boolean;
}

/** Orders are kept for as many milliseconds as a card checkout stays open. */
const keptMs = 86_400_000;
const answerLimitMs = 8000;
/** Waiting times before each look for an order, in milliseconds: it may still be on its way at the first. */
const looksAfterMs = [0, 2000, 4000];

const plain = (name: string | undefined) => name?.trim().toLowerCase();

type OfSchool = Pick<SubscriptionForm, 'school'>;
export const isOfSameSchool = ({ school: one }: OfSchool, { school: other }: OfSchool): boolean =>
  orgIdOf(one) === orgIdOf(other) && plain(one?.name) === plain(other?.name);

const rowsOf = ({ subscriptions = [], upgrades = [] }: Partial<OrgHoldings>): string[] => [
  ...subscriptions.map(({ plan_id, start_date, expiry_date }) => `plan ${plan_id} ${start_date} ${expiry_date}`),
  ...upgrades.map(({ feature_id, start_date, expiry_date }) => `extra ${feature_id} ${start_date} ${expiry_date}`),
];

const schoolRow = (id: number) => `school ${id}`;

/** What the school had when the form was opened; for a new school, which ones its lead teachers had already. */
export const hadAtFirst = ({ school, teachers }: SubscriptionForm): string[] => [
  ...rowsOf((school?.existingOrg?.subscriptions ? school.existingOrg : school) ?? {}),
  ...teachers.flatMap(({ earlierSchools = [] }) => earlierSchools.map(schoolRow)),
];

export const hasMore = (now: readonly string[], before: readonly string[]): boolean =>
  now.some((entry) => !before.includes(entry));

/**
 * Whether new subscriptions of the school may come from a colleague's order, while this buyer gave up at the card. That
 * can't be with an invoice, whose buyer learns at once that it is placed, nor with a new school, which has no
 * colleagues yet.
 */
export const mayBeOfOthers = ({ form, placed }: SentOrder): boolean =>
  !placed && form.payment?.type === 'card' && !!orgIdOf(form.school);

/** The address to which e-mails about an order go. */
export const mailOf = ({ billing, newUser, teachers }: SubscriptionForm): string =>
  billing.email || newUser.email || teachers.at(0)?.email || '';

/** Remembers the orders sent from this device, and asks the service whether they have arrived. */
@Service()
export class SentOrdersService {
  private readonly storage = inject(StorageService);
  private readonly store = inject(AppStore);
  private readonly api = inject(SubscriptionApi);
  private readonly subscriptions = inject(SubscriptionService);

  /** What the orders of whoever is here say of their buyer. */
  owner(): Pick<SentOrder, 'signedInto' | 'buyer'> {
    const { org, user } = this.store;
    return { signedInto: org?.id, buyer: user?.id ?? visitorNumber() };
  }

  /** The orders of whoever is here; the latest first. */
  async list(): Promise<SentOrder[]> {
    const { signedInto, buyer } = this.owner();
    return (await this.all()).filter((order) => order.signedInto === signedInto && (order.buyer ?? buyer) === buyer);
  }

  /** The latest order for the same school, also that of a colleague or of an earlier visitor. */
  async like(form: SubscriptionForm): Promise<SentOrder | undefined> {
    const signedInto = this.store.org?.id;
    return (await this.all()).find((order) => order.signedInto === signedInto && isOfSameSchool(order.form, form));
  }

  async keep(order: SentOrder): Promise<void> {
    await this.write([order, ...(await this.all()).filter(({ form }) => !isOfSameSchool(form, order.form))]);
  }

  async forget(isForgotten: (order: SentOrder) => boolean): Promise<void> {
    await this.write((await this.all()).filter((order) => !isForgotten(order)));
  }

  /**
   * What the service has of the school now, in the form of `SentOrder.before`. It rejects if the service can't be
   * asked.
   */
  async whatIsThere({ school, teachers }: SubscriptionForm): Promise<string[]> {
    const orgId = orgIdOf(school);
    const isOwn = orgId === this.store.org?.id;
    const rows = async (id: number) =>
      rowsOf(await (isOwn ? this.api.subsAndUpgrades(id) : this.api.existingOrgDetails(id)));
    return withTimeout(orgId ? rows(orgId) : this.foundedBy(school?.name, teachers), 'The look', answerLimitMs);
  }

  /** Whether the order has arrived; false also if the service can't be asked. */
  async hasArrived({ form, before }: SentOrder): Promise<boolean> {
    try {
      return hasMore(await this.whatIsThere(form), before);
    } catch (error) {
      console.warn('The order could not be looked for:', errorToText(error));
      return false;
    }
  }

  /** Asks several times whether the order has arrived, because that can take some seconds. */
  async arrives(order: SentOrder): Promise<boolean> {
    for (const delay of looksAfterMs) {
      await new Promise((resolve) => setTimeout(resolve, delay));
      if (await this.hasArrived(order)) return true;
    }
    return false;
  }

  /** Finds a school that the order has founded, by its name and its lead teachers. */
  private async foundedBy(name: string | undefined, teachers: SubscriptionForm['teachers']): Promise<string[]> {
    const users = await this.subscriptions.checkEmailExistsFull(teachers.map(({ email }) => email));
    const orgs = users.flatMap((user) => user.orgs).filter((org) => plain(org.name) === plain(name));
    return orgs.map(({ id }) => schoolRow(id));
  }

  private async all(): Promise<readonly SentOrder[]> {
    const stored = await this.storage.getItem<SentOrder[]>(storageKeys.orders).catch(() => null);
    const orders = Array.isArray(stored) ? stored : (this.ownTabs() ?? []);
    return orders.filter(({ at }) => Date.now() - at < keptMs);
  }

  /**
   * The orders that this tab has stored: a buyer who comes back from the checkout must not have to wait for a database
   * that is stuck.
   */
  private ownTabs(): SentOrder[] | null {
    return tabMemory.get<SentOrder[]>(storageKeys.orders);
  }

  private async write(orders: readonly SentOrder[]): Promise<void> {
    const text = JSON.stringify(orders);
    tabMemory.set(storageKeys.orders, text);
    await this.storage
      .setItem(storageKeys.orders, JSON.parse(text))
      .catch((error: unknown) => console.warn('The order is not kept on this device:', errorToText(error)));
  }
}
